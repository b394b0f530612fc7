using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>New features reach a share of the players first; the server names the percentage.</summary>
public static class FeatureRollOut
{
    /// <summary>The last two digits of the player's id decide, so a higher percentage only adds players.</summary>
    public static bool IsFeatureEnabledForUser(int releasePercentage)
    {
        var user = UserManager.Instance.Information;
        return user.Developer || releasePercentage >= 1 && user.UserID % 100 <= releasePercentage;
    }
}
