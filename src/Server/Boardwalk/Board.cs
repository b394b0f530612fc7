using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>The state of a player's board. Changes are lost unless the board is saved in the <see cref="BoardStore"/>.</summary>
public sealed class Board(int number)
{
    private const long PAUSE = 15 * 60, FIRST_PAUSE = 60;
    private const int QUICK_THROWS = 3;

    /// <summary>The board's number, counted from 1. Players who have finished a board move on to the next one.</summary>
    public int Number => number;

    public IReadOnlyList<BoardwalkTileData> Tiles { get; } = BoardPlan.Lay(number);
    public int Position { get; set; }

    /// <summary>Server seconds of the last free roll; 0 if there was none.</summary>
    public long ThrownAt { get; set; }

    /// <summary>The number of free rolls on all boards so far.</summary>
    public int Throws { get; set; }

    /// <summary>
    /// The number of the latest free roll in its series, counted from 1; 0 before the first roll. A series has
    /// <see cref="BoardGame.CHEST_PLACE"/> free rolls, and the last of them brings a chest.
    /// </summary>
    public int Place { get; set; }

    /// <summary>The number of the board's theme, such as the harbour, which the player has chosen from <see cref="Editions"/>.</summary>
    public int Edition { get; set; } = 1;

    /// <summary>The item number of the player's piece; 0 until they choose one.</summary>
    public int Token { get; set; }

    /// <summary>Seconds between two free rolls. New players wait less.</summary>
    public long Pause => Throws <= QUICK_THROWS ? FIRST_PAUSE : PAUSE;

    public IEnumerable<BoardwalkTileData> Streets => Tiles.Where(static tile => tile.Type == BoardwalkTileType.Street);
    public int Upgrades => Streets.Sum(static street => street.Level);
    public bool IsFinished => Streets.All(static street => street.IsMaxLevel);
    public bool IsLast => Number == BoardPlan.BOARDS;

    /// <summary>
    /// Returns the player's next board, with nothing built and the piece on the start. The player keeps their theme, their piece and the
    /// count of their rolls.
    /// </summary>
    public Board Next() => new(Number + 1) { ThrownAt = ThrownAt, Throws = Throws, Place = Place, Edition = Edition, Token = Token };
}
