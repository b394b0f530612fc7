using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Editions;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Boardwalk;

/// <summary>The player's board, as the server last described it.</summary>
public sealed class BoardwalkData
{
    /// <summary>The board needs more tiles than two dice can roll. Otherwise one roll could take the piece all the way round.</summary>
    private const int LEAST_TILES = 13;

    /// <summary>The longest series of free rolls that can be drawn. If a server names more, the board has none.</summary>
    private const int MOST_ROLLS = 100;

    private readonly IReadOnlyList<BoardMarks> m_Marks;

    private BoardwalkData(PlayerBoard own, IReadOnlyList<BoardwalkTileData> tiles, BoardData data)
    {
        (m_Marks, TokenID, Tiles, Editions) = (data.Marks, data.Piece, tiles, BoardEdition.In(data.Places));
        foreach (var piece in data.PaidRollPieces) PaidRollPlaces.TryAdd(piece.ConfigId, piece.Position < tiles.Count ? piece.Position : -1);
        PaidRollShop = [.. data.PaidRollShop.OrderBy(static pack => pack.OrderIndex)];
        Edition = Editions.FirstOrDefault(edition =>
            edition.Place.LocalizationID == own.LocalisationId && edition.Language.LanguageID == own.LanguageId) ?? Editions[0];
        if (PaidRollIntroduction.IsOffered) PaidRollIntroductionMission = data.DeluxeGift;
        (BoardwalkLevel, CurrentIndex, NextDiceRoll, DiceRollUsed, BoardwalkRollNumber, BoardwalkFirstRoll) =
            (own.BoardwalkLevel, own.PositionIndex, own.NextDiceRoll, own.DiceRollUsed, own.NumRolls, own.FirstRoll);
        (BoardwalkJackpotRollNumber, BoardwalkJackpotRollItemID) =
            data.JackpotRollNumber <= MOST_ROLLS ? (data.JackpotRollNumber, data.JackpotRollItemId) : (-1, -1);
        foreach (var built in own.Tiles) GetTileByID(built.TileId)?.SetLevel(built.Level);
    }

    /// <summary>The number of the player's current board, from 1.</summary>
    public int BoardwalkLevel { get; private set; }

    /// <summary>
    /// The index of the tile where the player's piece stands. While a roll is being shown, the piece may still be on its way there.
    /// </summary>
    public int CurrentIndex { get; private set; }

    /// <summary>The item number of the player's piece.</summary>
    public int TokenID { get; internal set; }

    /// <summary>
    /// When the next free roll is possible without a rolling party, and when the last one was made, both in server seconds.
    /// </summary>
    public long NextDiceRoll { get; private set; }
    public long DiceRollUsed { get; private set; }
    public IReadOnlyList<BoardwalkTileData> Tiles { get; private set; }

    /// <summary>
    /// A series of free rolls ends with a chest. These are the number of rolls that the player has made in the series, the length of the
    /// series, and the chest's item number. The last two are -1 if there is no such chest.
    /// </summary>
    public int BoardwalkRollNumber { get; private set; }
    public int BoardwalkJackpotRollNumber { get; }
    public int BoardwalkJackpotRollItemID { get; }
    public bool BoardwalkFirstRoll { get; private set; }

    /// <summary>Whether a series of free rolls ends with a chest, and it is known how many of them the player has made.</summary>
    public bool HasRollRow => BoardwalkJackpotRollNumber > 0 && BoardwalkRollNumber >= 0;

    /// <summary>All combinations of place and language in which the board can be shown, and the current one.</summary>
    public IReadOnlyList<BoardEdition> Editions { get; }
    public BoardEdition Edition { get; internal set; }

    /// <summary>
    /// Each kind of deluxe dice moves a piece of its own. This maps the number of the kind to the index of the tile where that piece stands;
    /// -1 before the first roll.
    /// </summary>
    public SortedDictionary<int, int> PaidRollPlaces { get; } = [];

