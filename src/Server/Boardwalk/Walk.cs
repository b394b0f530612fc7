using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Server.Boardwalk;

/// <summary>
/// Moves a player's piece for one roll and for the extra rolls that it earns, and records what happens. The caller pays the player.
/// </summary>
/// <param name="raise">Adds the player's bonuses to an amount that a tile pays.</param>
public sealed class Walk(Board board, Luck luck, Func<BoardwalkTileData, long, long> raise)
{
    private const int MOST_ROLLS = 3;
    private const int FARTHEST_CARD = 12;
    private const int CHIPS_FROM_CHANCE = 60, PACK_FROM_TREASURE = 40, MONEY_FROM_TREASURE = 20;
    private const long MONEY_IN_TREASURE = 20;

    private static readonly long[] m_ChanceChips = [1_000, 1_500, 2_000, 3_000, 5_000];
    private static readonly long[] m_TreasureChips = [2_000, 3_000, 4_000, 6_000, 10_000];

    private readonly List<BoardwalkThrowDiceActionData> m_Actions = [];

    /// <summary>
    /// The chips for stopping on the start with deluxe dice, before the tile's factor; 0 for a free roll. Deluxe dice bring only chips,
    /// free rolls bring other prizes as well.
    /// </summary>
    public long Jackpot { get; init; }

    private BoardwalkTileData Here => board.Tiles[board.Position];

    /// <summary>
    /// Rolls the dice, and rolls again for each extra roll that the player earns. A player's very first roll earns no extra roll, and ends
    /// on a street.
    /// </summary>
    public List<BoardwalkThrowDiceData> Go(bool isFirst)
    {
        var rolls = new List<BoardwalkThrowDiceData>();
        var (isEarned, isDouble) = (true, false);
        while (isEarned)
        {
            var isLast = isFirst || rolls.Count == MOST_ROLLS - 1;
            var dice = luck.Throw(dice => !isLast || dice[0] != dice[1] && TypeAfter(dice.Sum()) is var type
                && (isFirst ? type == BoardwalkTileType.Street : type != BoardwalkTileType.RollAgain));
            m_Actions.Clear();
            Step(dice.Sum());
            Land(dice.Sum());
            var wasDouble = isDouble;
            isDouble = !isLast && dice[0] == dice[1];
            isEarned = isDouble || !isLast && Here.Type == BoardwalkTileType.RollAgain;
            rolls.Add(new()
            { RollResult = dice, TileIndex = board.Position, Actions = [.. m_Actions], CanCountDoubleRoll = isDouble, UsedDoubleRoll = wasDouble });
        }
        return rolls;
    }

    private BoardwalkTileType TypeAfter(int steps) => board.Tiles[(board.Position + steps) % board.Tiles.Count].Type;

    private void Step(int steps)
    {
        var end = board.Position + steps;
        board.Position = end % board.Tiles.Count;
        if (end > board.Tiles.Count) Pass();
    }

    private void Pass()
    {
        var start = board.Tiles[0];
        Record(ThrowDiceAction.ReceiveChips, raise(start, start.Current!.Reward), BoardwalkThrowDiceActionData.PASSED_GO);
        if (Jackpot == 0) Record(ThrowDiceAction.ReceiveItem, ItemIds.CLASSIC_CARD_PACK);
    }

    private void Land(int eyes)
    {
        var paid = Here.Current!.Reward;
        switch (Here.Type)
        {
            case BoardwalkTileType.Go when Jackpot > 0:
                Record(ThrowDiceAction.ReceiveChips, Jackpot);
                break;
            case BoardwalkTileType.Go:
                Record(ThrowDiceAction.ReceiveChips, raise(Here, 2 * paid));
                Record(ThrowDiceAction.ReceiveItem, ItemIds.CLASSIC_CARD_PACK);
                break;
            case BoardwalkTileType.PowerPlant or BoardwalkTileType.PumpHouse:
                Record(ThrowDiceAction.ReceiveChips, raise(Here, paid * eyes));
                break;
            case BoardwalkTileType.Chance or BoardwalkTileType.TreasureChest:
                Apply(luck.Cards.TryDequeue(out var card) ? card : Here.Type == BoardwalkTileType.Chance ? DrawChance() : DrawTreasure(), eyes);
                break;
            case BoardwalkTileType.RollAgain:
                break;
            default:
                Record(ThrowDiceAction.ReceiveChips, raise(Here, paid));
                break;
        }
    }

    private void Apply(BoardwalkThrowDiceActionData card, int eyes)
    {
        m_Actions.Add(card);
        if (card.Action != ThrowDiceAction.Move) return;
        Step((int)card.Value);
        Land(eyes);
    }

    private BoardwalkThrowDiceActionData DrawChance()
    {
        if (luck.Hits(CHIPS_FROM_CHANCE)) return Chips(m_ChanceChips);
        // A card never leads to a tile that brings another card or roll, so that each move comes to an end.
        int[] ways = [.. Enumerable.Range(1, FARTHEST_CARD).Where(steps =>
            TypeAfter(steps) is not (BoardwalkTileType.Chance or BoardwalkTileType.TreasureChest or BoardwalkTileType.RollAgain))];
        return new(ThrowDiceAction.Move, luck.Draw(ways));
    }

    private BoardwalkThrowDiceActionData DrawTreasure()
    {
        if (Jackpot > 0) return Chips(m_TreasureChips);
        if (luck.Hits(PACK_FROM_TREASURE)) return new(ThrowDiceAction.ReceiveItem, ItemIds.CLASSIC_CARD_PACK);
        return luck.Hits(100 * MONEY_FROM_TREASURE / (100 - PACK_FROM_TREASURE))
            ? new(ThrowDiceAction.ReceiveHalvestraMoney, MONEY_IN_TREASURE, Here.LanguageKey)
            : Chips(m_TreasureChips);
    }

    private BoardwalkThrowDiceActionData Chips(long[] amounts) =>
        new(ThrowDiceAction.ReceiveChips, raise(Here, BoardPlan.PaidOn(board.Number, luck.Draw(amounts))));

    private void Record(ThrowDiceAction action, long value, string description = "") => m_Actions.Add(new(action, value, description));
}
