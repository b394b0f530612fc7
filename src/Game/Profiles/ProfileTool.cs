using Quillfern.Engine.Ui;

namespace Quillfern.Game.Profiles;

/// <summary>Something to do with a player whose profile is open: a round button under his name.</summary>
public sealed record ProfileTool(string Icon, Text Word, Action Press)
{
    /// <summary>The large button below the others. Of several the first one is shown.</summary>
    public bool IsMain { get; init; }

    /// <summary>The tool goes when it has been pressed.</summary>
    public bool IsDoneOnce { get; init; }

    /// <summary>"blue" for everyday tools, "orange" for what is done most of all, "naked" for those that are seldom needed.</summary>
    public string Colour { get; init; } = "naked";
}
