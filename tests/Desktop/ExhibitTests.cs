using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Quillfern.Desktop.Gallery;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;

namespace Quillfern.Desktop.Tests;

public sealed partial class ExhibitTests
{
    private static readonly LocalisationTable m_Texts = LocalisationTable.Read(TextTables.Join(typeof(LanguageManager).Assembly));

    /// <summary>The beginnings of sample texts that are too long on purpose.</summary>
    private static readonly string[] m_TooLong = ["Kostenlose Runde", "<size=300>Çağrı", "A name that is far too long", "The village keeps its lamps lit"];

    internal static string[] All { get; } =
        [.. Exhibits.All.SelectMany(static exhibit => exhibit.States.Select(state => $"{exhibit.Name}/{state.Name}").Prepend(exhibit.Name))];

    public static TheoryData<string> Names { get; } = [.. All];

    // With this constructor, the exhibits are made before any test begins. They bring the game's texts, which some tests replace.
    static ExhibitTests() { }

    [DrawnTheory, MemberData(nameof(Names))]
    public void Is_built_drawn_and_closed_without_an_error(string name) => OneWindow.With((window, stage) =>
    {
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
        window.Play(stage, seconds: 0.5f);
        using var picture = window.Look(stage);
        var pixels = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        Assert.True(pixels.ContainsAnyExcept(pixels[0]));
    });

    /// <summary>A popup manager keeps closed popups, and shows the same object the next time.</summary>
    [DrawnTheory, MemberData(nameof(Names))]
    public void Opens_its_popups_a_second_time(string name) => OneWindow.With((_, stage) =>
    {
        var state = ExhibitPicture.Find(Exhibits.All, name).State;
        if (state is null) return;
        var exhibit = ExhibitPicture.Build(Exhibits.All, name);
        stage.Root.Add(exhibit);
        Wait(stage);
        var open = Open(stage);
        foreach (var popup in open) popup.Hide();
        if (open.Length == 0) return;
        Wait(stage);
        state.Show(exhibit);
        Wait(stage);
        Assert.Equal(open.Select(static popup => popup.Name), Open(stage).Select(static popup => popup.Name));
    });

    /// <summary>Other languages need more room than English.</summary>
    [DrawnTheory, MemberData(nameof(Names))]
    public void Has_room_for_texts_that_are_half_as_long_again(string name) => OneWindow.With((_, stage) =>
    {
        var english = Texts.Find;
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
        Wait(stage);
        var before = Cut(stage);
        try
        {
            Texts.Find = key => english(key) is { } text ? Longer(text) : null;
            Texts.LanguageChanged();
            Wait(stage);
            Assert.Empty(Cut(stage).Except(before).Select(static label => $"{label.Parent?.Name}: {label.Shown}"));
        }
        finally
        {
            Texts.Find = english;
        }
    });

    [DrawnTheory, MemberData(nameof(Names))]
    public void No_text_is_cut_off_in_any_language(string name) => OneWindow.With((_, stage) =>
    {
        var english = Texts.Find;
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
        try
        {
            var cut = new List<string>();
            foreach (var language in Language.All)
            {
                Texts.Find = key => m_Texts.Find(key, language.Name);
                Texts.LanguageChanged();
                Wait(stage);
                cut.AddRange(Cut(stage).Where(static label => !m_TooLong.Any(label.Shown.StartsWith))
                    .Select(label => $"{language.Name}, {label.Parent?.Name}: {label.Shown}"));
            }
            if (cut.Count > 0) Assert.Fail(string.Join('\n', cut));
        }
        finally
        {
            Texts.Find = english;
        }
    });

    /// <summary>The player may change the language while any part of the game is on the screen.</summary>
    [DrawnTheory, MemberData(nameof(Names))]
    public void Follows_a_change_of_language_at_once(string name) => OneWindow.With((_, stage) =>
    {
        var english = Texts.Find;
        try
        {
            Texts.Find = key => Mark('‹', key);
            stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
            Wait(stage);
            Texts.Find = key => Mark('›', key);
            Texts.LanguageChanged();
            Wait(stage);
            Assert.Empty(stage.Root.Find<Label>().Where(static label => label.IsActiveInTree && label.Shown.Contains('‹'))
                .Select(static label => $"{label.Parent?.Name}: {label.Shown}"));
        }
        finally
        {
            Texts.Find = english;
        }

        string Mark(char sign, string key) => sign + english(key);
    });

    [DrawnFact]
    public void Titles_of_finished_weekly_missions_end_above_the_reward_in_each_language() => OneWindow.With((_, stage) =>
    {
        var english = Texts.Find;
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, "MissionCollectionPopup/This week, all to claim"));
        try
        {
            foreach (var language in Language.All)
            {
                Texts.Find = key => m_Texts.Find(key, language.Name);
                Texts.LanguageChanged();
                Wait(stage);
                var rewards = stage.Root.Find<Node>().Where(static node => node.Name == MissionRewards.ACTIVITY_POINTS).ToArray();
                Assert.Equal(5, rewards.Length);
                foreach (var reward in rewards)
                {
                    var title = reward.Parent!.Parent!.Children.OfType<Label>().First();
                    // A line of text is a little higher than its letters.
                    var end = title.Y - title.PreferredSize.Y / 2 + 4;
                    Assert.True(end >= reward.Y + reward.Children[0].Height / 2, $"{language.Name}: {title.Shown}");
                }
            }
        }
        finally
        {
            Texts.Find = english;
        }
    });

    [DrawnTheory, MemberData(nameof(Names))]
    public void Keeps_answers_free_and_words_inside_and_apart_in_windows_of_other_shapes(string name)
    {
        var faults = new List<string>();
        foreach (var (width, height) in ((int, int)[])[(1200, 800), (1366, 768), (800, 1200)])
            OneWindow.With((_, stage) =>
            {
                var english = Texts.Find;
                try
                {
                    Texts.Find = static key => m_Texts.Find(key, "German");
                    stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
                    for (var i = 0; i < 6; i++) Wait(stage);
                    string[] found = [.. Places.Covered(stage), .. Places.Outside(stage), .. Places.Overlapping(stage)];
                    faults.AddRange(found.Select(fault => $"{width} x {height}: {fault}"));
                }
                finally
                {
                    Texts.Find = english;
                }
            }, width, height);
        if (faults.Count > 0) Assert.Fail(string.Join('\n', faults));
    }

    private static void Wait(Stage stage)
    {
        for (var frame = 0; frame < 30; frame++) stage.Step();
    }

    private static BasePopup[] Open(Stage stage) => [.. stage.Root.Find<BasePopup>().Where(static popup => popup.IsOpen)];

    private static Label[] Cut(Stage stage) => [.. stage.Root.Find<Label>().Where(static label => label is { IsActiveInTree: true, IsCut: true })];

    private static string Longer(string text)
    {
        var words = Marks().Replace(text, " ").Trim();
        return (text + words[..(words.Length / 2)]).TrimEnd();
    }

    [GeneratedRegex(@"<[^>]*>|\{\[\w+\]\}")]
    private static partial Regex Marks();
}
