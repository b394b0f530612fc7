using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.SideGames;

public sealed class OwnTurnTests : StageTest
{
    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1200, 751)]
    [InlineData(1200, 800)]
    [InlineData(1920, 1080)]
    [InlineData(3440, 1440)]
    public void A_player_who_opens_the_small_games_in_their_turn_can_still_answer_with_one_press(int width, int height)
    {
        var (table, answers) = AskAt(width, height);
        var game = new SideGame("Game", "tower/card_lit", static () =>
            Stage.Current.Root.Add(new SidePanel("tower/night", static () => { }, static () => { }) { Layer = UiLayers.Popups }));
        var tent = new SideGamesHUDButton(120) { Place = HudPlace.Tent, All = [game] };
        Stage.Root.Add(new TablePlaces([tent], () => table.Table.IsUserToAct));
        Wait(1);
        PopupManager.Instance.TableOnScreen = new TableInSight { WaitsForPlayer = true };

        Click(tent);
        Click(Tile);
        Click(answers.Find("RaiseButton")!);
        Pressable[] free = [.. answers.Find<Pressable>().Where(static answer => answer.IsActiveInTree)];
        Assert.True(free.Length > 5);
        Assert.All(free, IsFree);
        Stage.Root.Find<SidePanel>().Single().Destroy();

        Click(tent);
        Assert.True(Tile.IsActiveInTree);
        Click(answers.Find("CallButton")!);
        Assert.False(answers.Find("CallButton")!.IsActiveInTree);
        Assert.False(Tile.IsActiveInTree);
    }

    [Theory]
    [InlineData(1200, 800, false)]
    [InlineData(1920, 1080, true)]
    public void A_popup_closes_when_it_would_cover_the_raise_bar(int width, int height, bool stays)
    {
        PopupManager.Instance.Show<Talk>();
        var (_, answers) = AskAt(width, height);
        PopupManager.Instance.TableOnScreen = new TableInSight { WaitsForPlayer = true };
        Click(answers.Find("RaiseButton")!);
        Assert.Equal(stays, PopupManager.Instance.IsPopupOpen<Talk>());
        Assert.All(answers.Find<Pressable>().Where(static answer => answer.IsActiveInTree), IsFree);
    }

    [Fact]
    public void Tab_reaches_the_answers_first_and_the_players_last()
    {
        var (_, answers) = AskAt(1920, 1080);
        var stops = new List<Node>();
        while (true)
        {
            Key(Engine.Input.Key.Tab);
            if (Stage.Keyboard.Focused is not { } next || stops.Contains(next)) break;
            stops.Add(next);
        }
        Assert.Contains(stops[0], answers.Find<Node>());
        Node[] players = [.. stops.SkipWhile(static stop => stop.Name != "PlayerFace")];
        Assert.True(players.Length > 2);
        Assert.All(players, static player => Assert.IsType<PressArea>(player));
    }

    [Fact]
    public void Tab_reaches_the_first_answer_even_if_the_player_was_elsewhere_when_their_turn_began()
    {
        var table = ShowExhibit("Table", "flop");
        Until(() => table.Find("PlayerFace") is { IsActiveInTree: true }, "the players", 20);
        Stage.Keyboard.Focus(table.Find("PlayerFace"), byKey: true);
        ShowState(table, "Table", "my turn");
        Until(() => table.Find("CallButton") is { IsActiveInTree: true }, "the answers", 20);
        Wait(0.1f);
        Key(Engine.Input.Key.Tab);
        Assert.Equal("FoldButton", Stage.Keyboard.Focused?.Name);
    }

    /// <summary>A popup over the table that reaches down to the answer buttons.</summary>
    private sealed class Talk : BasePopup
    {
        public override float Dims => 0;
        protected override Node Build() => new() { Stretch = 0, Content = { new Blocker { Stretch = new(0, 0, 1300, 140) } } };
    }

    /// <summary>Opens a table where it is the player's turn.</summary>
    private (PokerGame Table, PokerDecisionView Answers) AskAt(int width, int height)
    {
        Stage.Resize(width, height);
        var table = (PokerGame)ShowExhibit("Table");
        ShowState(table, "Table", "my turn");
        var answers = table.Find<PokerDecisionView>().Single();
        Until(() => answers.Find("CallButton") is { IsActiveInTree: true } call && !Stage.Pointer.IsTooSoon(call.ToWorld(call.Box.Centre)), "the answers", 20);
        return (table, answers);
    }

    private Node Tile => Stage.Root.Find("SideGame_tower/card_lit")!;

    private void Click(Node node)
    {
        ClickAt(Stage.Screen.ToPixels(node.ToWorld(node.Box.Centre)));
        Wait(0.6f);
    }

    private void IsFree(Pressable answer)
    {
        var met = Stage.At(answer.ToWorld(answer.Box.Centre));
        for (var node = met; node != answer; node = node.Parent) Assert.True(node is not null, $"{met} lies on {answer.Name}.");
    }
}
