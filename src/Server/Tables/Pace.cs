namespace Quillfern.Server.Tables;

/// <summary>How fast tables play, how many bots they have, and what they leave to chance. Tests change these settings.</summary>
public sealed class Pace
{
    /// <summary>Whether tables leave clients time to show what happens.</summary>
    public bool HasPauses { get; set; } = true;

    /// <summary>Whether no new hands begin. Running ones are still played to their end.</summary>
    public bool HasBreak { get; set; }

    /// <summary>The number of bots at each table, null to let the table decide.</summary>
    public int? BotsPerTable { get; set; }

    /// <summary>How long bots wait before a move, null for natural delays.</summary>
    public TimeSpan? BotDelay { get; set; }

    /// <summary>Whether the next villager to whom all others fold shows their cards. If not, chance decides.</summary>
    public bool NextVillagerShows { get; set; }

    /// <summary>The seed of everything that tables leave to chance, including the shuffle. Null for real chance.</summary>
    public int? Seed { get; set; }

    /// <summary>For each player, the seat that the player gets if it's free. If it isn't, they get the next free seat.</summary>
    public Dictionary<int, int> WantedSeats { get; } = [];

    /// <summary>The next prizes that the wheels of tables stop at, as multiples of the buy-in. Empty if chance decides.</summary>
    public Queue<long> WantedPrizes { get; } = [];
}
