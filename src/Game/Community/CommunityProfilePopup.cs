using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>The pages of the player's own club. Other clubs only show their members.</summary>
public enum CommunityRoom
{
    Fair,
    Members,
    Talk,
}

/// <param name="CommunityId">0 for the player's own club.</param>
/// <param name="Invitation">Id of the letter that invites the player into this club; 0 without an invitation.</param>
public sealed record CommunityToSee(int CommunityId = 0, CommunityRoom Room = CommunityRoom.Fair, int Invitation = 0) : IPopupArguments<CommunityProfilePopup>;

/// <summary>Shows a club: its badge and description on the left, and on the right its fair, members or conversation.</summary>
public sealed class CommunityProfilePopup : BasePopup<CommunityToSee>
{
    private const float WIDTH = 924, HEIGHT = 752, UNDER_TABS = 84;

    private PopupPanel? m_Panel;
    private Node m_House = new();
    private Node m_Room = new();
    private OptionsSlider? m_Tabs;
    private HudBadge m_Unread = HudBadge.Waiting(Vector2.Zero);
    private CommunityMembersView? m_Members;
    private Conversation? m_Talk;
    private CommunityData? m_Visited;
    private CommunityChallenge? m_Challenge;

    private static CommunityManager Clubs => CommunityManager.Instance;

    private bool IsOwn => Arguments.CommunityId <= 0 || Arguments.CommunityId == Clubs.CommunityID;

    protected override Node Build()
    {
        (m_Visited, m_Members, m_Talk) = (null, null, null);
        m_Tabs = IsOwn
            ? new OptionsSlider(WIDTH, Text.Key("CLUB_FAIR"), Text.Key("MEMBERS"), Text.Key("CLUB_TALK")) { Name = "ClubRooms", Anchor = Anchors.Top } : null;
        m_Tabs?.SetAsSelected((int)Arguments.Room, animated: false);
        m_Tabs?.OnSelectedSliderOptionIndexChanged += _ => Enter();
        m_Unread = HudBadge.Waiting(new Vector2(WIDTH / 2 - 40, HEIGHT / 2 - 18));
        m_Challenge = null;
        return m_Panel = new PopupPanel(" ", Hide)
        {
            Size = new Vector2(1440, 880),
            Y = -14,
            Content =
            {
                new RoundButton("ui/btn_round_blue", "icons/help", static () => PopupManager.Instance.Show<CommunityTutorialPopup>(), 112)
                { Name = "ClubHelpButton", Position = new Vector2(-698, 418), Active = IsOwn },
                new Node
                {
                    Size = new Vector2(WIDTH, HEIGHT),
                    Position = new Vector2(218, -3),
                    Content =
                    {
                        m_Tabs ?? new Node(),
                        (m_Room = new Node { Anchor = Anchors.Bottom, Size = new Vector2(WIDTH, IsOwn ? HEIGHT - UNDER_TABS : HEIGHT),
                            Content = { new Loader(120) } }),
                        m_Unread,
                    },
                },
                // The balloon that explains the rosettes reaches over the page beside it.
                (m_House = new Node { Position = new Vector2(-468, -3) }),
            },
        };
    }

    protected override void OnShown()
    {
        Hear(CommunityEvents.OnCommunityUpdated, Refresh);
        Hear(CommunityEvents.OnCommunityApplied, Refresh);
        Hear(CommunityEvents.OnCommunityChallengeProgressUpdated, RefreshFair);
        Hear(MessagingManager.Instance.OnChatUpdated, Count);
        Hear(CommunityEvents.OnNotTakenIn, Reload);
        if (IsOwn)
        {
            Hear(TimeEvents.OnSecondPassed, Clubs.RefreshPlace);
            CommunityChallengeManager.Instance.GetCommunityChallengeInfo(bypassCooldown: false);
            Refresh();
        }
        _ = Visit();
    }

    private void Reload()
    {
        if (!IsOwn) _ = Visit(isReload: true);
    }

