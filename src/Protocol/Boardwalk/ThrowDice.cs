using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Throws the free dice. Everything is decided and paid when the answer comes; the board only plays it.</summary>
public sealed class ThrowDice : HttpRequest<BoardwalkThrowDiceResultData>
{
    public override string Path => "boardwalk/throw-dice";
}

public sealed class BoardwalkThrowDiceResultData : HttpResult
{
    /// <summary>False when it wasn't time yet.</summary>
    public bool Success;

    /// <summary>Server seconds from which the next one is allowed, also when this one was refused.</summary>
    public long RollCooldown;
    public long LastDiceRollTimestamp;
    public int RollNumber = -1;

    /// <summary>More than one when the first was a double, or ended where one throws again.</summary>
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

    /// <summary>Where the throw ends, after the dice and all cards.</summary>
    public int TileIndex = -1;

    /// <summary>In the order in which they happen.</summary>
    public IReadOnlyList<BoardwalkThrowDiceActionData> Actions = [];

    /// <summary>A double that earns another roll.</summary>
    public bool CanCountDoubleRoll;

    /// <summary>The roll that a double has earned.</summary>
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
