using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;

namespace Quillfern.Game.Core.Sounds;

public enum SoundType
{
    Music,
    SFX,
}

/// <summary>A sound that can be played by its name. Clip, volume and pitch may differ each time they are asked for.</summary>
internal sealed class Sound(Recipe recipe)
{
    public Recipe Recipe => recipe;
    public string Name => recipe.Name;
    public SoundType Type => recipe.IsMusic ? SoundType.Music : SoundType.SFX;
    public bool Loop => recipe.Loops;
    public float Volume => recipe.Volume.Draw(Random.Shared);
    public float Pitch => recipe.Speed.Draw(Random.Shared);

    /// <summary>Empty until they have been made in the background.</summary>
    public IReadOnlyList<SoundBuffer> Clips { get; set; } = [];

    public SoundBuffer? Clip => Clips.Count == 0 ? null : Clips[Random.Shared.Next(Clips.Count)];
}
