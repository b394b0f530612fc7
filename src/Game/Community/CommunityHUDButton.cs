using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Chat;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.Community;

/// <summary>
/// The lobby's button that opens the player's club and shows its badge. For a player without a club, it opens the popup in which they can
/// join or found one.
/// </summary>
public sealed class CommunityHUDButton : FootButton
{
    private readonly Node m_Banner;

    public CommunityHUDButton() : this(new Node()) { }

    private CommunityHUDButton(Node banner) : base(banner, Text.Key("CLUBS"), CommunityPopups.Open)
    {
        (m_Banner, Name) = (banner, "ClubButton");
        AddComponent(new ClubReminder(66));
        var booster = BoosterClock.OfClub(hasPlate: true);
        booster.Position = new(24, 76);
        Add(booster);
    }

    protected override void OnCreate()
    {
        Hear(CommunityEvents.OnCommunityUpdated, Refresh);
        Hear(CommunityEvents.OnCommunityChallengeProgressUpdated, Refresh);
        HearAny(UserEvents.OnLevelChanged, Refresh);
        HearAny(MessagingManager.Instance.OnChatUpdated, Count);
        Refresh();
    }

    private void Count()
    {
        if (CommunityManager.Instance.CommunityID > 0) People = CommunityTalk.Waiting;
        else Invites = CommunityManager.CanJoinOrCreateCommunity;
    }

    private void Refresh()
    {
        var manager = CommunityManager.Instance;
        Count();
        m_Banner.Clear();
        m_Banner.Add(new CommunityBadgeView(92, manager.UserCommunity?.Badge) { Y = 12 });
        Own = manager.UserCommunity?.Name ?? default(Text);
        Words = manager.UserCommunity is { Members.Count: var members }
            ? members == 1 ? Text.Key("ONE_MEMBER") : Text.Key("X_MEMBERS", ("AMOUNT", $"{members}"))
            : manager.CommunityID > 0 ? Text.Key("TO_MY_CLUB")
            : CommunityManager.CanJoinOrCreateCommunity ? Text.Key("JOIN_A_COMMUNITY")
            : Text.Key("LEVEL_X", ("LEVEL", $"{manager.MinimumRequiredLevel}"));
        ShowFair();
    }

    /// <summary>Shows how far the player has come this week on the way from their chest to the next better one.</summary>
    private void ShowFair()
    {
        if (CommunityChallengeManager.Instance.CurrentChallenge is not { CanParticipate: true } fair || !CommunityManager.Instance.UserInCommunity) return;
        var next = Math.Min(fair.TierReached + 1, fair.Tiers.Count - 1);
        var from = next > 0 ? fair.Tiers[next - 1].Target : 0;
        ShowProgress(
            CommunityChallengeManager.Instance.PointsInLobby - from, fair.PersonalProgress - from, fair.Tiers[next].Target - from,
            Fair.ChestOf(fair.Tiers[next].LanguageKeyTierName));
        CommunityChallengeManager.Instance.PointsInLobby = fair.PersonalProgress;
    }
}
