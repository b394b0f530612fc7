using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Tells in passing that the chest has grown or is of a better metal, wherever the player is.</summary>
internal static class FairNews
{
    /// <param name="tier">What had been reached before, as the size.</param>
    /// <param name="level">The size.</param>
    public static void Tell(CommunityChallenge challenge, int tier, int level)
    {
        if (challenge.TierReached > tier)
            Tell(
                "community_tier_upgrade",
                challenge,
                Text.Key("BETTER_CHEST"),
                Text.Key("BETTER_CHEST_INFO", ("TIER", Fair.NameOf(challenge.Tiers[challenge.TierReached].LanguageKeyTierName))));
        if (challenge.LevelReached > level)
            Tell("community_level_upgrade", challenge, Text.Key("LARGER_CHEST"), Text.Key("LARGER_CHEST_INFO", ("SIZE", challenge.Levels[challenge.LevelReached].Title)));
        if (challenge.CanClaimFinalReward && (challenge.TierReached > tier || challenge.LevelReached > level))
            PopupManager.Instance.EnqueuePopup<CommunityChallengeCompletedPopup>();
    }

    private static void Tell(string id, CommunityChallenge challenge, Text title, Text message)
    {
        NotificationManager.Instance.RemoveNotification(id);
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = id,
            FireTime = TimeManager.Instance.ServerTime,
            Title = title,
            Message = message,
            Icon = size => new Image(Fair.ChestOf(challenge), size),
            IsFleeting = true,
            Action = static () => PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Fair)),
        });
    }
}
