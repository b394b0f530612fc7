using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Tells in passing that the chest has grown or is of a better metal, wherever the player is. When none is better any more, that is celebrated instead.
/// </summary>
internal static class FairNews
{
    /// <param name="tier">What had been reached before, as the size.</param>
    /// <param name="level">The size.</param>
    public static void Announce(CommunityChallenge challenge, int tier, int level)
    {
        if (challenge.TierReached > tier)
            Announce(
                "community_tier_upgrade",
                challenge,
                Text.Key("BETTER_CHEST"),
                Text.Key("BETTER_CHEST_INFO", ("TIER", Fair.NameOf(challenge.Tiers[challenge.TierReached].LanguageKeyTierName))));
        if (challenge.LevelReached > level)
            Announce("community_level_upgrade", challenge, Text.Key("LARGER_CHEST"),
                Text.Key("LARGER_CHEST_INFO", ("SIZE", challenge.Levels[challenge.LevelReached].Title)));
    }

    /// <summary>The best of all chests waits to be opened, which has been celebrated already.</summary>
    public static void Remind(CommunityChallenge challenge) =>
        Announce("community_challenge_completed", challenge, Text.Key("CART_IS_FULL"), Text.Key("CART_IS_FULL_INFO"));

    private static void Announce(string id, CommunityChallenge challenge, Text title, Text message)
    {
        var isComplete = challenge.CanClaimFinalReward;
        NotificationManager.Instance.RemoveNotification(id);
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = id,
            FireTime = TimeManager.Instance.ServerTime,
            Title = title,
            Message = message,
            Icon = size => new Image(Fair.ChestOf(challenge), size),
            IsFleeting = true,
            IsTrue = () => CommunityChallengeManager.Instance.CurrentChallenge == challenge
                && !challenge.IsClaimed && challenge.CanClaimFinalReward == isComplete,
            Action = static () => PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Fair)),
        });
    }
}
