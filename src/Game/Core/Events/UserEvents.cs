using Quillfern.Engine;
using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Core.Events;

/// <summary>Changes of the signed-in player, and of how others look.</summary>
public static class UserEvents
{
    public static readonly Event<ExperienceData> OnExperienceChanged = new();

    /// <summary>With the id of the table where it was earned.</summary>
    public static readonly Event<ExperienceData, string> OnExperienceChangedInPoker = new();

    /// <summary>The new level, then the one before.</summary>
    public static readonly Event<int, int> OnLevelChanged = new();

    /// <summary>The new balance.</summary>
    public static readonly Event<long> OnChipsChanged = new();
    public static readonly Event<long> OnHalvestraMoneyChanged = new();

    /// <summary>Somebody, he himself or another, is called so from now on.</summary>
    public static readonly Event<long, string> OnNameChanged = new();

    /// <summary>After each log-in: whether the player takes a break from the game.</summary>
    public static readonly Event<bool> OnBreakKnown = new();

    /// <summary>Somebody, he himself or another, wears the face of this picture.</summary>
    public static readonly Event<long, string> OnAvatarChanged = new();

    /// <summary>Somebody has put on another ring.</summary>
    public static readonly Event<AppearanceUpdateData> OnRingIdChanged = new();
}
