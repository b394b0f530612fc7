namespace Quillfern.GameBase.Core.Player;

/// <summary>
/// What the player's server does, and others may not do. Each branch for another server asks the member that it is about. Differences in a
/// single message are read from that message.
/// </summary>
public sealed record ServerHabits
{
    /// <summary>
    /// Whether the new balance, experience and items follow each change by themselves. Otherwise, the game asks for them, so they arrive later
    /// than what the player has won.
    /// </summary>
    public bool ReportsPurse { get; init; } = true;

    /// <summary>Whether one request brings the player up to date.</summary>
    public bool HasCatchUp { get; init; } = true;

    /// <summary>Whether a table says why it has removed an idle player from a lesson.</summary>
    public bool ExplainsLostLessons { get; init; } = true;

    /// <summary>Whether tables have the same clock as the HTTP server.</summary>
    public bool HasOneClock { get; init; } = true;

    /// <summary>Whether a table announces the running turn once more when it has described itself to a player.</summary>
    public bool RepeatsTurns { get; init; } = true;

    /// <summary>Servers that don't number their balances do none of this.</summary>
    public static ServerHabits Of(bool numbersBalances) => new()
    {
        ReportsPurse = numbersBalances,
        HasCatchUp = numbersBalances,
        ExplainsLostLessons = numbersBalances,
        HasOneClock = numbersBalances,
        RepeatsTurns = numbersBalances,
    };
}
