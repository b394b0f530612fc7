using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Vault;
using Quillfern.Server.Tests.Blackjack;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Vault;

public sealed class VaultTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData(DayOfWeek.Tuesday, 0, 20, 1_000)]
    [InlineData(DayOfWeek.Saturday, 0, 1, 100)]
    [InlineData(DayOfWeek.Tuesday, 9_990, 1, 10)]
    [InlineData(DayOfWeek.Tuesday, 10_000, 1, 0)]
    public async Task Hands_fill_the_vault_up_to_its_ceiling(DayOfWeek day, long before, int hands, long gain)
    {
        await server.Switch("""{"switch":"plan","kind":"piggyBankMultiplierEvent"}""");
        await server.ForwardTo(day);
        using var table = new Duel(await server.Seat([0, 1]));
        var player = table.Players[0];
        await Fill(player.Player, before, 1);
        for (var hand = 1; hand <= hands; hand++) await table.PlayHand();
        // Messages after earlier hands have been skipped, so the next one says what is in the vault after the last hand.
        var told = gain > 0
            ? SocketRecord.Read<VaultUpdatedData>((await player.Wait(VaultUpdatedData.COMMAND)).Payload).value : (long)(await Ledger(player.Player))["vault"]!;
        Assert.Equal(before + gain, told);
    }

    [Fact]
    public async Task A_player_who_folds_before_they_have_put_anything_in_fills_nothing()
    {
        using var table = new Duel(await server.Seat([0, 1, 2]));
        var player = table.Players[0];
        await server.Switch($$"""{"switch":"hand","gameId":{{player.GameId}},"button":0}""");
        await table.PlayHand();
        await Fill(player.Player, 500, 1);
        await player.Wait(TableCommands.ON_TURN_START, static payload => payload.Int("index") == 0);
        await player.Act(PokerPlayer.Action.FOLD);
        await Task.WhenAll(table.Players.Skip(1).Select(static other => other.CallToTheEnd()));
        Assert.Equal(500, (long)(await Ledger(player.Player))["vault"]!);
    }

    [Theory]
    [InlineData(DayOfWeek.Tuesday, 100, 1)]
    [InlineData(DayOfWeek.Tuesday, 1_000, 2)]
    [InlineData(DayOfWeek.Saturday, 100, 2)]
    public async Task A_round_of_blackjack_fills_the_vault_whatever_the_bet(DayOfWeek day, long bet, long gain)
    {
        await server.Switch("""{"switch":"plan","kind":"piggyBankMultiplierEvent"}""");
        await server.ForwardTo(day);
        using var guest = await BlackjackGuest.Come(server, 0);
        await server.Switch($$"""{"switch":"round","gameId":{{guest.GameId}},"cards":"Ad 9s Ks Qd"}""");
        await guest.Sit();
        await guest.Bet(bet);
        Assert.Equal(gain, (await guest.Next<VaultUpdatedData>(VaultUpdatedData.COMMAND)).value);
    }

    [Fact]
    public async Task A_key_opens_it_once_and_a_full_one_grows()
    {
        using var player = await server.NewGuest();
        // The second log-in of a day brings no second key.
        for (var i = 0; i < 2; i++) await player.Ask("config/get-game-data");
        await Fill(player, 10_000, 1);
        var before = await Ledger(player);
        Assert.Equal(1, (long)before["items"]![$"{ItemIds.VAULT_KEY}"]!);

        var opened = HttpRecord.Read<VaultOpenedData>(await Open(player, ItemIds.VAULT_KEY));
        Assert.Equal((10_000, 0, 20_000, 2), (opened.ReceivedChips, opened.Vault.CurrentValue, opened.Vault.MaxValue, opened.Vault.Level));
        var after = await Ledger(player);
        Assert.Equal((long)before["chips"]! + 10_000, (long)after["chips"]!);

        await Fill(player, 700, 2);
        Assert.Equal(BreakPiggyBank.REFUSED, (await Open(player, ItemIds.VAULT_KEY)).Int("messageCode"));
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.VAULT_KEY}},"amount":1}""");
        Assert.Equal(BreakPiggyBank.REFUSED, (await Open(player, ItemIds.SPIN_TOKEN)).Int("messageCode"));
        Assert.Equal((2, 700), HttpRecord.Read<VaultOpenedData>(await Open(player, ItemIds.VAULT_KEY)) is var second
            ? (second.Vault.Level, second.ReceivedChips) : default);
        Assert.Equal((long)after["chips"]! + 700, (long)(await Ledger(player))["chips"]!);

        await Fill(player, 640_000, 7);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.VAULT_KEY}},"amount":1}""");
        var last = HttpRecord.Read<VaultOpenedData>(await Open(player, ItemIds.VAULT_KEY)).Vault;
        Assert.Equal((8, true, 1_280_000), (last.Level, last.IsLargest, last.MaxValue));
    }

    [Fact]
    public async Task A_vault_keeps_chips_above_its_present_limit()
    {
        using var player = await server.NewGuest();
        await Fill(player, 45_000, 1);
        var told = HttpRecord.Read<VaultData>((await player.Ask("config/get-game-data")).Member(VaultData.KEY));
        Assert.Equal((45_000, true), (told.CurrentValue, told.IsVaultFull));
        Assert.Equal((45_000, 20_000), HttpRecord.Read<VaultOpenedData>(await Open(player, ItemIds.VAULT_KEY)) is var opened
            ? (opened.ReceivedChips, opened.Vault.MaxValue) : default);
    }

    [Fact]
    public async Task A_higher_league_rank_adds_chips_to_an_opened_vault()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"league","userId":{{player.Id}},"leagueIndex":1,"rankIndex":2,"points":10}""");
        await player.Ask("config/get-game-data");
        await Fill(player, 10_000, 1);
        Assert.Equal(11_000, HttpRecord.Read<VaultOpenedData>(await Open(player, ItemIds.VAULT_KEY)).ReceivedChips);
    }

    [Theory]
    [InlineData(8, 20, "")]
    [InlineData(9, 10, "harvest")]
    [InlineData(12, 24, "winter")]
    [InlineData(1, 6, "winter")]
    [InlineData(1, 7, "")]
    public async Task Vaults_are_adorned_for_some_weeks_of_the_year(int month, int day, string theme)
    {
        using var player = await server.NewGuest();
        await server.Switch("""{"switch":"plan","kind":"piggyBankThemeEvent"}""");
        var now = server.Now;
        var noon = new DateTimeOffset(now.Year + 1, month, day, 12, 0, 0, TimeSpan.Zero);
        await server.Switch($$"""{"switch":"clock","forwardSeconds":{{(long)(noon - now).TotalSeconds}}}""");
        var told = HttpRecord.Read<GameEventsResult>(await player.Ask(new GetGameEvents().Path));
        Assert.Equal(theme, string.Join(' ', told.Events[GameEventKinds.VAULT_THEME].Select(static one => one.Theme)));
        Assert.All(told.Events[GameEventKinds.VAULT_THEME], one => Assert.Equal(theme == "harvest", one.StartDate > noon.ToUnixTimeSeconds()));
    }

    private static Task<System.Text.Json.JsonElement> Open(HttpPlayer player, int key) => player.Ask(new BreakPiggyBank().Path, new() { ["itemId"] = key });

    private Task Fill(HttpPlayer player, long value, int level) =>
        server.Switch($$"""{"switch":"vault","userId":{{player.Id}},"value":{{value}},"level":{{level}}}""");

    private Task<JsonObject> Ledger(HttpPlayer player) => server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}""");
}
