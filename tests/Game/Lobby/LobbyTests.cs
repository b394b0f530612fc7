using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Lobby;

public sealed class LobbyTests : StageTest
{
    private Node m_Lobby = new();

    [Theory]
    [InlineData(null, "PlaySitNGoButton PlaySpinAndPlayButton PlayButton")]
    [InlineData("Cash only", "PlayButton")]
    [InlineData("Cups only", "PlaySitNGoButton PlaySpinAndPlayButton LookAgainButton")]
    [InlineData("Cash locked", "PlaySitNGoButton PlaySpinAndPlayButton PlayButton")]
    [InlineData("Maintenance", "PlaySitNGoButton PlaySpinAndPlayButton PlayButton")]
    [InlineData("No tables", "LookAgainButton")]
    public void Only_games_that_can_be_played_have_a_play_button(string? state, string buttons)
    {
        Show(state);
        Assert.Equal(buttons, string.Join(' ', m_Lobby.Find<HubSelector>().Single().Find<Button>().Select(static button => button.Name)));
    }

    [Fact]
    public void The_whole_card_leads_to_the_choice_of_a_table()
    {
        Show();
        Wait(1);
        Click(m_Lobby.Find<HubPanel>().Last().WorldPosition);
        Assert.True(PopupManager.Instance.IsPopupOpen<SelectCashGamePopup>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Words_that_have_waited_for_a_popup_are_only_said_while_they_are_true(bool isTrue)
    {
        Show();
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var isSaid = false;
        PopupManager.Instance.ShowMessage("Wait", "");
        HubEvents.OnWordsWanted.Raise(new(HudPlace.Board, "Your first roll", () => isSaid = true, () => isTrue));
        Wait(3);
        Assert.False(isSaid);
        PopupManager.Instance.Top!.Hide();
        Wait(3);
        Assert.Equal((isTrue, isTrue), (isSaid, IsVisible()));
        isTrue = false;
        Wait(0.5f);
        Assert.False(IsVisible());

        bool IsVisible() => m_Lobby.Find<Label>().Any(static label => label is { IsActiveInTree: true, Shown: "Your first roll" });
    }

    [Fact]
    public void Mr_Halvestra_leaves_time_to_read_a_long_sentence_before_he_says_the_next_one()
    {
        Show();
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var said = new List<string>();
        foreach (var words in (string[])["Each of these ten words gives players half a second.", "Good evening"])
            HubEvents.OnWordsWanted.Raise(new(HudPlace.Board, words, () => said.Add(words)));
        Wait(6);
        Assert.Single(said);
        Assert.Contains(m_Lobby.Find<Label>(), label => label.IsActiveInTree && label.Shown == said[0]);
        Wait(3.5f);
        Assert.Equal("Good evening", said[^1]);
        Assert.Contains(m_Lobby.Find<Label>(), label => label.IsActiveInTree && label.Shown == said[^1]);
    }

    [Fact]
    public void After_ten_resizes_all_stands_where_it_stood()
    {
        Show();
        Wait(6);
        var before = Places();
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)
            [(1024, 768), (2560, 1080), (640, 480), (3840, 2160), (800, 1200), (1280, 720), (1024, 768), (1920, 1200), (2560, 1080), (1920, 1080)])
        {
            Stage.Resize(width, height);
            Stage.Step();
        }
        Assert.Equal(before, Places());
    }

    /// <summary>The animated figures in the lobby pause for longer than this test takes.</summary>
    [Fact]
    public void A_lobby_in_which_nothing_happens_allocates_nothing()
    {
        TimeManager.Instance.Init();
        Show();
        var painter = new NoPainter();
        Play(12);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Play(8);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Play(int seconds)
        {
            for (var frame = 0; frame < 60 * seconds; frame++)
            {
                Stage.Advance(1 / 60f);
                Stage.Draw(painter);
                Stage.EndFrame();
            }
        }
    }

    [Fact]
    public void The_light_that_runs_over_a_card_is_as_wide_at_its_edges_as_in_the_middle()
    {
        Stage.Root.Add(new Shine { Size = new Vector2(352, 268) });
        var painter = new NoPainter();
        for (var frame = 0; frame < 60 * 15; frame++)
        {
            Stage.Advance(1 / 60f);
            Stage.Draw(painter);
            Stage.EndFrame();
        }
        Assert.Equal(90, painter.Narrowest, 0.01f);
    }

    /// <summary>Lists the positions of all texts, buttons and frames in the lobby, which don't move.</summary>
    private List<(string, Vector2, float)> Places() =>
        [.. m_Lobby.Find<Node>().Where(static node => node is Label or Button or Frame)
            .Select(static node => (node.Name, node.WorldPosition, node.WorldScale))];

    private void Show(string? state = null)
    {
        var exhibit = Exhibits.All.Single(static one => one.Name == "LobbyHub");
        m_Lobby = exhibit.Build();
        exhibit.States.SingleOrDefault(one => one.Name == state)?.Show(m_Lobby);
        Stage.Root.Insert(0, m_Lobby);
        Stage.Step();
    }

    private void Click(Vector2 place)
    {
        foreach (var kind in (ReadOnlySpan<InputKind>)[InputKind.Move, InputKind.Down, InputKind.Up])
            Stage.Pointer.Post(new InputEvent(kind, Stage.Screen.ToPixels(place)) { Button = 1 });
        Stage.Step();
    }
}
