/*
 * Lists changes that reach the player from outside, pairing the message that reports a change with
 * the actions that set it up and cause it. Miss calls Prepare, copies the ledger, holds the
 * message back, calls Happen, and then cuts the connection. The game passes once IsKnown, or a
 * changed ledger if that is null, and the comparison with the ledger both agree. The changes come
 * from server switches, through Order, or from the neighbour's own requests. Entries share m_Table
 * and m_Face, so Prepare must run before Happen, and some entries build on what an earlier one
 * left behind.
 */
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Villagers;
using Quillfern.Shared;

namespace Quillfern.Weather;

/// <summary>Loses messages about changes that the player hasn't caused, such as a ban or an invitation.</summary>
internal sealed partial class Losses
{
    /// <summary>A change that the player hasn't caused.</summary>
    /// <param name="Command">The message that reports it.</param>
    /// <param name="Happen">Causes the change.</param>
    private sealed record Event(string Command, Action Happen)
    {
        /// <summary>Prepares everything that the change needs.</summary>
        public Action Prepare { get; init; } = static () => { };

        /// <summary>Whether the game knows of the change; null if the ledger shows that.</summary>
        public Func<bool>? IsKnown { get; init; }
    }

    /// <summary>
    /// The order matters, as an entry without Prepare takes up an earlier one's state. The
    /// invitation to a game names the table that the BuddyVariables entry stored in m_Table, and
    /// the club talk needs the club and the member from the MEMBER_UPDATED entry. The ban is
    /// likewise set before it is lifted; both entries carry the same command, so a filter by name
    /// selects the two together.
    /// </summary>
    private IEnumerable<Event> Events =>
    [
        new(NoticeEvents.ON_UPDATED, () => Order("""{"switch":"notice","userId":USER,"notification":{"type":"team_declined"} }""")),
        new(FriendEvents.ON_UPDATED, () => Order($$"""{"switch":"friend","userId":USER,"friendId":{{Villager.All[9].Id}}}""")),
        new(ItemCommands.ON_INVENTORY_CHANGED, () => Order($$"""{"switch":"give","userId":USER,"itemId":{{ItemIds.DIAMOND_CHEST}},"amount":1}""")),
        new(MissionProgressData.DAILY, () =>
        {
            // A mission at 0 is certain to differ from the value 1 that is ordered. If there is
            // none, First throws, and Try reports the entry as not tried.
            var mission = Daily.Missions.First(static mission => mission.Progress == 0);
            Order($$"""{"switch":"progress","userId":USER,"missionId":{{mission.MissionId}},"value":1}""");
        }),
        new(PrivateChatCommands.INIT, () => BanUntil(Server.Now.ToUnixTimeSeconds() + 3600)),
        new(PrivateChatCommands.INIT, () => BanUntil(0)),
        new(PrivateChatCommands.RECEIVED, () =>
            Order($$"""{"switch":"say","from":{{Neighbour.Id}},"to":USER,"type":{{(int)MessageType.Free}},"value":"Good evening"}"""))
        {
            Prepare = Befriend,
            IsKnown = () => Has(MessagingManager.Instance.FindChat(Neighbour.Id, Channel.Private), "Good evening"),
        },
        new($"{SystemAction.BuddyVariables}", () => m_Table = Neighbour.Sit())
        {
            Prepare = Befriend,
            IsKnown = () => OnlineUsers.Instance.GetGameServerUser(Neighbour.Id) is { roomStatusList.Count: > 0 },
        },
        new(FriendEvents.GAME_INVITE, () => Say(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)m_Player, gameId = $"{m_Table}" }))
        {
            IsKnown = () => IsNoted($"{Neighbour.Id} calls"),
        },
        new(ItemCommands.ON_APPEARANCE_CHANGED, () => Neighbour.Ask(new SelectAvatar { ItemId = m_Face!.ItemId }))
        {
            // Both must sit at the same table, because IsWorn looks at the portraits on the
            // player's own stage.
            Prepare = () =>
            {
                m_Table = Neighbour.Sit();
                SitDown(1001, $"{m_Table}");
                // Nobody in sight wears the chosen portrait yet, so IsWorn turns true through the
                // neighbour's change and not by chance.
                m_Face = ItemManager.Instance.ItemList.First(item => item is { AppearanceType: AppearanceTypes.AVATAR, IsEverybodys: true } && !IsWorn(item));
            },
            IsKnown = () => IsWorn(m_Face!),
        },
        new(CommunityCommands.MEMBER_UPDATED, () => BringNeighbour(CommunityCommands.JOIN)) { Prepare = EnterClub },
        new(CommunityCommands.SAID, () => Say(CommunityCommands.SAY, new SpokenMessage { Message = new("Who plays?", MessageType.Free) }))
        {
            IsKnown = static () => Has(CommunityTalk.Chat, "Who plays?"),
        },
        new(CommunityCommands.SAID, () => Say(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable { GameId = m_Table }))
        {
            IsKnown = static () => IsNoted("community_table_invite"),
        },
        new(CommunityCommands.LEFT, () => BringNeighbour(CommunityCommands.LEAVE)),
        new(CommunityCommands.APPLICATION_ANSWERED, () => Order("""{"switch":"clock","forwardSeconds":21}"""))
        {
            Prepare = () =>
            {
                SeeClub(CommunityType.InviteOnly);
                Click("JoinClubButton");
                // The application must be pending before Miss copies the ledger and holds the
                // answer back. Happen then moves the server's clock on, without any press.
                Until(static () => CommunityManager.Instance.AppliedCommunityId > 0, "the request", 20);
            },
        },
    ];

    /// <summary>The table where the neighbour sits.</summary>
    private int m_Table;

    /// <summary>The portrait that the neighbour chooses.</summary>
    private ItemData? m_Face;

    /// <summary>Whether a visible player has this portrait.</summary>
    private bool IsWorn(ItemData face) => Stage.Root.Find<Portrait>().Any(one => one.IsActiveInTree && one.Picture == PlayerPictures.Of(0, face.ImageUrl));

    /// <summary>
    /// Uses Turn and not Order, so the game already shows the friendship when the message under
    /// test is held back.
    /// </summary>
    private void Befriend() => Turn($$"""{"switch":"friend","userId":USER,"friendId":{{Neighbour.Id}}}""");

    /// <summary>
    /// The time is in Unix seconds: now plus 3600 bans for an hour, while 0 lies in the past and
    /// ends a ban.
    /// </summary>
    private void BanUntil(long time) => Order($$"""{"switch":"chatBan","userId":USER,"until":{{time}}}""");

    private void Say(string command, SocketRecord request) => Neighbour.Finish(() => Neighbour.Line.Ask(command, request));

    /// <summary>
    /// A chat that is missing gives false, so a caller that polls goes on waiting until it exists.
    /// The words must match as a whole.
    /// </summary>
    private static bool Has(Chat? chat, string words) => chat?.Messages.Any(line => line.Value == words) == true;

    /// <summary>
    /// Compares the beginning of the ID, so whatever follows the given text makes no difference.
    /// </summary>
    private static bool IsNoted(string id) => NotificationManager.Instance.GetNotifications().Any(note => note.ID.StartsWith(id, StringComparison.Ordinal));

    /// <summary>
    /// Replaces the bare word USER with the player's number: for player 1001, "userId":USER becomes
    /// "userId":1001. Upper and lower case count, which leaves the key alone, but no other text in
    /// an order may contain USER. Unlike Turn, it doesn't wait for the game to show the change.
    /// </summary>
    private void Order(string order) => Server.Switch(order.Replace("USER", $"{m_Player}", StringComparison.Ordinal));
}
