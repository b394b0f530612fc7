/*
 * Loads the player's board from the store for each action, checks whether the action is possible,
 * then changes and saves the board and settles prizes and prices through the purse. A refused
 * action returns a result without Success and leaves the board as it was. Rolls and upgrades also
 * count for missions, if that feature is there. A board only gives way to the next one when all
 * its streets are at their top level.
 */
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Leagues;
using Quillfern.Server.Missions;

namespace Quillfern.Server.Boardwalk;

/// <summary>Carries out what a player does on the board: rolling the dice, building, and moving on to the next board.</summary>
internal sealed class BoardGame(Services services, ItemsFeature items, BoardStore boards, RollingParty party, Func<int, Luck> luckOf)
{
    /// <summary>How many free rolls are in a series. The last roll of each series brings a chest.</summary>
    public const int CHEST_PLACE = 7;

    /// <summary>
    /// Returns when the next free roll is possible, in server seconds; 0 before the first roll. A rolling party isn't considered here:
    /// clients shorten the pause themselves.
    /// </summary>
    public long NextThrow(Board board) => NextThrow(board, board.Pause);

    public BoardwalkThrowDiceResultData Throw(CommandCall call)
    {
        var player = call.Player.Id;
        var board = boards.Of(player);
        if (!services.Clock.HasCome(NextThrow(board, party.Shorten(board.Pause)))) return StateOf(board);
        var perk = services.Get<LeaguesFeature>()?.PerksOf(player).boardwalkRollChipsMultiplier ?? 1;
        // Read before the count goes up. The count moves along to later boards, so a player has
        // only one first roll.
        var isFirst = board.Throws == 0;
        var walk = new Walk(board, luckOf(player), (tile, chips) => GeneralLeagueOverrideData.Raise(chips * party.FactorOf(tile), perk));
        var rolls = walk.Go(isFirst);
        // The pause in the returned state depends on this count: it's still 60 seconds after the
        // third roll, but 900 after the fourth.
        board.Throws++;
        board.ThrownAt = services.Clock.Seconds;
        // Runs from 1 to 7 and starts again: 0 becomes 1, 6 becomes 7, and 7 becomes 1.
        board.Place = board.Place % CHEST_PLACE + 1;
        // Extra prizes have to join the last roll before the prizes are collected below, because
        // only collected prizes are paid.
        if (isFirst)
            Add(rolls[^1], new() { Action = ThrowDiceAction.FirstRoll, RewardList = [Prize.BoardMoney(100), Prize.Item(ItemIds.RIGGED_CARD_PACK, 3)] });
        if (board.Place == CHEST_PLACE) Add(rolls[^1], new(ThrowDiceAction.JackpotRoll, ItemIds.ROLL_CHEST));
        Prize[] prizes = [.. rolls.SelectMany(static roll => roll.Actions).SelectMany(static action => action.Prizes)];
        services.Purse.Give(player, prizes);
        boards.Save(player, board);
        var chips = prizes.Where(static prize => prize.Type == Prize.CHIPS).Sum(static prize => prize.Value);
        services.Get<MissionsFeature>()?.Count(call, (MissionKeywords.ROLL_DICE, 1), (MissionKeywords.WIN_CHIPS_BOARD, chips));
        var state = StateOf(board);
        (state.Success, state.Rolls) = (true, rolls);
        return state;
    }

    public TileUpgraded Build(CommandCall call, int tile)
    {
        var player = call.Player.Id;
        var board = boards.Of(player);
        // An id that isn't a street's, such as 1 for the start, gets the same refusal as a fully
        // built street.
        if (board.Streets.FirstOrDefault(street => street.ID == tile) is not { IsMaxLevel: false } street)
            return Refuse(BoardRefusal.TOP_LEVEL, "Nothing more can be built there.");
        var price = street.Current!;
        // Checked separately so that a failed payment below can be reported as a lack of money.
        if (items.AmountOf(player, street.ItemID) < price.CardsRequired) return Refuse(BoardRefusal.TOO_FEW_CARDS, "Not enough street cards.");
        if (!services.Purse.TryTake(player, Prize.Item(street.ItemID, price.CardsRequired), Prize.BoardMoney(price.UpgradePrice)))
            return Refuse(BoardRefusal.TOO_LITTLE_MONEY, "Not enough board money.");
        // The upgrade counts for missions before the street is changed: after the very last upgrade, missions no longer ask for upgrades.
        services.Get<MissionsFeature>()?.Count(call, (MissionKeywords.UPGRADE_STREETS, 1));
        street.SetLevel(street.Level + 1);
        boards.Save(player, board);
        // Needs the raised level, so it comes after the change to the street.
        var rewards = Marks.ReachedBy(board);
        services.Purse.Give(player, rewards);
        return new() { Success = true, TileId = tile, TileLevel = street.Level, Rewards = rewards };
    }

    public BoardUpgraded MoveOn(int player)
    {
        var finished = boards.Of(player);
        if (!finished.IsFinished || finished.IsLast) return new();
        var next = finished.Next();
        // The new board is stored before the chest is given, so a repeated call finds an
        // unfinished board and brings no second chest.
        boards.Save(player, next);
        var chest = Marks.ChestOf(finished.Number);
        services.Purse.Give(player, chest);
        return new() { Success = true, TileIndex = next.Position, Board = new() { Level = next.Number, Tiles = next.Tiles }, Rewards = [chest] };
    }

    private static TileUpgraded Refuse(int code, string why) => new() { Message = new() { MessageCode = code, Message = why } };

    private BoardwalkThrowDiceResultData StateOf(Board board) =>
        new() { RollCooldown = NextThrow(board), LastDiceRollTimestamp = board.ThrownAt, RollNumber = board.Place };

    /// <summary>
    /// Without the case for 0, a first roll would be timed from second 0 as if one had happened
    /// then.
    /// </summary>
    private long NextThrow(Board board, long pause) => board.ThrownAt == 0 ? 0 : services.Clock.Due(board.ThrownAt, pause);

    private static void Add(BoardwalkThrowDiceData roll, BoardwalkThrowDiceActionData action) => roll.Actions = [.. roll.Actions, action];
}
