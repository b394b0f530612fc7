using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>The state of a player's board.</summary>
public sealed class PlayerBoard : HttpRecord
{
    /// <summary>The number of the board on which the player is now, from 1 on.</summary>
    public int BoardwalkLevel = 1;
    public int PositionIndex;

    /// <summary>When the player can roll the free dice again, in server seconds. During a rolling party, they can do so earlier.</summary>
    public long NextDiceRoll;

    /// <summary>When the player last rolled the free dice, in server seconds.</summary>
    public long DiceRollUsed;

    /// <summary>
    /// How many rolls the player has made towards the chest that every seventh roll brings. 7 after the roll that has brought it; the next
    /// roll begins with 1 again. -1 if unknown.
    /// </summary>
    public int NumRolls = -1;

    /// <summary>Whether the player's first roll is still to come.</summary>
    public bool FirstRoll;
    public int LocalisationId = -1;
    public int LanguageId = -1;

    /// <summary>The tiles on which the player has built.</summary>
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