    /// <summary>Whether the player has ever rolled deluxe dice.</summary>
    public bool HasPaidRolls => PaidRollPlaces.Values.Any(static place => place >= 0);

    /// <summary>The packs of deluxe dice that the merchant offers, in the order in which he shows them.</summary>
    public IReadOnlyList<BoardwalkPaidRollShopItemData> PaidRollShop { get; }

    /// <summary>The mission that gives the player their first deluxe dice at a certain level. Null if there are no deluxe dice.</summary>
    public Mission? PaidRollIntroductionMission { get; }

    /// <summary>
    /// The rewards of the current board, sorted by the upgrades that they need. The last one is for finishing the board, whatever number it has.
    /// </summary>
    public IReadOnlyList<BoardMark> Marks => MarksOf(BoardwalkLevel);

    /// <inheritdoc cref="Marks"/>
    public IReadOnlyList<BoardMark> MarksOf(int board) => m_Marks.ElementAtOrDefault(board - 1)?.All is { Count: > 0 } marks
        ? [.. marks.SkipLast(1), marks[^1] with { Upgrades = TotalUpgrades }] : [];

    /// <summary>The number of boards that can be played one after the other.</summary>
    public int BoardCount => Math.Max(BoardwalkLevel, m_Marks.Count);

    /// <summary>Whether every street is finished and another board follows.</summary>
    public bool CanPrestige => IsFinished && BoardwalkLevel < BoardCount;
    public bool IsFinished => TotalUpgrades > 0 && UpgradeProgress == TotalUpgrades;

    public IEnumerable<BoardwalkTileData> Streets => Tiles.Where(static tile => tile.Type == BoardwalkTileType.Street);
    public int UpgradeProgress => Streets.Sum(static street => street.Level);
    public int TotalUpgrades => Streets.Sum(static street => Math.Max(0, street.Levels.Count - 1));

    /// <summary>Returns the player's board. Null if the game data contains no board that can be played.</summary>
    public static BoardwalkData? In(BoardData data)
    {
        var tiles = Ring(data.Tiles);
        if (data.Own is not { } own || tiles.Length < LEAST_TILES) return null;
        own.PositionIndex = Math.Clamp(own.PositionIndex, 0, tiles.Length - 1);
        return new(own, tiles, data);
    }

    /// <summary>Returns the tiles in the order of the ring. Servers may send them in another one, or count from another number.</summary>
    private static BoardwalkTileData[] Ring(IEnumerable<BoardwalkTileData> tiles)
    {
        BoardwalkTileData[] ring = [.. tiles.OrderBy(static tile => tile.Index)];
        foreach (var (index, tile) in ring.Index()) tile.Index = index;
        return ring;
    }

    public BoardwalkTileData? GetTileByID(int id) => Tiles.FirstOrDefault(tile => tile.ID == id);

    internal void UpdateDataAfterRoll(BoardwalkThrowDiceResultData thrown)
    {
        // Some servers refuse a roll without saying when the next one is possible.
        if (thrown.Success || thrown.RollCooldown > 0) (NextDiceRoll, DiceRollUsed) = (thrown.RollCooldown, thrown.LastDiceRollTimestamp);
        if (!thrown.Success) return;
        BoardwalkRollNumber = thrown.RollNumber;
        BoardwalkFirstRoll = false;
        if (thrown.Rolls is [.., { TileIndex: >= 0 } last] && last.TileIndex < Tiles.Count) CurrentIndex = last.TileIndex;
    }

    internal void ApplyPrestigeData(BoardUpgraded rise)
    {
        if (rise.Board is not { Tiles.Count: >= LEAST_TILES } board) return;
        if (board.Level > 0) BoardwalkLevel = board.Level;
        (Tiles, CurrentIndex) = (Ring(board.Tiles), Math.Min(rise.TileIndex < 0 ? CurrentIndex : rise.TileIndex, board.Tiles.Count - 1));
    }
}
