using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Rolls the free dice. When the answer arrives, everything has been decided and paid; the game only shows it.</summary>
public sealed class ThrowDice : HttpRequest<BoardwalkThrowDiceResultData>
{
    public override string Path => "boardwalk/throw-dice";
}

public sealed class BoardwalkThrowDiceResultData : HttpResult
{
    /// <summary>False if it was too early to roll.</summary>
    public bool Success;

    /// <summary>
    /// When the next roll is allowed, in server seconds. During a rolling party, it is allowed earlier. Also set if the request was
    /// refused.
    /// </summary>
    public long RollCooldown;
    public long LastDiceRollTimestamp;
    public int RollNumber = -1;

    /// <summary>The rolls in order. There are several if a roll was a double, or ended on a tile that gives another roll.</summary>
    public IReadOnlyList<BoardwalkThrowDiceData> Rolls = [];

    public override string Name => "BoardwalkThrowDice";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        RollCooldown = keys.Long("rollCooldown", RollCooldown);
        LastDiceRollTimestamp = keys.Long("lastDiceRollTimestamp", LastDiceRollTimestamp);
        RollNumber = keys.Int("numRolls", RollNumber);
        Rolls = keys.List("rolls", Rolls);
    }
}

public sealed class BoardwalkThrowDiceData : HttpRecord
{
    public IReadOnlyList<int> RollResult = [];

    /// <summary>The tile on which the player ends up, after the dice and all cards that move them.</summary>
    public int TileIndex = -1;

    /// <summary>What the roll causes, in order.</summary>
    public IReadOnlyList<BoardwalkThrowDiceActionData> Actions = [];

    /// <summary>Whether the roll is a double that earns another roll.</summary>
    public bool CanCountDoubleRoll;

    /// <summary>Whether this roll was earned by a double.</summary>
    public bool UsedDoubleRoll;

    public int RollAmount => RollResult.Sum();
    public bool IsDoubleRoll => RollResult.All(eyes => eyes == RollResult[0]);

    protected override void Fields(JsonKeys keys)
    {
        RollResult = keys.Ints("rollResult", RollResult);
        TileIndex = keys.Int("tileIndex", TileIndex);
        CanCountDoubleRoll = keys.Bool("canCountDoubleRoll", CanCountDoubleRoll);
        UsedDoubleRoll = keys.Bool("usedDoubleRoll", UsedDoubleRoll);
        Actions = keys.List("actions", Actions);
    }
}
