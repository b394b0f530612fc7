using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Ui;

/// <summary>Decides which players already have a new feature. The server sets the percentage.</summary>
public static class FeatureRollOut
{
    /// <summary>
    /// Whether the feature is on for the signed-in player. Developers always have it. For all others the last two digits of the player's id
    /// decide, so a higher percentage adds players and never removes any. Digits equal to the percentage count, too: 1 percent reaches the
    /// ids that end in 00 and 01.
    /// </summary>
    public static bool IsFeatureEnabledForUser(int releasePercentage)
    {
        var user = UserManager.Instance.Information;
        return user.Developer || releasePercentage >= 1 && user.UserID % 100 <= releasePercentage;
    }
}
