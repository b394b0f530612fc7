using System.Collections;
using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Friends;

/// <summary>Invites friends to the player's table, and shows the invitations that friends send to the player.</summary>
public sealed class GameInvites : PlayerManager<GameInvites>
{
    private const float GAME_INVITE_COOLDOWN_TIMER = 10;
    private const int SECONDS_TO_ANSWER = 30;

    private static readonly Text m_SeatIsGone = Text.Key("GAME_INVITATION_EXPIRED"), m_EnoughTables = Text.Key("ENOUGH_TABLES");

    private readonly HashSet<int> m_Called = [];
    private readonly List<GameInvite> m_Received = [];

    /// <summary>The numbers of those invitations that came with the list of letters.</summary>
    private readonly HashSet<int> m_Listed = [];

    /// <summary>Invitations whose seat was taken before their letter could appear on the screen.</summary>
    private readonly HashSet<GameInvite> m_Unseen = [];

    /// <summary>
    /// Invitations that have arrived while the game was still loading friends and tables, for example after a restart. Null from then on.
    /// </summary>
    private List<GameInvite>? m_Early = [];

    /// <summary>
    /// Functions that create a row for inviting a whole group, such as the club. They return null if the player has no such group. The rows
    /// appear above those of the friends.
    /// </summary>
    public List<Func<BaseGame, Node?>> Groups { get; } = [];

    /// <summary>Raised when a friend has been invited, and when they can be invited again.</summary>
    public readonly Event Changed = new();

    /// <summary>
    /// Raised when the player wants the seat that a friend keeps for them at a cup, with what it costs. The player may have to unlock the cup
    /// first.
    /// </summary>
    public readonly Event<Tournament, long, KeptSeat> CupWanted = new();

    /// <summary>Whether the player has invited this friend a moment ago, so that they can't do it again yet.</summary>
    public bool IsCalled(int userId) => m_Called.Contains(userId);

