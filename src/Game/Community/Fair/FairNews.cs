using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Notifies the player in the lobby that their chest has become larger or is of a better metal, and anywhere that they can open the best one.
/// </summary>
internal static class FairNews
{
    public const string COMPLETED = "community_challenge_completed";

    /// <param name="tier">Index of the metal before the latest points; -1 for none.</param>
    /// <param name="level">Index of the size before the latest points; -1 for none.</param>
    public static void Announce(CommunityChallenge challenge, int tier, int level)
    {
        // Before the club has reached the first size, the player has no chest.
        if (challenge.LevelReached >= 0 && challenge.TierReached > tier)
            Announce(
                "community_tier_upgrade",
                challenge,
                Text.Key("NOTIFICATION_TITLE_TREASURE_CHEST_UPGRADED"),
                Text.Key("NOTIFICATION_DESC_TREASURE_CHEST_UPGRADED", ("TIER", Fair.NameOf(challenge.Tiers[challenge.TierReached].LanguageKeyTierName))),
                seen => challenge.TierAt(seen.Personal) >= challenge.TierReached);
        if (challenge.LevelReached > level)
            Announce("community_level_upgrade", challenge, Text.Key("NOTIFICATION_TITLE_TREASURE_CHEST_SIZE_UPGRADED"),
                Text.Key("NOTIFICATION_DESC_TREASURE_CHEST_SIZE_UPGRADED", ("SIZE", Fair.SizeOf(challenge.Levels[challenge.LevelReached].Title))),
                seen => challenge.LevelAt(seen.Progress) >= challenge.LevelReached);
    }

    /// <summary>
    /// Reminds the player to open the best chest. A popup celebrates that they have reached it, but only in the lobby and only once.
    /// </summary>
    public static void Remind(CommunityChallenge challenge) =>
        Announce(COMPLETED, challenge, Text.Key("COMMUNITY_CHALLENGE_HAS_BEEN_COMPLETED"), Text.Key("CART_IS_FULL_INFO"));

    /// <param name="isSeen">
    /// Whether the player has already seen the news on the page of the fair and needs no letter. Null if they need the letter even then.
    /// </param>
    private static void Announce(string id, CommunityChallenge challenge, Text title, Text message, Func<FairSeen, bool>? isSeen = null)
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
            IsInBox = isSeen is not null,
            WaitsForLobby = isSeen is not null,
            IsTrue = () => CommunityChallengeManager.Instance.CurrentChallenge == challenge
                && !challenge.IsClaimed && challenge.CanClaimFinalReward == isComplete
                && isSeen?.Invoke(CommunityChallengeManager.Instance.Seen) != true,
            Action = ShowFair,
            Buttons = isSeen is null ? [] : [new(Text.Key("SHOW_NEWS"), "ui/btn_blue_small", ShowFair)],
        });

        void ShowFair()
        {
            NotificationManager.Instance.RemoveNotification(id);
            PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Fair));
        }
    }
}
