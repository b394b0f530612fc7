using Quillfern.Cards;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.EventTables;

public class EventTableTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task An_event_table_takes_players_only_on_its_day_and_only_all_ins_and_folds()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":2}""");
        await server.Switch($$"""{"switch":"seat","userId":{{player.Id}},"seatIndex":0}""");
        Assert.Equal(808, (await Join(player)).Int("messageCode"));

        await server.Switch("""{"switch":"event","kind":"allInOrFold","startsIn":0,"seconds":600}""");
        var told = Assert.Single((await player.Ask("game-event/get-game-events")).Member("gameEvents").Objects("allInOrFold"));
        Assert.Equal((1002, 1102), (told.Int("original"), told.Int("replacement")));

        await server.Switch("""{"switch":"bots","perTable":1,"break":true}""");
        using var table = new TablePlayer(server.Address, player);
        await table.Sit((await Join(player)).Int("id"));
        // The villager goes all in with aces; the player first tries to call, then to raise a little.
        await server.Switch($$"""
            {"switch":"hand","gameId":{{table.GameId}},"button":1,"stacks":[4000,4000],"cards":"Kc Ac Kd Ad 2c 7d 9h Js 3s","moves":[[1,4,3800]]}
            """);
        await server.Switch("""{"switch":"bots","break":false}""");
        foreach (var (action, chips) in new[] { (PokerPlayer.Action.CALL, 0L), (PokerPlayer.Action.RAISE, 3_000L) })
        {
            await OwnTurn(table);
            await table.Act(action, chips);
        }
        var turn = await OwnTurn(table);
        await table.Act(PokerPlayer.Action.RAISE, turn.ChipsAmount);
        await table.Wait(TableCommands.ON_DEVIDE_WINNINGS);
        Assert.Equal(46_000, (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["chips"]!.GetValue<long>());
    }

    [Fact]
    public async Task A_table_of_limited_time_is_announced_and_takes_players_only_while_it_is_open()
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"event","kind":"ticketCup","startsIn":60,"seconds":600}""");
        var locations = (await player.Ask(new GetRegionData())).Locations;
        // Clients suggest only one of two cups that cost the same if one of them is open for a limited time.
        Assert.Distinct(locations.Where(static one => one is { Type: SaloonTypes.SIT_N_GO, Template: { IsGameEvent: false, PokerTutorial: null } })
            .Select(static one => one.Template?.MinBuyInValue));
        var table = locations.Single(static location => location.SaloonId == 2011);
        Assert.Equal((true, 600, SecondsIn.DAY), (table.LimitedTime, table.EndTime - table.StartTime, table.StartTime - table.AnnouncementTime));
        Assert.Equal(808, (await Join()).Int("messageCode"));

        await server.Switch("""{"switch":"clock","forwardSeconds":60}""");
        Assert.InRange((await Join()).Int("id"), 1, int.MaxValue);
        // Villagers and recommendations keep to the permanent tables.
        Assert.Null(await server.Ask(static game => game.Floor.Catalogue.StakeFor(SaloonTypes.SIT_N_GO, 1, static kind => kind.SaloonId != 2001)));

        await server.Switch("""{"switch":"clock","forwardSeconds":600}""");
        Assert.Equal(808, (await Join()).Int("messageCode"));

        Task<System.Text.Json.JsonElement> Join() => player.Ask("poker/play-game", new() { ["locationId"] = 2011, ["buyin"] = 8_000 });
    }

    [Fact]
    public void Royal_poker_has_twenty_cards_from_tens_to_aces()
    {
        var deck = new Deck(lowest: 8);
        Card[] cards = [.. Enumerable.Range(0, 20).Select(_ => deck.Draw())];
        Assert.Equal(20, cards.Distinct().Count());
        Assert.All(cards, static card => Assert.InRange(card.Value, 8, 12));
        Assert.Equal(32, CardSet.Below(8).Count);
        Assert.All(cards, static card => Assert.False(CardSet.Below(8).Contains(card)));
    }

    private static async Task<PokerTurnStartData> OwnTurn(TablePlayer table) =>
        SocketRecord.Read<PokerTurnStartData>((await table.Wait(TableCommands.ON_TURN_START, payload => payload.Int("index") == table.Seat)).Payload);

    private static Task<System.Text.Json.JsonElement> Join(HttpPlayer player) =>
        player.Ask("poker/play-game", new() { ["locationId"] = 1102, ["buyin"] = 4_000 });
}
