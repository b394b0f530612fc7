using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;

namespace Quillfern.GameBase.Core.Sounds;

public enum SoundType
{
    Music,
    SFX,
}

/// <summary>A sound that can be played by its name. Clip, volume and pitch are chosen at random each time they are read.</summary>
internal sealed class Sound(Recipe recipe)
{
    private int m_Last;

    public Recipe Recipe => recipe;
    public string Name => recipe.Name;
    public SoundType Type => recipe.IsMusic ? SoundType.Music : SoundType.SFX;
    public bool Loop => recipe.Loops;
    public float Volume => recipe.Volume.Draw(Random.Shared);
    public float Pitch => recipe.Speed.Draw(Random.Shared);

    /// <summary>The variants of the sound. Empty until they have been made in the background.</summary>
    public IReadOnlyList<SoundBuffer> Clips { get; set; } = [];

    /// <summary>A random variant, but never the same twice in a row if there are several. Null if there is none yet.</summary>
    public SoundBuffer? Clip
    {
        get
        {
            if (Clips.Count == 0) return null;
            m_Last = Clips.Count == 1 ? 0 : (m_Last + 1 + Random.Shared.Next(Clips.Count - 1)) % Clips.Count;
            return Clips[m_Last];
        }
    }
}
