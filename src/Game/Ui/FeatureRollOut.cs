using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>Decides which players already have a new feature. The server sets the percentage.</summary>
public static class FeatureRollOut
{
    /// <summary>
    /// Whether the feature is on for this player. The last two digits of their id decide, so a higher percentage only adds players.
    /// </summary>
    public static bool IsFeatureEnabledForUser(int releasePercentage)
    {
        var user = UserManager.Instance.Information;
        return user.Developer || releasePercentage >= 1 && user.UserID % 100 <= releasePercentage;
    }
}
