using System.Reflection;
using Quillfern.Engine;
using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.Game.Tests.Core;

public sealed class SoundManagerTests : StageTest
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-sound-").FullName;
    private readonly SoundManager m_Manager;

    public SoundManagerTests()
    {
        File.WriteAllText(Path.Combine(m_Folder, "Theme.txt"), """
            music loop yes
            instrument hum
              tone hold note
            tempo 60
            section a
              hum
                A4
            play a
            """);
        File.WriteAllText(Path.Combine(m_Folder, "Tick.txt"), "sound volume 0.5\ntone fall 500ms");
        File.WriteAllText(Path.Combine(m_Folder, "Card.txt"), "sound takes 3\ntone pitch 300..900 fall 500ms");
        m_Manager = new SoundManager { Folder = m_Folder };
        Stage.Kept.Add(new Node { With = { m_Manager } });
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(m_Folder, recursive: true);
    }

    private IReadOnlyList<SilentVoice> Playing => Host.Sound.Playing;

    [Fact]
    public void Every_name_that_the_game_plays_has_a_recipe()
    {
        var recipes = new RecipeBook(Path.Combine(AppContext.BaseDirectory, "sound")).Recipes.Select(recipe => recipe.Name).ToHashSet();
        var names = typeof(SoundNames).GetFields(BindingFlags.Public | BindingFlags.Static).Select(field => (string)field.GetRawConstantValue()!)
            // This is only the beginning of three names.
            .SelectMany(static name => name == SoundNames.PAID_ROLL_MULTIPLIER_SPINNER_END ? (string[])[name + 1, name + 2, name + 3] : [name]);
        Assert.Empty(names.Except(recipes));
    }

    [Fact]
    public void A_repeated_sound_starts_again_or_plays_over_the_first_one()
    {
        Make();
        m_Manager.PlaySound("tick");
        // A second request right after the first doesn't start the sound again.
        m_Manager.PlaySound("tick");
        Assert.Single(Playing);
        Wait(0.2f);
        var first = Assert.Single(Playing);
        m_Manager.PlaySound("TICK");
        // The first sound fades out, since cutting it off would click.
        Assert.Equal(2, Playing.Count);
        Wait(0.04f);
        Assert.InRange(first.Volume, 0.05f, 0.95f);
        Wait(0.06f);
        Assert.NotSame(first, Assert.Single(Playing));
        for (var i = 0; i < 2; i++)
        {
            m_Manager.PlaySound("Tick", oneShot: true);
            m_Manager.PlaySound("Tick", oneShot: true);
            Stage.Step();
        }
        // Two starts in one frame are heard as one.
        Assert.Equal(3, Playing.Count);
        Wait(0.6f);
        Assert.False(m_Manager.IsPlaying("Tick"));
        m_Manager.PlaySound("no such sound");
    }

    [Fact]
    public void Music_asked_for_too_early_begins_when_it_is_made_and_fades()
    {
        m_Manager.PlaySound("Tick");
        m_Manager.FadeInSound("Theme", 1);
        Wait(0.5f);
        Assert.Empty(Playing);
        Make();
        var theme = Assert.Single(Playing);
        Assert.True(theme.Loop);
        Wait(1);
        Assert.Equal(1, theme.Volume);

        m_Manager.FadeOutSound("Theme", 1);
        Wait(0.5f);
        Assert.InRange(theme.Volume, 0.45f, 0.55f);

        m_Manager.FadeInSound("Theme", 0.5f, volume: 0.4f);
        Wait(0.6f);
        Assert.Same(theme, Assert.Single(Playing));
        Assert.Equal(0.4f, theme.Volume);

        m_Manager.FadeOutSound("Theme", 0.5f);
        Wait(0.6f);
        Assert.Empty(Playing);

        // Music that is asked for again soon continues where it was.
        m_Manager.FadeInSound("Theme", 0.5f);
        Assert.Same(theme, Assert.Single(Playing));

        m_Manager.FadeOutSound("Theme", 0.5f, stops: true);
        Wait(0.6f);
        m_Manager.FadeInSound("Theme", 0.5f);
        Assert.NotSame(theme, Assert.Single(Playing));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Music_begins_when_it_has_been_fetched_unless_nobody_wants_it_any_more(bool isLeft)
    {
        Make();
        var fetched = new TaskCompletionSource();
        Host.Sound.Fetching = fetched.Task;
        m_Manager.FadeInSound("Theme", 0.1f);
        Wait(0.2f);
        Assert.Empty(Playing);
        if (isLeft) m_Manager.FadeOutSound("Theme", 0.1f);
        Wait(0.2f);
        Host.Sound.Fetching = Task.CompletedTask;
        fetched.SetResult();
        Wait(0.1f);
        Assert.Equal(isLeft ? [] : [1f], Playing.Select(static voice => voice.Volume));
    }

    [Fact]
    public void The_same_variant_of_a_sound_is_never_played_twice_in_a_row()
    {
        Make();
        for (var i = 0; i < 25; i++)
        {
            m_Manager.PlaySound("Card", oneShot: true);
            Stage.Step();
        }
        var takes = Playing.Select(static voice => voice.Buffer).ToArray();
        Assert.Equal(3, takes.Distinct().Count());
        Assert.All(takes.Zip(takes.Skip(1)), static pair => Assert.NotSame(pair.First, pair.Second));
    }

    [Fact]
    public void Each_player_has_their_own_sound_settings()
    {
        Make();
        m_Manager.PlaySound("Theme");
        m_Manager.PlaySound("Tick");
        LogIn(7);
        m_Manager.MusicEnabled = false;
        Assert.Equal([0, 1], Playing.Select(voice => voice.Volume));

        LogIn(8);
        Assert.Equal((true, true), (m_Manager.MusicEnabled, m_Manager.SFXEnabled));
        Assert.Equal([1, 1], Playing.Select(voice => voice.Volume));

        LogIn(7);
        Assert.Equal((false, true), (m_Manager.MusicEnabled, m_Manager.SFXEnabled));
        m_Manager.PlaySound("Theme");
        Assert.Equal(0, Playing[^1].Volume);
    }

    private static void LogIn(long player)
    {
        UserManager.Instance.Information.UserID = player;
        GameEvents.OnGameDataProcessed.Raise();
    }

    private void Make()
    {
        var made = m_Manager.MakeSounds();
        Until(() => made.IsCompleted);
        Stage.Step();
    }
}
