using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Members;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Friends;

public sealed record FriendList(bool ShowsRequests = false) : IPopupArguments<FriendListPopup>;

/// <summary>Shows the player's friend code on their own door, their friends, and the friend requests that they have received.</summary>
public sealed class FriendListPopup : BasePopup<FriendList>
{
    private static readonly Vector2 m_Place = new(218, -45);
    private static readonly Vector2 m_Size = new(924, 648);

    private Node m_Page = new();
    private OwnDoor m_Door = new();
    private OptionsSlider? m_Tabs;
    private HudBadge m_Knocking = HudBadge.Waiting(new Vector2(545, 342));
    private FriendRows? m_Rows;
    private ScrollWell m_Well = new();
    private ListWell m_Requests = new();
    private Label m_Nobody = new("", TextLook.Faint, 28);

    private static IReadOnlyList<Notice> Requests => ServerNotices.Instance.Of(FriendNotices.REQUEST);

    private static bool HasFriends => FriendsManager.Instance.GetFriendList().Count > 0;

    /// <summary>
    /// Whether the popup opens with the requests. While the player has no friends, the number on the friends button can only mean requests.
    /// </summary>
    private bool BeginsWithRequests => Arguments.ShowsRequests || !HasFriends && Requests.Count > 0;

    protected override Node Build()
    {
        var network = NetworkButton();
        var below = network.Active ? new Vector2(0, 84) : default;
        m_Tabs = new OptionsSlider(m_Size.X, Text.Key("FRIENDS"), Text.Key("REQUESTS")) { Name = "FriendTabs", Position = new Vector2(218, 329) };
        m_Tabs.SetAsSelected(BeginsWithRequests ? 1 : 0, animated: false);
        m_Tabs.OnSelectedSliderOptionIndexChanged += _ => ShowPage();
        return new PopupPanel(Text.Key("FRIENDS"), Hide)
        {
            Size = new Vector2(1440, 860),
            Y = -12,
            Content =
            {
                new RoundButton("ui/btn_round_blue", "icons/refresh", Refresh, 112) { Name = "RefreshButton", Position = new Vector2(-698, 408) },
                (m_Door = new OwnDoor { Position = new Vector2(-468, -3) }),
                m_Tabs,
                (m_Knocking = HudBadge.Waiting(new Vector2(545, 342))),
                (m_Page = new Node { Position = m_Place + below / 2, Size = m_Size - below }),
                network,
            },
        };
    }

    protected override void OnShown()
    {
        Hear(FriendsManager.Instance.OnFriendListUpdated, FollowFriends);
        Hear(GameInvites.Instance.Changed, FollowFriends);
        Hear(SocialLayerEvents.OnServerStatusChanged, FollowFriends);
        Hear(TournamentManager.Instance.Changed, FollowFriends);
        if (GamesController.Instance.Active is { } game) Hear(game.Table.Events.OnUsersUpdated, FollowFriends);
        if (FriendsManager.Instance.Talk is { } talk) HearAny(talk.Changed, FollowLetters);
        Hear(ServerNotices.Instance.Changed, FollowRequests);
        ShowPage();
    }

    /// <summary>
    /// Scrolls to a friend who has sent unread letters, so that the player finds what the number on the friends button has announced.
    /// </summary>
    protected override void OnAppeared() =>
        m_Rows?.Reveal(static friend => FriendsManager.Instance.Talk?.UnreadFrom(friend.UserId) > 0);

    private static async Task Refresh()
    {
        await ServerNotices.Instance.Fetch();
        await FriendsManager.Instance.UpdateFriendList();
    }

    private void ShowPage()
    {
        m_Page.Clear();
        m_Rows = null;
        if (m_Tabs?.SelectedIndex == 1) m_Page.Add(RequestPage());
        else if (!HasFriends) m_Page.Add(new EmptyFriendList(m_Door.Write) { Stretch = 0 });
        else
        {
            m_Rows = new FriendRows(m_Size.X - 64, 120, static friend => new FriendListItem(friend));
            m_Page.Add(m_Well = new ScrollWell
            { Stretch = 0, Content = { new Column { Padding = new Edges(10), Anchor = Anchors.TopLeft, Content = { m_Rows } } } });
            RefreshRows();
        }
        FollowRequests();
    }

    /// <summary>Lets the player invite friends from the social network, or connect it first. Inactive on systems without it.</summary>
    private static Button NetworkButton()
    {
        var isConnected = ConnectProviderManager.Instance.IsProviderConnected(ProviderNames.FACEBOOK);
        return new Button("ui/btn_blue_small", Text.Key(isConnected ? "INVITE_FRIENDS" : "CONNECT_FACEBOOK"), Press, 28)
        {
            Name = "FacebookButton",
            Icon = "icons/friends",
            Size = new Vector2(520, 76),
            Position = new Vector2(218, -331),
            Active = LoginProvider.Facebook.IsAvailable,
        };

        async Task Press()
        {
            if (isConnected) await FacebookManager.Instance.InviteFriends();
            else ConnectAccountManager.Instance.ConnectFacebook();
        }
    }

    private Node RequestPage() => new()
    {
        Stretch = 0,
        Content =
        {
            (m_Requests = new ListWell { Stretch = 0, Padding = new Edges(10, 10, 4, 10) }),
            (m_Nobody = new Label(Text.Key("NO_FRIEND_REQUESTS"), TextLook.Faint, 28) { MaxWidth = 700 }),
        },
    };

    private void FollowFriends()
    {
        if (m_Rows is not null && HasFriends) RefreshRows();
        else if (m_Tabs?.SelectedIndex == 0) ShowPage();
    }

    private void RefreshRows()
    {
        const float ABOVE_AND_BELOW = 28;
        m_Rows?.Refresh();
        m_Well.IsOverfull = m_Rows?.Size.Y + ABOVE_AND_BELOW > m_Page.Size.Y;
    }

    private void FollowLetters() => m_Rows?.Refresh();

    private void FollowRequests()
    {
        m_Knocking.Count = Requests.Count;
        m_Requests.Rows = Requests.Select(static request =>
            new ListRow(request.Id, (request.User.Name, request.User.AvatarURL), () => new FriendRequestListItem(request)));
        m_Nobody.Active = Requests.Count == 0;
    }
}