    public void SendGameInvite(int userId, BaseGame game)
    {
        if (IsCalled(userId)
            || !SocialLayerManager.Instance.Say(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = userId, gameId = game.GameId })) return;
        m_Called.Add(userId);
        Changed.Raise();
        Run(FreeAgain(userId));
    }

    protected override void OnCreate()
    {
        Hear(SocialLayerManager.Instance.BuddyHasWritten, Receive);
        ServerNotices.Instance.Kinds[FriendNotices.GAME_INVITE] = Receive;
        Hear(LoadEvents.OnMainFadeOutCompleted, ReceiveEarly);
        Hear(PopupEvents.OnInviteFriends, ChooseFriends);
        Hear(OnlineUsers.Instance.Changed, EndOutdated);
        Hear(FriendsManager.Instance.OnFriendListUpdated, RemoveStrangers);
        Hear(GamesControllerEvents.OnGameStarted, RemoveInvitesTo);
        Hear(TournamentManager.Instance.Changed, Renew);
        Hear(MuteList.Instance.OnMutedPlayersUpdated, RemoveMuted);
    }

    private void ReceiveWhenLoaded(GameInvite invite)
    {
        if (m_Early is null) Receive(invite);
        else m_Early.Add(invite);
    }

    private void ReceiveEarly()
    {
        (var early, m_Early) = (m_Early ?? [], null);
        early.ForEach(Receive);
    }

    /// <summary>Removes invitations to a table at which the player has sat down.</summary>
    private void RemoveInvitesTo(BaseGame game) => Remove(invite => invite.GameId == game.GameId);

    private static void ChooseFriends()
    {
        if (GamesController.Instance.Active is { } game) PopupManager.Instance.Show(new CallToTable(game));
    }

    /// <summary>Removes the invitations of players who aren't friends any more.</summary>
    private void RemoveStrangers() => Remove(static invite => !FriendsManager.Instance.IsFriend(invite.Sender));

    /// <summary>Marks a friend's invitations in the letter box while their table has no free seat, or if the friend has left it.</summary>
    private void EndOutdated(int userId)
    {
        var tables = OnlineUsers.Instance.GetGameServerUser(userId)?.roomStatusList ?? [];
        foreach (var invite in m_Received.FindAll(invite => invite.Sender == userId))
        {
            var hasSeat = tables.Exists(table => table.seatAvailable && table.gameId == invite.GameId);
            if (NotificationManager.Instance.GetNotification(NameOf(invite)) is not { } letter || letter.Message == m_SeatIsGone != hasSeat) continue;
            NotificationManager.Instance.RemoveNotification(letter.ID);
            if (hasSeat)
            {
                m_Received.Remove(invite);
                Receive(invite);
                NotificationManager.Instance.GetNotification(letter.ID)?.Shown = !m_Unseen.Remove(invite);
                continue;
            }
            if (!letter.Shown) m_Unseen.Add(invite);
            NotificationManager.Instance.EnqueueNotification(letter with { Message = m_SeatIsGone, Buttons = [], Shown = true });
        }
    }

    private void RemoveMuted() => Remove(static invite => MuteList.Instance.IsPlayerMuted(invite.Sender));

    /// <summary>
    /// Replaces invitations without a button for joining when their table has been unlocked. Removes those to a table that was only open for
    /// some time and has closed.
    /// </summary>
    private void Renew()
    {
        Remove(static invite => FriendStatus.TournamentOf(invite.LocationId) is { } table && !TournamentManager.IsOpenNow(table));
        foreach (var invite in m_Received.FindAll(static invite => FriendStatus.TournamentOf(invite.LocationId) is { Locked: false }
            && NotificationManager.Instance.GetNotification(NameOf(invite)) is { Buttons.Count: 0 } letter && letter.Message != m_SeatIsGone))
        {
            Remove(old => old == invite);
            Receive(invite);
        }
    }

    private void Remove(Predicate<GameInvite> isOver)
    {
        foreach (var invite in m_Received.FindAll(isOver))
        {
            m_Received.Remove(invite);
            m_Unseen.Remove(invite);
            NotificationManager.Instance.RemoveNotification(NameOf(invite));
        }
    }

    private static string NameOf(GameInvite invite) => $"{invite.Sender} calls to {invite.GameId}";

    private static Text WhatIsPlayed(Tournament table, long buyIn) =>
        table.IsKnockout ? Text.Key("TABLE_AND_BUY_IN", ("TABLE", TableFacts.NameOf(table)), ("AMOUNT", Amounts.Written(buyIn)))
        : table.Type == TournamentType.Blackjack ? Text.Key("TABLE_AND_STAKES", ("TABLE", TableFacts.NameOf(table)), ("STAKES", TableFacts.Stakes(table).Value))
        : Text.Key("TABLE_AND_BLINDS", ("TABLE", TableFacts.NameOf(table)), ("BLINDS", TableFacts.Blinds(table)));

    /// <summary>Handles an invitation from the list of letters. Each list repeats it until the server withdraws it.</summary>
    private Notification? Receive(Notice notice)
    {
        if (m_Listed.Add(notice.Id))
            ReceiveWhenLoaded(new(
                notice.User.ID,
                notice.Request.GameId.ToString(CultureInfo.InvariantCulture),
                notice.Request.LocationId,
                notice.Request.BuyIn,
                TimeManager.Instance.GetLongServerTimeSeconds()));
        return null;
    }

    /// <summary>Handles a friend's message. If it is an invitation, the table is among the friend's variables in the buddy list.</summary>
    private void Receive(Buddy sender, BuddyMessage message)
    {
        if (message.Text != FriendEvents.GAME_INVITE) return;
        var (request, friend) = (SocketRecord.Read<GameInviteRequest>(message.Data.WithLooseNumbers()), FriendVariables.Of(sender));
        var table = (friend.rooms.Find(room => $"{room.gameId}" == request.gameId) ?? friend.last).ToRoom();
        // Other servers don't say when the friend has sent the invitation.
        var calledAt = request.calledAt > 0 ? request.calledAt : TimeManager.Instance.GetLongServerTimeSeconds();
        ReceiveWhenLoaded(new(sender.UserId, table.gameId, table.saloonId, table.buyin, calledAt));
    }

    private void Receive(GameInvite invite)
    {
        if (MuteList.Instance.IsPlayerMuted(invite.Sender)
            || FriendsManager.Instance.GetFriend(invite.Sender) is not { } friend
            || FriendStatus.TournamentOf(invite.LocationId) is not { } table || TournamentManager.IsApart(table))
            return;
        // Invitations to tables above the player's level are shown, too, since the player is glad that a friend thinks of them.
        var way = SeatChecks.WayTo(table, () => FriendInvitation.Show(friend, table, invite.GameId, invite.BuyIn), invite.GameId);
        // A player who can still open poker tables, but no further one of this game or kind, is told so when they want to join.
        if (way.Closed == m_EnoughTables && !GamesController.Instance.MaxTablesReached(TournamentType.CashGame)) way = way with { Closed = null };
        if (way.Closed is not null && !table.Locked) return;
        if (m_Received.Exists(known => known.Sender == invite.Sender && known.GameId == invite.GameId && known.CalledAt == invite.CalledAt)) return;
        // If a friend invites the player several times, only the latest invitation counts. If the player is just reading an earlier one to the
        // same table, its letter stays, and lasts as long as the latest one.
        Remove(earlier => earlier.Sender == invite.Sender
            && (earlier.GameId != invite.GameId || !NotificationManager.Instance.IsOpen(NameOf(earlier))));
        m_Received.RemoveAll(earlier => earlier.Sender == invite.Sender);
        m_Received.Add(invite);
        this.DelayedAction(() => Remove(old => old == invite), TimeManager.Instance.SecondsUntil(invite.CalledAt + SECONDS_TO_ANSWER));
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = NameOf(invite),
            Importance = ImportanceLevel.Urgent,
            FireTime = TimeManager.Instance.ServerTime,
            Title = Text.Key("X_CALLS_YOU", ("NAME", friend.NickName)),
            Message = way.Closed ?? WhatIsPlayed(table, invite.BuyIn),
            Icon = size => new Face(friend.UserId, friend.Avatar, size, friend.Level),
            IsFleeting = true,
            IsInBox = true,
            EndTime = 1000 * (invite.CalledAt + SECONDS_TO_ANSWER),
            Buttons = way.Closed is not null ? [] :
            [
                // The invitation itself is kept, since the server sends open invitations again after a lost connection.
                new(Text.Key("DECLINE"), "ui/btn_naked_small", () => NotificationManager.Instance.RemoveNotification(NameOf(invite)))
                { Name = "DeclineButton" },
                new(Text.Key("JOIN"), "ui/btn_green_small", () =>
                {
                    // The letter box would cover the friend's table.
                    PopupManager.Instance.Hide<MessagesPopup>();
                    // A player who is told to leave another table first still needs the letter.
                    if (GamesController.Instance.HasRoomFor(table)) NotificationManager.Instance.RemoveNotification(NameOf(invite));
                    way.Go();
                }),
            ],
        });
    }

    private IEnumerator FreeAgain(int userId)
    {
        yield return new Seconds(GAME_INVITE_COOLDOWN_TIMER);
        m_Called.Remove(userId);
        Changed.Raise();
    }
}
