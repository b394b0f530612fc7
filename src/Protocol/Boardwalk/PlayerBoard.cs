using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Where a player stands on his board. A member of <c>user</c> in the game data.</summary>
public sealed class PlayerBoard : HttpRecord
{
    public const string KEY = "boardwalk";

    /// <summary>Counts the boards that the player has finished, from 1.</summary>
    public int BoardwalkLevel = 1;
    public int PositionIndex;

    /// <summary>Server seconds from which the player may throw.</summary>
    public long NextDiceRoll;

    /// <summary>Server seconds of the player's last free throw.</summary>
    public long DiceRollUsed;

    /// <summary>The player's place in the row that ends with a chest.</summary>
    public int NumRolls;

    /// <summary>The player has never thrown.</summary>
    public bool FirstRoll;
    public int LocalisationId = 1;
    public int LanguageId = 1;

    /// <summary>The tiles that the player has built on.</summary>
    public IReadOnlyList<BuiltTile> Tiles = [];

    protected override void Fields(JsonKeys keys)
    {
        BoardwalkLevel = keys.Int("boardwalkLevel", BoardwalkLevel);
        PositionIndex = keys.Int("positionIndex", PositionIndex);
        NextDiceRoll = keys.Long("nextDiceRoll", NextDiceRoll);
        DiceRollUsed = keys.Long("diceRollUsed", DiceRollUsed);
        NumRolls = keys.Int("numRolls", NumRolls);
        FirstRoll = keys.Bool("firstRoll", FirstRoll);
        LocalisationId = keys.Int("localisationId", LocalisationId);
        LanguageId = keys.Int("languageId", LanguageId);
        Tiles = keys.List("tiles", Tiles);
    }
}

public sealed class BuiltTile : HttpRecord
{
    public int TileId;
    public int Level;

    protected override void Fields(JsonKeys keys)
    {
        TileId = keys.Int("tileId", TileId);
        Level = keys.Int("level", Level);
    }
}
