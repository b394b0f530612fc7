using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Server.Boardwalk;

/// <summary>A player's board as it lies before him. Whoever changes it has it stored.</summary>
public sealed class Board(int number)
{
    private const long PAUSE = 15 * 60, FIRST_PAUSE = 60;
    private const int QUICK_THROWS = 3;

    /// <summary>From 1 on; each is laid when the one before it is finished.</summary>
    public int Number => number;

    public IReadOnlyList<BoardwalkTileData> Tiles { get; } = BoardPlan.Lay(number);
    public int Position { get; set; }

    /// <summary>Server seconds of the last free throw, 0 for none.</summary>
    public long ThrownAt { get; set; }

    /// <summary>Of all free throws.</summary>
    public int Throws { get; set; }

    /// <summary>The place in the row that ends with a chest.</summary>
    public int Place { get; set; }

    /// <summary>The names and the start that the player has chosen.</summary>
    public int Edition { get; set; } = 1;

    /// <summary>The piece that walks for the player; 0 until he chooses one.</summary>
    public int Token { get; set; }

    /// <summary>Newcomers don't wait long.</summary>
    public long Pause => Throws <= QUICK_THROWS ? FIRST_PAUSE : PAUSE;

    public IEnumerable<BoardwalkTileData> Streets => Tiles.Where(static tile => tile.Type == BoardwalkTileType.Street);
    public int Upgrades => Streets.Sum(static street => street.Level);
    public bool IsFinished => Streets.All(static street => street.IsMaxLevel);
    public bool IsLast => Number == BoardPlan.BOARDS;

    /// <summary>The next board, with everything of the player's but his streets.</summary>
    public Board Next() => new(Number + 1) { ThrownAt = ThrownAt, Throws = Throws, Place = Place, Edition = Edition, Token = Token };
}
