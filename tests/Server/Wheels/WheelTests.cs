/*
 * Checks the bonus wheels from the player's side: the daily, token and golden turns, the packs of
 * tokens, the themes and the newcomers' gift. Most tests create a guest, put the server into a
 * known state with a JSON switch, send the requests a client would send, and compare the answer
 * with what the player then owns. xUnit shares one server among the tests of the class and runs
 * them one after another, so the clock and running events carry over; a test that starts an event
 * therefore ends it with zero seconds. The last two tests need no server and examine the wheel
 * plan directly.
 */
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;
using Quillfern.Server.Tests.Support;
using Quillfern.Server.Wheels;

namespace Quillfern.Server.Tests.Wheels;

public sealed class WheelTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Fact]
    public async Task Every_slice_pays_what_was_shown_on_it_once_in_twenty_hours()
    {
        using var player = await server.NewGuest();
        Assert.False((await Spin(player)).SpinPerformed);
        // The slices are read while the guest is still poor, and the loop expects these values to
        // be paid throughout, although the account grows rich right after.
        var slices = (await Info(player)).SpinningWheel!.Config.Slices;
        // For a richer player, the server would now offer larger prizes.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":500000,"level":4}""");
        foreach (var slice in slices)
        {
            var before = await Owned(player, slice.Reward);
            // Fixes where the next turn stops, so that the loop meets each slice instead of
            // depending on chance.
            await server.Switch($$"""{"switch":"wheel","userId":{{player.Id}},"slice":{{slice.Index}}}""");
            var spin = await Spin(player);
            Assert.Equal((true, slice.Index, slice.Reward.Value), (spin.SpinPerformed, spin.SliceIndex, spin.Reward!.Value));
            // For an item, the reward's value is the item's id and not an amount, so the player
            // must own exactly one more piece.
            Assert.Equal(before + (slice.Reward.Type == Prize.ITEM ? 1 : slice.Reward.Value), await Owned(player, slice.Reward));

            // 1,199 minutes are 71,940 seconds, one minute short of twenty hours. The spin must be
            // refused here, and the refusal must not postpone the next start. The minute added
            // below completes the 72,000 seconds, so the next round of the loop can spin.
            await Forward((20 * 60 - 1) * 60);
            var early = await Spin(player);
            Assert.Equal((false, spin.NextDailySpinStart), (early.SpinPerformed, early.NextDailySpinStart));
            await Forward(60);
        }
        // The loop never asks for the wheel again. This request does, and now the larger prizes of
        // the richer player appear.
        Assert.Equal(2 * 1_000, (await Info(player)).SpinningWheel!.Config.Slices[1].Reward.Value);
    }

    [Fact]
    public async Task A_token_pays_for_one_spin_and_without_one_the_wheel_does_not_turn()
    {
        using var player = await server.NewGuest();
        // Three ids, one of them a duplicate, must bring back a single configuration.
        var asked = await player.Ask(
            "BonusSpin/get-spinning-wheel-configs", new() { ["spinningWheelConfigs"] = new System.Text.Json.Nodes.JsonArray(0, 12, 12) });
        var wheel = Assert.Single(HttpRecord.Read<SpinningWheelConfigs>(asked).Configurations);
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.SPIN_TOKEN}},"amount":1}""");
        await server.Switch($$"""{"switch":"wheel","userId":{{player.Id}},"slice":2}""");
        var before = await Owned(player, Prize.BoardMoney(0));

        // An item that is no spin token must not turn the wheel. The next request shows that this
        // attempt used up neither the token nor the chosen slice.
        Assert.False((await SpinFor(player, ItemIds.VAULT_KEY)).SpinPerformed);
        // The var pattern matches any answer and only gives it a name within the expression, so
        // the default is never compared.
        Assert.Equal((true, 2), (await SpinFor(player, ItemIds.SPIN_TOKEN)) is var spin ? (spin.SpinPerformed, spin.SliceIndex) : default);
        Assert.False((await SpinFor(player, ItemIds.SPIN_TOKEN)).SpinPerformed);
        // The balance grows by 15 just once, which also proves that the refused third attempt paid
        // nothing.
        Assert.Equal((before + 15, 15, 0),
            (await Owned(player, Prize.BoardMoney(0)), wheel.Slices[2].Reward.Value, await Owned(player, Prize.Item(ItemIds.SPIN_TOKEN))));
    }

    [Fact]
    public async Task A_golden_spin_also_brings_the_booster_that_the_wheel_has_named()
    {
        using var player = await server.NewGuest();
        await OfferGolden(player);
        // A player without a club and a rank can only use experience boosters.
        Assert.Equal([ItemIds.XP_BOOSTER], (await Info(player)).ConversionWheel!.Config.Boosters);
        Assert.Empty((await Info(player)).SpinningWheel!.Config.Boosters);
        // Without a golden token the turn is refused, and the booster must not be handed out
        // either.
        Assert.False((await SpinFor(player, ItemIds.GOLDEN_SPIN_TOKEN)).SpinPerformed);
        Assert.Equal(0, await Owned(player, Prize.Item(ItemIds.XP_BOOSTER)));
        await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{ItemIds.GOLDEN_SPIN_TOKEN}},"amount":2}""");
        Assert.True((await SpinFor(player, ItemIds.GOLDEN_SPIN_TOKEN)).SpinPerformed);
        Assert.Equal(1, await Owned(player, Prize.Item(ItemIds.XP_BOOSTER)));

        // At this level the wheel names no booster. The second token still buys a turn, but the
        // number of boosters stays at one.
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"level":{{Levels.All.Count}}}""");
        Assert.Empty((await Info(player)).ConversionWheel!.Config.Boosters);
        Assert.True((await SpinFor(player, ItemIds.GOLDEN_SPIN_TOKEN)).SpinPerformed);
        Assert.Equal(1, await Owned(player, Prize.Item(ItemIds.XP_BOOSTER)));
    }

    [Fact]
    public async Task A_pack_of_tokens_costs_less_during_a_sale_and_can_be_bought_once()
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"store","userId":{{player.Id}},"cents":10000}""");
        var usual = await Packs();
        await server.Switch("""{"switch":"event","kind":"spinSale","startsIn":0,"seconds":3600}""");
        var sale = await Packs();
        // Both lists hold three packs, and just one id is new during the sale: the sale replaces
        // one pack and adds none.
        var cheaper = Assert.Single(sale.Except(usual));
        Assert.Equal((3, 3), (usual.Count, sale.Count));
        Assert.True(await Buy(cheaper));
        Assert.False(await Buy(cheaper));
        // The sale is still running here. The usual packs return because this player has already
        // bought the cheaper one.
        Assert.Equal(usual, await Packs());
        await server.Switch("""{"switch":"event","kind":"spinSale","startsIn":0,"seconds":0}""");

        // Promotions that start later are left out, as they may be announced before they can be
        // bought.
        async Task<IReadOnlyList<int>> Packs() =>
            [.. (await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.OUT_OF_SPINS })).Promotions
                .Where(one => one.StartTime <= server.Now.ToUnixTimeSeconds()).SelectMany(static one => one.Packages)];

        // A purchase takes three steps: announce it, pay in the store, then hand in the store's
        // receipt to be credited. A refused announcement ends it before any payment. Each attempt
        // has a new reference, so a second purchase can't fail merely because its reference is
        // known.
        async Task<bool> Buy(int package)
        {
            var (sku, reference) = ($"com.orvanesoft.quillfern.wheel{package}", Guid.NewGuid().ToString());
            if (!(await player.Ask(new LogPayment { State = PaymentState.INITIATED, PackageId = package, Sku = sku, Reference = reference })).Status) return false;
            var paid = await player.Ask(new BuyProduct { Sku = sku, Reference = reference });
            return (await player.Ask(new LogPayment { State = PaymentState.COMPLETED, Sku = sku, Reference = reference, Receipt = paid!.Receipt!.Receipt })).Credited;
        }
    }

    [Fact]
    public async Task The_wheels_have_the_theme_of_the_season_or_of_the_banks_weekend()
    {
        using var player = await server.NewGuest();
        // Zero stands for no theme, so this holds only while no event with a theme is left
        // running.
        Assert.Equal((0, 0), await Themes());
        await server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.VAULT_MULTIPLIER}}","startsIn":0,"seconds":600}""");
        var weekend = await Themes();
        // The weekend's event is still running, so this also checks which theme wins when both
        // apply.
        await server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.VAULT_THEME}}","startsIn":0,"seconds":600}""");
        var winter = await Themes();
        Assert.True(weekend.Daily > 0 && winter.Daily > 0 && weekend != winter);
        Assert.Equal((weekend.Daily, winter.Daily), (weekend.Token, winter.Token));
        foreach (var kind in (string[])[GameEventKinds.VAULT_MULTIPLIER, GameEventKinds.VAULT_THEME])
            await server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":0}""");

        async Task<(int Daily, int Token)> Themes()
        {
            var wheels = await player.Ask(new GetSpinningWheelConfigs { Ids = [WheelPlan.Token.Id] });
            // A configuration carries only the id of its theme. The theme itself must come in the
            // same answer, otherwise the result is zero.
            var token = wheels.Themes.FirstOrDefault(theme => theme.Id == wheels.Configurations[0].ThemeId);
            return ((await Info(player)).SpinningWheel!.Theme?.Id ?? 0, token?.Id ?? 0);
        }
    }

    [Fact]
    public async Task Newcomers_get_a_token_once_as_soon_as_they_have_the_level()
    {
        using var player = await server.NewGuest();
        using var late = await server.NewGuest();
        Assert.Equal(MissionClaimed.LEVEL_TOO_LOW, (await ClaimGift(player)).Message);
        foreach (var one in (HttpPlayer[])[player, late]) await server.Switch($$"""{"switch":"account","userId":{{one.Id}},"level":3}""");
        Assert.True((await ClaimGift(player)).Success);
        Assert.Equal(MissionClaimed.ALREADY_CLAIMED, (await ClaimGift(player)).Message);
        Assert.Equal(1, await Owned(player, Prize.Item(ItemIds.SPIN_TOKEN)));
        // The second guest has had the level all along but never claimed. After 31 days the gift
        // can no longer be found.
        await Forward(31 * 24 * 60 * 60);
        Assert.Equal(MissionClaimed.NOT_FOUND, (await ClaimGift(late)).Message);
    }

    [Fact]
    public async Task A_player_who_was_shown_a_golden_turn_can_buy_it_when_they_have_grown_rich_also_when_the_server_starts_again()
    {
        using var player = await server.NewGuest();
        await OfferGolden(player);
        // Asking for the wheels is what shows the pack to the player, so this must happen before
        // the account changes.
        var shown = (await Info(player)).ConversionWheel!.PackageId;
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"chips":20000000,"level":12}""");
        // The offer must survive the restart, so it can't be kept in memory alone.
        await server.Restart();
        Assert.True(await CanOrder(shown));
        // The player has never been shown this pack.
        Assert.False(await CanOrder(shown + 1));

        async Task<bool> CanOrder(int package) => (await player.Ask(new LogPayment
        {
            State = PaymentState.INITIATED,
            PackageId = package,
            Sku = $"com.orvanesoft.quillfern.wheel{package}",
            Reference = $"{package}",
        })).Status;
    }

    [Fact]
    public void A_hundred_thousand_turns_pay_what_is_planned()
    {
        const int TURNS = 100_000;
        const long UNIT = 1_000;
        // The fixed seed makes each run draw the same turns, so the test can't fail by chance.
        var (random, slices) = (new Random(26), WheelPlan.Daily.Lay(UNIT, WheelPlan.Size).Slices);
        Prize[] won = [.. Enumerable.Range(0, TURNS).Select(_ => slices[WheelPlan.Draw(random, slices.Count)].Reward)];
        // Turns that win something else count as zero, so this is the mean over all turns, in
        // units: 3.55 means 3,550 chips per turn.
        AssertMean(3.55, [.. won.Select(static prize => prize.Type == Prize.CHIPS ? prize.Value / (double)UNIT : 0)]);
        AssertMean(1.45, [.. won.Select(static prize => prize.Type == Prize.BOARD_MONEY ? prize.Value : 0d)]);

        static void AssertMean(double planned, double[] values)
        {
            var mean = values.Average();
            // The standard error of the mean. With a standard deviation of 5, for example, it is 5
            // / 316 = 0.016, and the mean may differ from the plan by about 0.047.
            var error = Math.Sqrt(values.Average(value => (value - mean) * (value - mean)) / TURNS);
            Assert.InRange(mean, planned - 3 * error, planned + 3 * error);
        }
    }

    [Fact]
    public void The_page_about_the_games_names_the_chances_of_the_highest_prizes()
    {
        var highest = WheelPlan.Daily.Lay(1, WheelPlan.Size).Slices
            .Where(static slice => slice.WinType != SpinningWheelSliceData.NONE).OrderByDescending(static slice => slice.Reward.Value);
        // Chances of 1 and 5 give \b1\W?%.+\b5\W?%. The word boundary keeps 11% from passing as
        // 1%, and one space may precede the sign. The page must name the chances from the highest
        // prize down, on one line, since the dot matches no line break.
        var chances = string.Join(".+", highest.Select(static slice => $@"\b{slice.Chance}\W?%"));
        Assert.All(Language.All, language => Assert.Matches(chances, PageWords.In(language.Code)["PAGE_GAMES_TEXT"]));
    }

    /// <summary>Lets the player have the golden wheel today.</summary>
    private Task OfferGolden(HttpPlayer player) => server.Switch($$"""{"switch":"wheel","userId":{{player.Id}},"golden":true}""");

    private Task Forward(int seconds) => server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");

    /// <summary>
    /// The prize only tells what to count. For an item its value is the id, and the amounts of all
    /// matching rows are added, giving zero if there are none. Otherwise the value is ignored, and
    /// any type but chips is read as board money.
    /// </summary>
    private async Task<long> Owned(HttpPlayer player, Prize kind)
    {
        if (kind.Type == Prize.ITEM) return HttpRecord.Read<ItemsResult>(await player.Ask("item/get-items")).Inventory!.Where(row =>
            row.ItemId == kind.Value).Sum(static row => row.Amount);
        var balance = await server.Ask(game => game.Purse.Of(player.Id));
        return kind.Type == Prize.CHIPS ? balance.Chips : balance.BoardMoney;
    }

    private static async Task<MissionClaimed> ClaimGift(HttpPlayer player)
    {
        var mission = HttpRecord.Read<Mission>((await player.Ask("config/get-game-data")).Member(BonusSpinInfo.INTRODUCTION));
        return HttpRecord.Read<MissionClaimed>(await player.Ask("mission/claim", new() { ["missionId"] = mission.MissionId }));
    }

    private static async Task<BonusSpinInfo> Info(HttpPlayer player) => HttpRecord.Read<BonusSpinInfo>(await player.Ask("BonusSpin/get-bonus-spin-info"));
    private static async Task<DailySpinDone> Spin(HttpPlayer player) => HttpRecord.Read<DailySpinDone>(await player.Ask("BonusSpin/do-spin"));

    private static async Task<TokenSpinDone> SpinFor(HttpPlayer player, int token) =>
        HttpRecord.Read<TokenSpinDone>(await player.Ask("BonusSpin/consume-token", new() { ["itemId"] = token }));
}
