using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using static Quillfern.Protocol.Boardwalk.BoardwalkStreetColor;
using static Quillfern.Protocol.Boardwalk.BoardwalkTileType;

namespace Quillfern.Server.Boardwalk;

/// <summary>The ring of tiles that all boards share, and what each board pays and costs.</summary>
public static class BoardPlan
{
    public const int BOARDS = 10;

    /// <summary>The highest level of a street: four houses, then the inn.</summary>
    public const int TOP_LEVEL = 5;

    private const long START = 2_500, STATION = 3_000, MILL = 300;

    private static readonly int[] m_CardsRequired = [1, 2, 3, 5, 7, 0];

    private static readonly (BoardwalkTileType Type, BoardwalkStreetColor Color, string Key)[] m_Ring =
    [
        (Go, None, "BW_GO"), (Street, Brown, "BW_BROWN_1"), (TreasureChest, None, "BW_TREASURE_CHEST"), (Street, Brown, "BW_BROWN_2"),
        (TrainStation, None, "BW_STATION_1"), (Street, LightBlue, "BW_LIGHT_BLUE_1"), (Chance, None, "BW_CHANCE"), (Street, LightBlue, "BW_LIGHT_BLUE_2"),
        (PowerPlant, None, "BW_POWER_PLANT"), (RollAgain, None, "BW_ROLL_AGAIN"), (Street, Pink, "BW_PINK_1"), (Street, Pink, "BW_PINK_2"),
        (Street, Pink, "BW_PINK_3"), (TrainStation, None, "BW_STATION_2"), (Street, Orange, "BW_ORANGE_1"), (TreasureChest, None, "BW_TREASURE_CHEST"),
        (Street, Orange, "BW_ORANGE_2"), (Street, Orange, "BW_ORANGE_3"), (RollAgain, None, "BW_ROLL_AGAIN"), (Street, Red, "BW_RED_1"),
        (Chance, None, "BW_CHANCE"), (Street, Red, "BW_RED_2"), (Street, Red, "BW_RED_3"), (TrainStation, None, "BW_STATION_3"),
        (Street, Yellow, "BW_YELLOW_1"), (Street, Yellow, "BW_YELLOW_2"), (Street, Yellow, "BW_YELLOW_3"), (PumpHouse, None, "BW_PUMP_HOUSE"),
        (Street, Green, "BW_GREEN_1"), (TreasureChest, None, "BW_TREASURE_CHEST"), (Street, Green, "BW_GREEN_2"), (TrainStation, None, "BW_STATION_4"),
        (Chance, None, "BW_CHANCE"), (Street, DarkBlue, "BW_DARK_BLUE_1"), (RollAgain, None, "BW_ROLL_AGAIN"), (Street, DarkBlue, "BW_DARK_BLUE_2"),
    ];

    /// <summary>
    /// By the colour of a street: the chips that landing on the street pays at each level, and the board money that the next level costs.
    /// </summary>
    private static readonly Dictionary<BoardwalkStreetColor, (long[] Pays, long[] Costs)> m_Streets = new()
    {
        [Brown] = ([500, 1_000, 2_000, 3_500, 6_000, 10_000], [2, 4, 6, 10, 14, 0]),
        [LightBlue] = ([750, 1_500, 3_000, 5_250, 9_000, 15_000], [2, 4, 6, 10, 14, 0]),
        [Pink] = ([1_000, 2_000, 4_000, 7_000, 12_000, 20_000], [3, 6, 9, 15, 21, 0]),
        [Orange] = ([1_250, 2_500, 5_000, 8_750, 15_000, 25_000], [4, 8, 12, 20, 28, 0]),
        [Red] = ([1_500, 3_000, 6_000, 10_500, 18_000, 30_000], [5, 10, 15, 25, 35, 0]),
        [Yellow] = ([2_000, 4_000, 8_000, 14_000, 24_000, 40_000], [6, 12, 18, 30, 42, 0]),
        [Green] = ([2_500, 5_000, 10_000, 17_500, 30_000, 50_000], [7, 14, 21, 35, 49, 0]),
        [DarkBlue] = ([3_500, 7_000, 14_000, 24_500, 42_000, 70_000], [8, 16, 24, 40, 56, 0]),
    };

    public static int Size => m_Ring.Length;

    /// <summary>Returns the tiles of a new board, without any buildings.</summary>
    public static IReadOnlyList<BoardwalkTileData> Lay(int board)
    {
        var card = ItemIds.CARDS;
        return
        [
            .. m_Ring.Select((tile, i) => new BoardwalkTileData
            {
                Index = i,
                ID = i + 1,
                ItemID = tile.Type == Street ? card++ : -1,
                Type = tile.Type,
                Color = tile.Color,
                LanguageKey = tile.Key,
                Levels = LevelsOf(tile.Type, tile.Color, board),
            }),
        ];
    }

    /// <summary>Converts what the first board pays to the amount on another board: a quarter more for each board before it.</summary>
    public static long PaidOn(int board, long amount) => amount * (board + 3) / 4;

    private static IReadOnlyList<BoardwalkTileLevelData> LevelsOf(BoardwalkTileType type, BoardwalkStreetColor color, int board)
    {
        if (type == Street)
        {
            var (pays, costs) = m_Streets[color];
            return [.. pays.Select((paid, level) => Level(level, PaidOn(board, paid), m_CardsRequired[level], CostOn(board, costs[level])))];
        }
        return [Level(0, PaidOn(board, type switch { Go => START, TrainStation => STATION, PowerPlant or PumpHouse => MILL, _ => 0 }), 0, 0)];
    }

    /// <summary>Converts a price on the first board to the price on another board: a tenth more for each board before it, rounded up.</summary>
    private static long CostOn(int board, long price) => (price * (board + 9) + 9) / 10;

    private static BoardwalkTileLevelData Level(int level, long paid, int cards, long price) => new()
    {
        Level = level,
        Reward = paid,
        RewardCurrency = Prize.CHIPS,
        CardsRequired = cards,
        UpgradePrice = price,
        UpgradePriceCurrency = Prize.BOARD_MONEY,
    };
}
