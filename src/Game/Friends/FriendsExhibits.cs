using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Leagues;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Social;

namespace Quillfern.Game.Friends;

public static class FriendsExhibits
{
    private static readonly (string Name, string Picture, int Level, long Chips, int Tables)[] m_Sample =
    [
        ("Marigold", "avatar_01_nana", 41, 3_620_300, 1), ("Oskar V.", "avatar_02_captain", 33, 1_167_000, 2), ("Zoë", "avatar_03_amara", 29, 2_877_500, 0),
        ("<size=300>Çağrı", "avatar_10_cat", 24, 96_000, 0), ("Bramble", "avatar_13_redpanda", 52, 9_640_000, -1),
        ("İpek", "avatar_05_leyla", 18, 154_250, -1), ("Ana María", "avatar_07_pippa", 12, 51_900, -1),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("FriendListPopup", () => Build(m_Sample.Length),
            Showing("List", static popups => popups.Show(new FriendList())),
            Showing("Table that opens later", static popups =>
            {
                TournamentManager.Instance.Tournaments[0].Template.Level = 40;
                popups.Show(new FriendList());
            }),
            Showing("Requests", static popups => popups.Show(new FriendList(ShowsRequests: true))),
            new ExhibitState("Nobody yet", static node =>
            {
                FriendsManager.Instance.Apply(new FriendsData());
                ServerNotices.Instance.Apply([]);
                Popups(node).Show(new FriendList());
            })),
        new("CashGameFriendInvitationPopup", () => Build(1),
            Showing("Join", static popups => popups.Show(new FriendInvitation(Friend(0), TournamentManager.Instance.Tournaments[0], "501"))),
            Showing("One amount", static popups =>
            {
                var table = TournamentManager.Instance.Tournaments[0];
                table.Template.MaxBuyInValue = table.Template.MinBuyInValue;
                popups.Show(new FriendInvitation(Friend(0), table, "501"));
            }),
            Showing("Royal poker", static popups =>
            {
                MissionsExhibits.Fill();
                LobbyExhibits.ShowRoyalPoker();
                popups.Show(new FriendInvitation(Friend(0), TournamentManager.Instance.Tournaments.Single(static table => table.Template.IsGameEvent), "501"));
            })),
        new("FriendInviteToTablePopup", () => Build(m_Sample.Length),
            Showing("Drawer", static popups => popups.Show(new CallToTable(SampleTable.Make(SampleTable.Room(2, 50, 0, 0, 20_000, 0, 0)))))),
    ];

    private static PlayerData Friend(int i)
    {
        var (name, picture, level, chips, _) = m_Sample[i];
        return new PlayerData { UserId = 2001 + i, NickName = name, Avatar = picture, Level = level, Chips = chips, League = new(7 - i, i % 3) };
    }

    private static Node Build(int friends)
    {
        _ = LobbyExhibits.All[0].Build();
        LeagueExhibits.Stand(new(0, 1), 30);
        FriendsManager.Instance.Apply(new FriendCodes { Own = "K7WQ2MZA", Neighbour = "Marigold", NeighboursCode = "M4RYGD7K" });
        FriendsManager.Instance.Apply(new FriendsData { FriendsList = [.. Enumerable.Range(0, friends).Select(Friend)] });
        SocialLayerManager.Instance.UserZoneStatus = UserZoneStatus.Connected;
        OnlineUsers.Instance.Apply(new PlayerStatusUpdate
        {
            userUpdateList = [.. Enumerable.Range(0, friends).Where(static i => m_Sample[i].Tables >= 0).Select(static i => new SFSGameServerUser
            {
                userId = 2001 + i,
                nickname = m_Sample[i].Name,
                level = m_Sample[i].Level,
                chips = m_Sample[i].Chips,
                roomStatusList = [.. Enumerable.Range(501, m_Sample[i].Tables).Select(static game => new SFSPlayerRoomData
                {
                    gameId = $"{game}",
                    gameType = SaloonTypes.CASH_GAME,
                    saloonId = 1,
                    seatAvailable = true,
                })],
            })],
        });
        ServerNotices.Instance.Apply(
            [Knocks(1, "Дмитрий", "avatar_06_raj", 27), Knocks(2, "Old Ivo", "avatar_08_ivo", 61), Knocks(3, "Kenji", "avatar_04_kenji", 9)]);
        return new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer { Name = "Popups" } } };
    }

    private static Notice Knocks(int id, string name, string picture, int level) => new()
    {
        Id = id,
        Type = FriendNotices.REQUEST,
        User = new NotificationUserDetails { ID = 3000 + id, Name = name, AvatarURL = picture, Level = level },
    };

    private static PopupLayer Popups(Node node) => (PopupLayer)node.Children[1];

    private static ExhibitState Showing(string name, Action<IPopupManager> show) => new(name, node => show(Popups(node)));
}
