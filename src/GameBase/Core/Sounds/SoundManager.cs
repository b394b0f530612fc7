using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Sounds;

/// <summary>Plays all sounds of the game by name, ignoring case, and stores whether the player has switched music and effects on.</summary>
public sealed class SoundManager : Singleton<SoundManager>
{
    private const string MUSIC_ENABLED = "musicEnabled";
    private const string SFX_ENABLED = "sfxEnabled";

    private readonly Dictionary<string, AudioSource> m_Sources = new(StringComparer.OrdinalIgnoreCase);
    private bool m_MusicEnabled = true;
    private bool m_SFXEnabled = true;

    /// <summary>The folder with the recipes of the sounds.</summary>
    public string Folder { get; init; } = Path.Combine(AppContext.BaseDirectory, "sound");

    public bool MusicEnabled { get => m_MusicEnabled; set => Switch(SoundType.Music, ref m_MusicEnabled, value, MUSIC_ENABLED); }
    public bool SFXEnabled { get => m_SFXEnabled; set => Switch(SoundType.SFX, ref m_SFXEnabled, value, SFX_ENABLED); }

    /// <summary>Creates all sounds in the background, or loads them from the cache. Music comes last because it takes longest.</summary>
    public Task MakeSounds()
    {
        var cache = new SoundCache(Path.Combine(Stage.Current.Host.DataFolder, "sounds"));
        var (thread, token) = (Stage.Current.Thread, DestroyToken);
        AudioSource[] sources = [.. m_Sources.Values.OrderBy(static source => source.Sound.Type == SoundType.Music)];
        return Task.Run(() =>
        {
            foreach (var source in sources)
            {
                if (token.IsCancellationRequested) return;
                var clips = Make(source.Sound.Recipe, cache);
                thread.Post(() =>
                {
                    source.Sound.Clips = clips;
                    source.ClipsCame();
                });
            }
        }, token);
    }

    /// <summary>Plays a sound from the start or, with <paramref name="oneShot"/>, on top of its voices that are already playing.</summary>
    /// <param name="pitch">A factor for the sound's own pitch.</param>
    public void PlaySound(string name, bool oneShot = false, float pitch = 1)
    {
        if (Find(name) is not { } source) return;
        source.StopFade();
        (source.Volume, source.Pitch) = (source.Sound.Volume, pitch);
        if (oneShot) source.PlayOneShot();
        else source.Play();
    }

    /// <summary>
    /// Fades a sound in. If it is still fading out, it gets louder again from its current volume, and paused music continues where it
    /// stopped. <paramref name="volume"/> is the final volume, or null for the sound's own.
    /// </summary>
    public void FadeInSound(string name, float time, float? volume = null)
    {
        if (Find(name) is not { } source) return;
        if (!source.IsPlaying)
        {
            source.Volume = 0;
            source.Resume();
        }
        source.Fade(volume ?? source.Sound.Volume, time);
    }

    /// <param name="stops">Whether music begins anew the next time, instead of continuing.</param>
    public void FadeOutSound(string name, float time, bool stops = false)
    {
        if (Find(name) is { IsPlaying: true } source) source.Fade(0, time, source.Sound.Loop && !stops ? source.Pause : source.Stop);
    }

    public bool IsPlaying(string name) => m_Sources.GetValueOrDefault(name)?.IsPlaying == true;

    protected override void OnCreate()
    {
        var book = new RecipeBook(Folder);
        foreach (var fault in book.Faults) Log.Error(fault.Message);
        foreach (var recipe in book.Recipes) m_Sources.Add(recipe.Name, new AudioSource(new Sound(recipe)));
        Hear(GameEvents.OnGameDataProcessed, ApplySwitches);
        Hear(Pressable.AnyPressed, SoundPress);
    }

    protected override void OnDestroy()
    {
        foreach (var source in m_Sources.Values) source.Stop();
    }

    /// <summary>Applies the logged-in player's settings for music and effects.</summary>
    private void ApplySwitches()
    {
        MusicEnabled = SaveAndLoadProxy.Instance.LoadBool(MUSIC_ENABLED, true);
        SFXEnabled = SaveAndLoadProxy.Instance.LoadBool(SFX_ENABLED, true);
    }

    private void SoundPress(Pressable control)
    {
        if (!control.IsSilent) PlaySound(control is Toggle or Sheet { IsSwitch: true } ? SoundNames.TOGGLE_SLIDE : SoundNames.SELECT);
    }

    private void Switch(SoundType type, ref bool enabled, bool value, string key)
    {
        enabled = value;
        foreach (var source in m_Sources.Values)
            if (source.Sound.Type == type) source.GroupVolume = value ? 1 : 0;
        SaveAndLoadProxy.Instance.SaveBool(key, value);
    }

    private AudioSource? Find(string name)
    {
        if (m_Sources.TryGetValue(name, out var source)) return source;
        Log.Warning($"SoundManager: there is no sound {name}.");
        return null;
    }

    private static IReadOnlyList<SoundBuffer> Make(Recipe recipe, SoundCache cache)
    {
        try
        {
            return cache.Get(recipe);
        }
        catch (Exception fault)
        {
            // The other sounds can still be made.
            Log.Error($"The sound {recipe.Name} could not be made.", fault);
            return [];
        }
    }
}
