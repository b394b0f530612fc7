using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Missions;

namespace Quillfern.Server.Boardwalk;

/// <summary>Rolls that cost a deluxe die. Tiles pay several times as much, and stopping on the start wins the jackpot.</summary>
/// <param name="factorOf">Returns the factor by which a rolling party raises what a tile pays; 1 if it doesn't.</param>
internal sealed class DeluxeDice(Services services, Func<int, Board> boardOf, Func<int, Luck> luckOf, Func<BoardwalkTileData, int> factorOf)
{
    public const string STORAGE = """
        CREATE TABLE board_deluxe (
            account INTEGER NOT NULL REFERENCES account (id), dice INTEGER NOT NULL, position INTEGER NOT NULL, jackpot INTEGER NOT NULL,
            PRIMARY KEY (account, dice)) STRICT, WITHOUT ROWID
        """;

    /// <summary>Jackpots are multiples of this number, which can be divided by every factor.</summary>
    private const long JACKPOT_STEP = 6_000;

    /// <param name="Factors">The possible multipliers of a tile, from the most to the least likely.</param>
    private sealed record Kind(int Id, int Die, string Type, params int[] Factors);

    private static readonly int[] m_Chances = [50, 30, 15, 5];
    private static readonly Kind[] m_Kinds =
    [
        new(1, ItemIds.JADE_DICE, "jade", 2, 3, 4, 6), new(2, ItemIds.AMBER_DICE, "amber", 3, 5, 8, 15), new(3, ItemIds.RUBY_DICE, "ruby", 5, 10, 15, 30),
        new(4, ItemIds.MOONSTONE_DICE, "moonstone", 4, 6, 12, 20),
    ];

    /// <summary>
    /// Describes the dice with new jackpots, and stores the jackpots. They stay the same until the game asks again, even if the player
    /// builds on the board.
    /// </summary>
    public PaidRollConfigsResult Describe(CommandCall call, GetPaidRollConfigs request) => new()
    {
        ConfigList = [.. m_Kinds.Where(kind => request.Configs.Contains(kind.Id)).Select(kind =>
        {
            var jackpot = NextJackpot(call.Player.Id, kind);
            Save(call.PlayerId, kind, StateOf(call.PlayerId, kind).Position, jackpot);
            return new BoardwalkPaidRollConfigData
            {
                ConfigId = kind.Id,
                DiceType = kind.Type,
                JackpotAmount = jackpot,
                TipLanguageKey = kind.Die == ItemIds.MOONSTONE_DICE ? "DELUXE_LIMITED_TIP" : "",
                TileMultiplierValues = [.. kind.Factors.Select(static factor => new BoardwalkTileMultiplierGraphicData { Multiplier = factor })],
            };
        })],
    };

    /// <summary>
    /// Returns for the game data where the player's pieces stand. Each kind of dice has a piece of its own, which waits on the tile where
    /// its last roll ended.
    /// </summary>
    public IReadOnlyList<BoardwalkPaidRollBoardInfoData> PlacesOf(int player) => [.. m_Kinds.Select(kind => new BoardwalkPaidRollBoardInfoData
    {
        ConfigId = kind.Id,
        Position = StateOf(player, kind).Position is > 0 and var position ? position % BoardPlan.Size : -1,
    })];

    /// <summary>Returns for the game data which packs the merchant offers, and what their dice can win.</summary>
    /// <param name="fireflies">The firefly week in which moonstone dice are sold. Null if none is near.</param>
    public IEnumerable<BoardwalkPaidRollShopItemData> ShopOf(int player, Occasion? fireflies)
    {
        foreach (var (place, package) in DicePacks.All.Index())
        {
            var (dice, season) = (package.Items[0], package.Items[0].ItemId == ItemIds.MOONSTONE_DICE ? fireflies : new(0, 0, 0));
            if (season is null) continue;
            yield return new()
            {
                ItemId = place + 1,
                PackageId = package.PackageId,
                OrderIndex = place,
                WinUpToAmount = dice.Amount * NextJackpot(player, m_Kinds.Single(kind => kind.Die == dice.ItemId)),
                StartTime = season.Start,
                EndTime = season.End,
            };
        }
    }

    public BoardwalkPaidRollResponseData Throw(CommandCall call, ThrowPaidDice request)
    {
        var player = call.Player.Id;
        // The jackpot is 0 until the game has asked for the dice. Before that, the player can't know what they are rolling for.
        if (Array.Find(m_Kinds, kind => kind.Die == request.ItemId) is not { } kind || StateOf(player, kind) is not { Jackpot: > 0 } state
            || !services.Purse.TryTake(player, Prize.Item(kind.Die))) return new();
        var (board, luck) = (boardOf(player), luckOf(player));
        board.Position = state.Position % BoardPlan.Size;
        int[] factors =
        [
            .. board.Tiles.Select(tile => luck.Factors.TryGetValue(tile.Index, out var chosen)
                ? chosen
                : kind.Factors[luck.Draw([0, 1, 2, 3], static factor => m_Chances[factor])]),
        ];
        var rolls = new Walk(board, luck, (tile, chips) => chips * factorOf(tile)) { Jackpot = state.Jackpot / factors[0] }.Go(isFirst: false);
        var won = rolls.Sum(roll => roll.Actions.Where(static action => action.Action == ThrowDiceAction.ReceiveChips)
            .Sum(action => action.Value * factors[action.Description == BoardwalkThrowDiceActionData.PASSED_GO ? 0 : roll.TileIndex]));
        services.Purse.Give(player, Prize.Chips(won));
        Save(player, kind, board.Position > 0 ? board.Position : BoardPlan.Size, state.Jackpot);
        services.Get<MissionsFeature>()?.Count(call, (MissionKeywords.ROLL_DICE, 1), (MissionKeywords.WIN_CHIPS_BOARD, won));
        return new()
        {
            Success = true,
            ConfigId = kind.Id,
            TotalWonAmount = won,
            Rolls = rolls,
            TileMultipliers = [.. factors.Index().Select(static tile => new BoardwalkTileMultiplierData { TileIndex = tile.Index, Multiplier = tile.Item })],
        };
    }

    /// <summary>Returns the jackpot for which the player will roll after the game has asked for the dice again.</summary>
    private long NextJackpot(int player, Kind kind) =>
        (2 * kind.Factors[^1] * boardOf(player).Streets.Max(static street => street.Current!.Reward) + JACKPOT_STEP - 1) / JACKPOT_STEP * JACKPOT_STEP;

    /// <summary>
    /// Position 0 means that the player has never rolled this die. A piece that stopped on the start has the board's size as its position.
    /// </summary>
    private (int Position, long Jackpot) StateOf(int player, Kind kind) => services.Database.Query(
        $"SELECT position, jackpot FROM board_deluxe WHERE account = {player} AND dice = {kind.Id}", static row => (row.GetInt32(0), row.GetInt64(1)))
            .SingleOrDefault();

    private void Save(int player, Kind kind, int position, long jackpot) => services.Database.Execute(
        $"INSERT OR REPLACE INTO board_deluxe (account, dice, position, jackpot) VALUES ({player}, {kind.Id}, {position}, {jackpot})");
}
