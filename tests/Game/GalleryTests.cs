using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests;

public sealed class GalleryTests : StageTest
{
    /// <summary>The stage fails the test when anything in it logs an error, such as a missing picture or text, or an exception in a frame.</summary>
    [Fact]
    public void Every_exhibit_runs_without_errors_in_each_of_its_states()
    {
        var games = SideGame.All.ToArray();
        foreach (var exhibit in Exhibits.All)
            foreach (var state in exhibit.States.Prepend(null))
            {
                var node = exhibit.Build();
                state?.Show(node);
                Stage.Root.Add(node);
                Wait(0.6f);
                node.DestroyNow();
                Wait(0.1f);
            }
        // Games that an exhibit has added would also be in the tents of later tests.
        Assert.Equal(games, SideGame.All);
    }

    /// <summary>
    /// Countdowns and animations may allocate now and then, but at rest there have to be frames that don't. The exhibit of letters is no
    /// part of the game.
    /// </summary>
    [Fact]
    public void No_exhibit_allocates_in_each_frame()
    {
        var painter = new NoPainter();
        var greedy = new List<string>();
        foreach (var exhibit in Exhibits.All.Where(static exhibit => exhibit.Name != "Letters"))
            foreach (var state in exhibit.States.Prepend(null))
            {
                var node = exhibit.Build();
                state?.Show(node);
                Stage.Root.Add(node);
                for (var tries = 0; AllocatedInFrames() > 0; tries++)
                {
                    if (tries < 150) continue;
                    greedy.Add($"{exhibit.Name}/{state?.Name}");
                    break;
                }
                node.DestroyNow();
                Wait(0.1f);
            }
        Assert.Equal([], greedy);

        long AllocatedInFrames()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < 4; frame++)
            {
                Stage.Advance(1 / 60f);
                Stage.Draw(painter);
                Stage.EndFrame();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>At a table, one press closes all popups, even while something plays in them. Only the popups that are listed here stay.</summary>
    [Fact]
    public void One_press_closes_every_popup_over_a_table_except_those_listed()
    {
        var staying = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var exhibit in Exhibits.All)
            foreach (var state in exhibit.States.Prepend(null))
            {
                var node = exhibit.Build();
                state?.Show(node);
                Stage.Root.Add(node);
                if (node.Find<PopupLayer>().ToArray() is not { Length: > 0 } layers)
                {
                    node.DestroyNow();
                    continue;
                }
                Wait(0.6f);
                foreach (var popups in layers) popups.MakeWay();
                staying.UnionWith(layers.Where(static popups => popups.Top is not null).Select(static popups => popups.Top!.Name));
                node.DestroyNow();
                Wait(0.1f);
            }
        Assert.Equal(
            [
                "AgeVerificationPopupNew", "BreakPopup", "ConnectionPopup", "ConsentPopup", "ErrorMessagePopup", "PendingDeletionPopup", "ReconnectingPopup",
                "StartCashGamePopup",
            ],
            staying);
    }

    /// <summary>
    /// Presses the lower edge of a price on the upper shelf, the tag over the button above the guest book, the lower edge of the missions' label,
    /// and the empty place beside a short league name.
    /// </summary>
    /// <param name="height">The height of the window, whose width is 1440.</param>
    /// <param name="x">Where the press is, in the space of the control.</param>
    [Theory]
    [InlineData("ShopPopup", "Chips", 810, "Buy1007", 0, -94, "Buy1007")]
    [InlineData("StartScreen", "Log-in", 810, "EmailRegisterButton", 200, 72, "EmailRegisterButton")]
    [InlineData("Village", null, 1080, "MissionsButton", 0, -27, "MissionsButton")]
    [InlineData("LeagueHUDButton", "First hands", 810, "LeagueButton", 336, 0, null)]
    public void A_press_reaches_what_the_player_sees_there(
        string exhibit, string? state, int height, string control, float x, float y, string? reached)
    {
        Stage.Resize(1440, height);
        ShowExhibit(exhibit, state);
        Wait(2);
        var pressed = Stage.At(Stage.Root.Find(control)!.ToWorld(new(x, y)));
        while (pressed is not (null or Pressable)) pressed = pressed.Parent;
        Assert.Equal(reached, pressed?.Name);
    }

