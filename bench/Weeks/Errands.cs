/*
 * Asks the server for each free reward a simulated player can have and spends what comes back. It
 * keeps no state but the player: lists and item counts are asked for anew, and most answers are
 * dropped, so a refused request is simply passed over. Life calls TakeGifts by itself to measure
 * its chips, then TakeBonuses, ThrowDice, TakePrizes and Build. The last two take the vault or
 * board from the game data passed in, so that must be fetched just before the call.
 */
using System.Text.Json;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Protocol.Vault;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Boardwalk;
using Quillfern.Server.ScratchCards;
using Quillfern.Server.Wheels;
using Quillfern.Shared.Players;

namespace Quillfern.Weeks;

/// <summary>Claims everything that is free as soon as it is available, and builds houses with it.</summary>
internal sealed class Errands(HttpPlayer player)
{
    /// <summary>Claims the gifts of wheel, train and calendar.</summary>
    public async Task TakeGifts(long now)
    {
        // The time comes from the caller because the server's clock is moved; it is in Unix
        // seconds, not the machine's own time.
        if (await player.Ask(new GetBonusSpinInfo()) is var wheel && wheel.SpinningWheel is not null && wheel.NextDailySpinStart <= now)
            await player.Ask(new DoSpin());
        // The server accepts tokens and deluxe dice only after the player has seen what they can win.
        await player.Ask(new GetSpinningWheelConfigs { Ids = [WheelPlan.Token.Id] });
        // SpinPerformed decides whether another token is tried, so a refused spin ends the loop
        // with tokens left over.
        await UseUp(ItemIds.SPIN_TOKEN, async item => (await player.Ask(new ConsumeSpinToken { ItemId = item })).SpinPerformed);
        await TakeTrain();
        await TakeCalendar(now);
    }

    /// <summary>
    /// Life calls this outside its two chip readings, so whatever is gained here is missing from
    /// Day.Gifts.
    /// </summary>
    public async Task TakeBonuses()
    {
        // Both channels are tried without asking whether they are ready.
        foreach (var channel in (int[])[0, 1]) await player.Ask(new CollectBonus { Channel = channel });
        foreach (var letter in (await player.Ask(new GetNotifications())).Notifications.Where(letter => letter.Request.Gift is not null))
            await player.Ask(new AcceptRequest { Id = letter.Id });
    }

    /// <summary>
    /// Claims the rewards of missions, hunts and the league, opens a full vault, and uses up chests, scratch coins, deluxe dice and card
    /// packs.
    /// </summary>
    public async Task TakePrizes(JsonElement gameData)
    {
        await Claim((await player.Ask(new GetDailyMissions())).Missions);
        await Claim((await player.Ask(new GetWeeklyMissions())).Missions);
        await Claim((await player.Ask(new GetManiaMissions())).Missions);
        // Asked for again, so that progress and claimed levels are those after the claims above. A
        // claim names the chest but no level, hence one request per level: with targets 10, 20 and
        // 30, progress 25 and the first level claimed, reached is 1.
        foreach (var chest in (await player.Ask(new GetDailyMissions())).Achievements)
            for (var reached = chest.Levels.Count(level => !level.Claimed && chest.Progress >= level.Target); reached > 0; reached--)
                await player.Ask(new ClaimAchievement { AchievementId = chest.AchievementId });
        await TakeHunts();
        if ((await player.Ask(new GetLeagueChallengeProgress())).Challenge?.Claimable == true) await player.Ask(new ClaimLeagueChallengeChest());
        await OpenVault(gameData);
        // Comes last so that items added by the claims above are used up in the same visit.
        await EmptyCupboard();
    }

    public Task ThrowDice() => player.Ask(new ThrowDice());

    /// <summary>Builds whatever cards and board money are enough for, the cheapest first, and goes on to the next board.</summary>
    /// <returns>The board, and how much of it is built.</returns>
    public async Task<string> Build(JsonElement gameData)
    {
        // The levels are read once and then counted along with each successful upgrade. A tile
        // missing from the data counts as level 0.
        var board = HttpRecord.Read<BoardData>(gameData).Own!;
        var levels = board.Tiles.ToDictionary(static built => built.TileId, static built => built.Level);
        var number = board.BoardwalkLevel;
        while (true)
        {
            // A street is raised until it is at the top or the server refuses; a refusal moves on
            // to the next street and doesn't end the round.
            var streets = BoardPlan.Lay(number).Where(static tile => tile.Type == BoardwalkTileType.Street).ToArray();
            foreach (var street in streets)
                while (levels.GetValueOrDefault(street.ID) < BoardPlan.TOP_LEVEL && (await player.Ask(new UpgradeTile { TileId = street.ID })).Success)
                    levels[street.ID] = levels.GetValueOrDefault(street.ID) + 1;
            var isDone = streets.All(street => levels.GetValueOrDefault(street.ID) == BoardPlan.TOP_LEVEL);
            // The next board is asked for only when every street is at the top level. Levels 4, 2
            // and 1 on board 3 return "3/7". On the last board the method returns whatever the
            // answer, which keeps the loop finite.
            if (!isDone || !(await player.Ask(new UpgradeBoard())).Success || number == BoardPlan.BOARDS) return $"{number}/{levels.Values.Sum()}";
            // Tile levels belong to one board; left in place, they would make streets of the next
            // one look built.
            levels.Clear();
            number++;
        }
    }

