namespace Quillfern.Server.Tables;

/// <summary>How fast tables play, who fills them, and where chance comes from. Only tests change it.</summary>
public sealed class Pace
{
    /// <summary>False when the clients show nothing.</summary>
    public bool HasPauses { get; set; } = true;

    /// <summary>How many times shorter pauses are than for people; for clients whose clock runs faster, too.</summary>
    public double Speed { get; set; } = 1;

    /// <summary>Running hands are played to their end, and no new one begins.</summary>
    public bool HasBreak { get; set; }

    /// <summary>Null to let the table decide.</summary>
    public int? BotsPerTable { get; set; }

    /// <summary>Null for bots that take their time.</summary>
    public TimeSpan? BotDelay { get; set; }

    /// <summary>With a seed, a table draws everything from it, the shuffle too.</summary>
    public int? Seed { get; set; }

    /// <summary>The seat that a player gets next, if it is free; by player.</summary>
    public Dictionary<int, int> WantedSeats { get; } = [];

    /// <summary>What the wheels of the next tables draw, in place of chance.</summary>
    public Queue<long> WantedPrizes { get; } = [];
}
