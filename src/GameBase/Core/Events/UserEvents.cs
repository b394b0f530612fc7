using Quillfern.Engine;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Items;

namespace Quillfern.GameBase.Core.Events;

/// <summary>Events about the signed-in player, and about names, pictures, rings and levels of all players.</summary>
public static class UserEvents
{
    public static readonly Event<ExperienceData> OnExperienceChanged = new();

    /// <summary>Raised with the id of the table where the experience was earned.</summary>
    public static readonly Event<ExperienceData, string> OnExperienceChangedInPoker = new();

    /// <summary>Raised with the new level and the previous one.</summary>
    public static readonly Event<int, int> OnLevelChanged = new();

    /// <summary>Raised with the id and the new level of another player at one of the tables.</summary>
    public static readonly Event<long, int> OnOthersLevelChanged = new();

    /// <summary>Raised with the new balance.</summary>
    public static readonly Event<long> OnChipsChanged = new();
    public static readonly Event<long> OnHalvestraMoneyChanged = new();

    /// <summary>Raised with a player's id and new name, for the signed-in player and for others.</summary>
    public static readonly Event<long, string> OnNameChanged = new();

    /// <summary>
    /// Raised during each log-in, when the game has found out whether the player is taking a break, and when the server refuses a request
    /// because of a break. True if they are taking one.
    /// </summary>
    public static readonly Event<bool> OnBreakKnown = new();

    /// <summary>Raised with a player's id and new picture, for the signed-in player and for others.</summary>
    public static readonly Event<long, string> OnAvatarChanged = new();

    /// <summary>Raised when the server has sent the ring that a player wears now. It may be the same ring as before.</summary>
    public static readonly Event<AppearanceUpdateData> OnRingIdChanged = new();
}
