using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.Game.Poker;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

public sealed class MultiTableTests : StageTest
{
    [Fact]
    public void The_countdown_on_a_tables_tile_never_covers_the_next_tile()
    {
        ShowExhibit("MultiTableSelector");
        var seen = 0;
        for (var frame = 0; frame < 60 * 8; frame++)
        {
            Stage.Step();
            MultiTableSelectable[] tiles = [.. Stage.Root.Find<MultiTableSelectable>().OrderByDescending(static tile => tile.WorldPosition.Y)];
            foreach (var (tile, next) in tiles.Zip(tiles.Skip(1)))
            {
                var ring = tile.Find<TurnRing>().Single();
                if (!ring.IsActiveInTree || ring.Parent!.Parent!.Alpha == 0) continue;
                seen++;
                Assert.True(ring.ToWorld(new(0, -80)).Y >= next.ToWorld(new(0, next.Box.Top)).Y, $"Frame {frame}");
            }
        }
        Assert.True(seen > 60);
    }

    /// <summary>The player presses the clock, which hangs over the lower edge of a calling tile, and perhaps once more.</summary>
    [Fact]
    public void After_a_press_on_the_clock_of_a_calling_tile_no_other_tile_comes_under_the_pointer()
    {
        var tables = ShowExhibit("MultiTableSelector");
        MultiTableSelectable? calling = null;
        Until(() => (calling = tables.Find<MultiTableSelectable>().FirstOrDefault(static tile => tile.IsCalling)) is not null, 20);
        Wait(1);
        var place = calling!.Find<TurnRing>().Single().ToWorld(new(0, -60));
        Assert.Same(calling, Stage.At(place));
        ClickAt(Stage.Screen.ToPixels(place));
        foreach (var tile in tables.Find<MultiTableSelectable>()) tile.IsSelected = tile == calling;
        for (var frame = 0; frame < 60; frame++)
        {
            Step();
            Assert.True(Stage.At(place) is not MultiTableSelectable other || other == calling, "Another table would open.");
        }
    }

    [Fact]
    public void The_words_on_the_tiles_of_a_tall_window_dont_cover_each_other()
    {
        Stage.Resize(800, 1400);
        LanguageManager.Instance.UpdateLanguage("German");
        var tables = ShowExhibit("MultiTableSelector");
        PokerPlayerData[] seated = [];
        Until(() => (seated = [.. tables.Find<PokerGame>().Select(static game => game.Table.Seats.User).OfType<PokerPlayerData>()]).Length == 3, 20);
        foreach (var user in seated) user.IsAway = true;
        Wait(1);
        // Selecting a tile refreshes it.
        foreach (var tile in tables.Find<MultiTableSelectable>()) tile.IsSelected = true;
        Node[] words = [.. tables.Find<MultiTableSelectable>().SelectMany(static tile => tile.Find<Label>())
            .Where(static label => label.IsActiveInTree && label.Shown == "ABWESEND").Select(static label => label.Parent!)
            .OrderBy(static sign => sign.WorldPosition.X)];
        Assert.Equal(3, words.Length);
        Assert.All(words.Zip(words.Skip(1)), static pair =>
            Assert.True(pair.First.ToWorld(new(pair.First.Box.Right, 0)).X <= pair.Second.ToWorld(new(pair.Second.Box.Left, 0)).X));
    }

    [Fact]
    public void The_newest_table_is_listed_first_and_blackjack_last()
    {
        PokerTables.Offer();
        GamesController.Instance.Offer(new("", "", static _ => throw new NotSupportedException())
        {
            Tile = static game => new MultiTablePoker((PokerGame)game),
            Entrance = new("icons/blackjack", static () => { }),
        }, TournamentType.Blackjack);
        var selector = new MultiTableSelector();
        Stage.Root.Add(selector);
        foreach (var (name, kind) in (ReadOnlySpan<(string, TournamentType)>)
            [("old", TournamentType.CashGame), ("blackjack", TournamentType.Blackjack), ("new", TournamentType.CashGame)])
        {
            var table = new Tournament { Uid = name, SaloonId = 0, Type = kind, Template = new() { SeatCount = 5 } };
            var game = new PokerGame(new(name, table, "", 0, false));
            Stage.Root.Add(game);
            selector.OnGameActivated(game);
        }
        Wait(1);
        var tiles = selector.Find<MultiTableSelectable>().ToList();
        Assert.Equal(["Table new", "Table old", "Table blackjack"], tiles.OrderByDescending(static tile => tile.WorldPosition.Y).Select(static tile => tile.Name));
        // Tab follows the order of the nodes.
        Assert.Equal(["Table new", "Table old", "Table blackjack"], tiles.Select(static tile => tile.Name));
    }

    [Fact]
    public void Tab_reaches_a_table_that_waits_for_the_player_right_after_the_answers()
    {
        var tables = ShowExhibit("TablePlaces", "Own turn");
        Until(() => tables.Find<MultiTableSelectable>().Any(static tile => tile.IsCalling) && tables.Find("CallButton") is { AnswersInput: true }, 20);
        var calling = tables.Find<MultiTableSelectable>().Single(static tile => tile.IsCalling);
        foreach (var name in (string[])["FoldButton", "CallButton", "RaiseButton", calling.Name])
        {
            Key(Engine.Input.Key.Tab);
            Assert.Equal(name, Stage.Keyboard.Focused?.Name);
        }
        Assert.Same(calling, Stage.Keyboard.Focused);
    }

    [Fact]
    public void A_table_out_of_sight_tells_for_a_moment_that_it_has_been_won()
    {
        var tile = new MultiTablePoker((PokerGame)ShowExhibit("Table", "showdown"));
        Stage.Root.Add(tile);
        Until(IsWon, 20);
        Wait(2.5f);
        Assert.True(IsWon());
        Wait(0.7f);
        Assert.False(IsWon());

        bool IsWon() => tile.Find<Label>().Any(static label => label.IsActiveInTree && label.Shown.Equals("Winner", StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>The tile shows the player's cards. Only before a cup does it show how many players are missing.</summary>
    [Fact]
    public void The_tile_of_a_running_cup_shows_cards_instead_of_the_number_of_missing_players()
    {
        var game = (PokerGame)Exhibits.All.Single(static one => one.Name == "Table with a cup").Build();
        game.Tournament.Template.MinPlayersRequired = game.Tournament.Template.SeatCount;
        Stage.Root.Add(game);
        var tile = new MultiTablePoker(game);
        Stage.Root.Add(tile);
        for (var frame = 0; frame < 60; frame++) Stage.Step();
        Assert.True(game.Table.Seats.Players.Count < game.Tournament.Template.SeatCount);
        Assert.DoesNotContain(tile.Find<Label>(), static label => label.IsActiveInTree && label.Text.ToString().Contains('/', StringComparison.Ordinal));
        Assert.Contains(tile.Find<Image>(), static card => card.IsActiveInTree);
    }
}