    /// <summary>Requests the club's data. The answer is ignored if another club has been opened in the meantime.</summary>
    /// <param name="isReload">
    /// Whether the club has just refused the player. If it doesn't exist any more, the popup then closes without a second message.
    /// </param>
    private async Task Visit(bool isReload = false)
    {
        var panel = m_Panel;
        if (IsOwn) await Clubs.RefreshOwnClub();
        var (isAnswered, club) = IsOwn ? (false, Clubs.UserCommunity) : await Clubs.Visit(Arguments.CommunityId);
        if (!IsOpen || IsDestroyed || panel != m_Panel || IsOwn && club is not null) return;
        m_Visited = club;
        if (club is not null)
        {
            Refresh();
            return;
        }
        Hide();
        if (isReload || IsGameEnding) return;
        if (isAnswered) CommunityEvents.OnNotTakenIn.Raise();
        PopupManager.Instance.ShowMessage(Text.Key("SOMETHING_WENT_WRONG_TITLE"), Text.Key(isAnswered ? "CLUB_IS_GONE" : "COMMUNITY_UNAVAILABLE"));
    }

    private void Refresh()
    {
        if ((IsOwn ? Clubs.UserCommunity : m_Visited) is not { } club) return;
        m_Panel?.TurnTitle(club.Name, 0);
        var house = new CommunityHouse(club, IsOwn, Arguments.Invitation);
        StateTransfer.Pass(m_House, house);
        m_House.Clear();
        m_House.Add(house);
        if (m_Room.Children is [Loader]) Enter();
        else
        {
            m_Members?.Show(club);
            m_Talk?.Refresh();
        }
        Count();
    }

    /// <summary>
    /// Rebuilds the page of the fair when the server has first described it, and when a new week has begun. Within a week, the page updates
    /// itself.
    /// </summary>
    private void RefreshFair()
    {
        if (m_Tabs?.SelectedIndex == (int)CommunityRoom.Fair
            && (m_Room.Children is [Loader] || CommunityChallengeManager.Instance.CurrentChallenge != m_Challenge))
            Enter();
        m_Members?.Refresh();
        if (Clubs.UserInCommunity) m_Talk?.Refresh();
    }

    private void Enter()
    {
        if ((IsOwn ? Clubs.UserCommunity : m_Visited) is not { } club) return;
        m_Room.Clear();
        (m_Members, m_Talk) = (null, null);
        if (m_Tabs?.SelectedIndex == (int)CommunityRoom.Fair)
        {
            m_Challenge = CommunityChallengeManager.Instance.CurrentChallenge;
            m_Room.Add(m_Challenge is not null ? new CommunityChallengeView(m_Challenge)
                : CommunityChallengeManager.Instance.IsFairKnown ? new Label(Text.Key("NO_FAIR_NOW"), TextLook.DarkBold, 36) { MaxWidth = 760 }
                : new Loader(120) { Name = "FairLoader" });
        }
        else if (m_Tabs?.SelectedIndex == (int)CommunityRoom.Talk)
            m_Room.Add(m_Talk = ShowTalk(MessagingManager.Instance.GetChat(club.CommunityId, Channel.Community), m_Room.Size));
        else
        {
            m_Room.Add(m_Members = new CommunityMembersView(IsOwn) { Stretch = 0 });
            m_Members.Show(club);
        }
        Count();
    }

    private static Conversation ShowTalk(Chat.Chat talk, Vector2 size) =>
        new(talk, SpeakerOf, Text.Key("WRITE_TO_EVERYBODY"), size, 0, showsNames: true, eventOf: ClubNews.Of, isPinned: CommunityTalk.AwaitsAnswer)
        { Name = "ClubTalk" };

    /// <summary>Describes a member or a former one, as the club's conversation shows them.</summary>
    internal static Speaker SpeakerOf(long userId) => Clubs.UserCommunity?.GetMember((int)userId) is { } member
        ? new(member.UserId, member.Name, member.AvatarUrl, member.Level)
        {
            Title = CommunityMemberItem.TitleOf(member.Rank),
            Mark = member == Clubs.UserCommunity.MostValuable ? CommunityMemberItem.BEST_ICON : null,
        }
        : FriendsManager.Instance.GetFriend((int)userId) is { } friend ? Speaker.Of(friend)
        : new((int)userId, $"{Text.Key("FORMER_MEMBER")}", "") { IsGone = true };

    private void Count(Chat.Chat chat)
    {
        // After a reconnection, the conversation is a new object, so the page has to be built again.
        if (chat.Channel == Channel.Community && m_Talk is not null && chat != m_Talk.Chat && chat == CommunityTalk.Chat) Enter();
        else Count();
    }

    private void Count() => m_Unread.Count = IsOwn ? CommunityTalk.Waiting : 0;
}
