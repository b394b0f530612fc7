using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Core.Player;

/// <summary>An action for the player whose profile is open. It appears as a round button below their name.</summary>
public sealed record ProfileTool(string Icon, Text Word, Action Press)
{
    /// <summary>
    /// Whether this action gets the large button below the round ones. If several actions ask for it, only the first of them appears.
    /// </summary>
    public bool IsMain { get; init; }

    /// <summary>Whether the button disappears after a press.</summary>
    public bool IsDoneOnce { get; init; }

    /// <summary>"blue" for everyday actions, "orange" for the most common one, and "naked" for those that are rarely needed.</summary>
    public string Colour { get; init; } = "naked";
}