    /// <summary>The cross comes last, and a switch isn't reached beside the row that does the same.</summary>
    [Theory]
    [InlineData("SettingsPopup", null)]
    [InlineData("LocalNotificationsSettingsPopup", "Open")]
    [InlineData("PriorityAnnouncementPopup", "Article")]
    public void Tab_reaches_each_row_once_and_the_cross_last(string name, string? state)
    {
        var reached = Stops(name, state);
        Assert.True(reached.Count > 1);
        Assert.Equal(reached.Count - 1, reached.FindIndex(static one => one is CloseButton));
        Assert.DoesNotContain(reached, static one => one is Toggle { Parent: Sheet });
    }

    /// <summary>Faces beside messages come last, so that the list of messages isn't in the way of the buttons.</summary>
    [Theory]
    [InlineData("CommunityProfilePopup", "Fair", "Chest gold", false)]
    [InlineData("CommunityProfilePopup", "Fair", "Rosettes", false)]
    [InlineData("CommunityProfilePopup", "Talk", "SpeakerFace", true)]
    [InlineData("WaitingForPlayersPopup", "Some", "GuestFace", false)]
    [InlineData("ChatPopup", "Private", "SpeakerFace", true)]
    public void Tab_reaches_what_does_not_look_like_a_button(string name, string state, string control, bool isAfterCross)
    {
        var reached = Stops(name, state);
        Assert.Equal(isAfterCross, reached.FindIndex(one => one.Name == control) > reached.FindIndex(static one => one is CloseButton));
        Assert.Contains(reached, one => one.Name == control);
    }

    /// <summary>Returns the controls that Tab reaches in an exhibit, until it comes to one for the second time.</summary>
    private List<Node> Stops(string name, string? state)
    {
        ShowExhibit(name, state);
        Wait(1);
        var reached = new List<Node>();
        while (true)
        {
            Key(Engine.Input.Key.Tab);
            if (Stage.Keyboard.Focused is not { } next || reached.Contains(next)) return reached;
            reached.Add(next);
        }
    }

    /// <summary>Compares each popup with one that was opened at the same time in a window of the final size and never resized.</summary>
    [Fact]
    public void Every_popup_stands_where_it_stood_however_often_the_window_is_resized()
    {
        foreach (var exhibit in Exhibits.All)
            foreach (var state in exhibit.States.Prepend(null))
            {
                var name = $"{exhibit.Name}/{state?.Name}";
                foreach (var last in ((int, int)[])[(1920, 1080), (1024, 768)])
                {
                    var still = Places(exhibit, state, Enumerable.Repeat(last, 12));
                    var resized = Places(exhibit, state, [(1920, 1080), .. Enumerable.Range(1, 10).Select(static i => (800 + 150 * i, 2300 - 150 * i)), last]);
                    Assert.Equal((name, last, still), (name, last, resized));
                }
            }
    }

    /// <summary>Opens an exhibit in a window of the first size, resizes it step by step to the last, and returns where everything is.</summary>
    private string Places(Exhibit exhibit, ExhibitState? state, IEnumerable<(int Width, int Height)> sizes)
    {
        Node? node = null;
        foreach (var (width, height) in sizes)
        {
            Stage.Resize(width, height);
            if (node is null)
            {
                Wait(0.1f);
                node = exhibit.Build();
                state?.Show(node);
                Stage.Root.Add(node);
                Wait(0.8f);
            }
            Wait(0.1f);
        }
        var places = Places(node!);
        node!.DestroyNow();
        return places;
    }

    /// <summary>
    /// Lists the positions and sizes of all texts and controls in popups. Many are at half units, which tiny differences of the calculation
    /// would round up or down, so positions are shifted a little first.
    /// </summary>
    private static string Places(Node node) => string.Join(
        '\n',
        node.Find<PopupLayer>().SelectMany(static popups => popups.Find<Node>())
            .Where(static part => part is Label or Pressable && part.IsActiveInTree)
            .Select(static part => $"{part.Name} {part.WorldPosition.X + 0.1f:0} {part.WorldPosition.Y + 0.1f:0} {part.WorldScale:0.00}"));
}
