using Quillfern.Game.Core.Player;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Core.Events;

/// <summary>Changes of the signed-in player, and of how others look.</summary>
public static class UserEvents
{
    public static Action<ExperienceData>? OnExperienceChanged;

    /// <summary>With the id of the table where it was earned.</summary>
    public static Action<ExperienceData, string>? OnExperienceChangedInPoker;

    /// <summary>The new level, then the one before.</summary>
    public static Action<int, int>? OnLevelChanged;

    /// <summary>The new balance.</summary>
    public static Action<long>? OnChipsChanged;
    public static Action<long>? OnHalvestraMoneyChanged;

    /// <summary>The player has another name.</summary>
    public static Action<string>? OnNameChanged;

    /// <summary>After each log-in: whether he takes a break from the game.</summary>
    public static Action<bool>? OnBreakKnown;

    /// <summary>Somebody, he himself or another, wears the face of this picture.</summary>
    public static Action<long, string>? OnAvatarChanged;

    /// <summary>Somebody has put on another ring.</summary>
    public static Action<AppearanceUpdateData>? OnRingIdChanged;
}