    private async Task TakeTrain()
    {
        // Promotions are asked for without a trigger and with the cart trigger, and both lists are
        // worked through alike.
        var (open, waiting) = (await player.Ask(new GetCurrentPromotions()), await player.Ask(new GetCurrentPromotions { Trigger = PromotionTriggers.CART }));
        foreach (var promotion in open.Promotions.Concat(waiting.Promotions))
        {
            if (promotion.RollingOffer is not { } train) continue;
            // The request in the condition does the work, so the loop relies on the server to
            // refuse once nothing is left to claim.
            while ((await player.Ask(new ClaimOffer { RollingOfferId = train.RollingOfferId })).Success) { }
            while ((await player.Ask(new ClaimBonusMeterTarget { PromotionId = promotion.MessageId })).Success) { }
        }
    }

    private async Task TakeCalendar(long now)
    {
        if ((await player.Ask(new GetGiftCalendar())).Calendar is not { } calendar) return;
        foreach (var day in calendar.Events.Where(day => !day.IsClaimed && day.Progress >= day.Target))
            await player.Ask(new ClaimGiftCalendarDay { GiftCalendarEventId = day.GiftCalendarEventId, CalendarId = calendar.GiftCalendarId });
        // Takes the last event in the list as the end of the calendar, so the list must not be
        // empty and must be in order of time.
        if (!calendar.BonusClaimed && calendar.Events[^1].EndTime <= now) await player.Ask(new ClaimGiftCalendarBonus());
    }

    /// <summary>
    /// The hunt is the id of the game event that the missions belong to; daily, weekly and mania
    /// missions send 0.
    /// </summary>
    private async Task Claim(IEnumerable<Mission> missions, int hunt = 0)
    {
        foreach (var mission in missions.Where(static mission => mission.IsClaimable))
            await player.Ask(new ClaimMission { MissionId = mission.MissionId, GameEventId = hunt });
    }

    private async Task TakeHunts()
    {
        // No entry for this kind of event means no hunts, not an error.
        foreach (var hunt in (await player.Ask(new GetGameEvents())).Events.GetValueOrDefault(GameEventKinds.MANSION_HUNT) ?? [])
        {
            await Claim(hunt.Missions ?? [], hunt.GameEventID);
            // The claim is refused until the mansion has been reached.
            var claim = new ClaimHunt { AchievementId = hunt.Achievement?.AchievementId ?? 0, GameEventId = hunt.GameEventID };
            // Sent for each hunt, whether or not its mansion has been reached; a refusal leaves it
            // to a later visit.
            await player.Ask(claim.Path, claim.ToJson());
        }
    }

    /// <summary>Opens the vault only when it is full, since only then does the next vault hold more.</summary>
    private async Task OpenVault(JsonElement gameData)
    {
        // The inventory is asked for only if the vault is full, which saves a request on other
        // visits.
        if (HttpRecord.Read<VaultData>(gameData.Member(VaultData.KEY)) is { IsVaultFull: true } && await Has(ItemIds.VAULT_KEY) > 0)
            await player.Ask(new BreakPiggyBank { ItemId = ItemIds.VAULT_KEY });
    }

    private async Task EmptyCupboard()
    {
        // Goes through the inventory as it was at the start, with chests at ids 2001 to 2999. A
        // kind of chest first won during this loop waits for the next visit.
        foreach (var owned in await Inventory())
            if (owned.ItemId is > 2000 and < 3000)
                await UseUp(owned.ItemId, async item => (await player.Ask(new OpenChest { ItemId = item })).Rewards is not null);
        foreach (var coin in ScratchPlan.All.Keys)
            await UseUp(coin, async item => (await player.Ask(new UseScratchCoin { ItemId = item })).Success);
        // Must stay ahead of the throws: without it the server refuses the deluxe dice and each
        // loop below ends at its first try.
        await player.Ask(new GetPaidRollConfigs { Configs = [1, 2, 3, 4] });
        foreach (var die in (int[])[ItemIds.JADE_DICE, ItemIds.AMBER_DICE, ItemIds.RUBY_DICE, ItemIds.MOONSTONE_DICE])
            await UseUp(die, async item => (await player.Ask(new ThrowPaidDice { ItemId = item })).Success);
        // Packs come after chests, coins and dice, so that packs won from those are opened too.
        foreach (var pack in (int[])[ItemIds.CLASSIC_CARD_PACK, ItemIds.GOLDEN_CARD_PACK, ItemIds.DIAMOND_CARD_PACK, ItemIds.RIGGED_CARD_PACK])
            await UseUp(pack, async item => (await player.Ask(new OpenCardPack { ItemId = item })).Success);
    }

    /// <summary>
    /// The count is read once, so items of the same kind won meanwhile stay for later. With 3 items
    /// and a refusal at the second, two requests are sent; with none, no request.
    /// </summary>
    private async Task UseUp(int item, Func<int, Task<bool>> use)
    {
        for (var count = await Has(item); count > 0 && await use(item); count--) { }
    }

    /// <summary>
    /// Reads only the first entry with this id; an item that isn't listed counts as 0.
    /// </summary>
    private async Task<long> Has(int item) => (await Inventory()).FirstOrDefault(owned => owned.ItemId == item)?.Amount ?? 0;

    private async Task<IReadOnlyList<OwnedItem>> Inventory() => (await player.Ask(new GetItems())).Inventory ?? [];
}
