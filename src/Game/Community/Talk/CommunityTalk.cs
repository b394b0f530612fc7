using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// The conversation of the player's club, over the social connection. This device stores up to which message the player has read it.
/// </summary>
public sealed class CommunityTalk : PlayerManager<CommunityTalk>
{
    public const long SECONDS_OF_A_CALL = 60;
    private const string READ = "communityChatLastReadTimestampSaveKey";
    private const float BETWEEN_CALLS = 30;

    /// <summary>
    /// Seconds. A time that lies further ahead was stored while the clock was wrong, and counts as past. A smaller difference can come from
    /// the game's own clock, which is a little behind after a short sleep.
    /// </summary>
    private const long MOST_AHEAD = 10 * 60;

    private readonly HashSet<(long Sender, long Timestamp)> m_Announced = [];

    /// <summary>Invitations to tables that have been announced to the player and are still valid.</summary>
    private readonly List<Message> m_Calls = [];
    private Seconds? m_Called;

    /// <summary>Whether the player has invited the club to a table less than half a minute ago.</summary>
    public bool HasCalled => m_Called?.IsOver() == false;

    /// <summary>Null if the player has no club, and until its conversation has arrived.</summary>
    public static Chat.Chat? Chat =>
        CommunityManager.Instance.UserCommunity is { } club ? MessagingManager.Instance.FindChat(club.CommunityId, Channel.Community) : null;

    /// <summary>Number of messages that the player hasn't read, and of requests to join that they can answer.</summary>
    public static int Waiting => Chat is { } chat ? chat.Messages.Count(message => chat.IsUnread(message) || AwaitsAnswer(message)) : 0;

    /// <summary>Whether the message is a request to join that the player may answer.</summary>
    public static bool AwaitsAnswer(Message message) => message.Type == MessageType.RequestJoin && CommunityManager.Instance.MayLetIn;

    /// <summary>Whether an invitation to a table is less than a minute old, and therefore still valid.</summary>
    public static bool IsOpen(Message call) => TimeManager.Instance.GetLongServerTimeSeconds() < call.Timestamp + SECONDS_OF_A_CALL;

    public void CallToTable(BaseGame game)
    {
        if (HasCalled || !int.TryParse(game.GameId, out var id)
            || !SocialLayerManager.Instance.Say(CommunityCommands.CALL_TO_TABLE, new CallMembersToTable
            { GameId = id, BuyIn = game.BuyIn, LocationId = game.Tournament.SaloonId }))
            return;
        m_Called = new Seconds(BETWEEN_CALLS);
    }

    protected override void OnCreate()
    {
        var messaging = MessagingManager.Instance;
        messaging.Carriers[Channel.Community] = static (_, message) =>
            SocialLayerManager.Instance.Say(CommunityCommands.SAY, new SpokenMessage { Message = message });
        Hear(messaging.OnChatRead, SaveLastRead);
        SocialLayerManager.Instance.Listen<CommunityInitData>(CommunityCommands.INIT, Apply);
        SocialLayerManager.Instance.Listen<ClubMessage>(CommunityCommands.SAID, Receive);
        SocialLayerManager.Instance.Listen<CommunityLineRemoved>(CommunityCommands.LINE_REMOVED, Remove);
        Hear(CommunityEvents.OnCommunityUpdated, RemoveOtherClubs);
        Hear(GamesControllerEvents.OnGameStarted, RemoveCallsTo);
        Hear(MuteList.Instance.OnMutedPlayersUpdated, RemoveMuted);
    }

    internal void Apply(CommunityInitData data)
    {
        // The time isn't rounded up, since the next message may be from that second.
        var now = (long)TimeManager.Instance.GetServerTimeSeconds();
        var lastRead = SaveAndLoadProxy.Instance.LoadLong(READ);
        if (IsAhead(lastRead) || lastRead == 0 && IsAhead(data.JoinedAt)) SaveAndLoadProxy.Instance.SaveLong(READ, lastRead = now);
        if (!IsAhead(data.JoinedAt)) lastRead = Math.Max(lastRead, data.JoinedAt);
        // If these messages kept their times, new ones would count as read together with them, until the clock has caught up.
        foreach (var message in data.Messages.Where(message => IsAhead(message.Timestamp))) message.Timestamp = lastRead - SECONDS_OF_A_CALL;
        MessagingManager.Instance.ReplaceChat(
            Channel.Community, data.Community.CommunityId, lastRead, data.Messages.Where(static message => !MuteList.Instance.Silences(message)));
        // Somebody may have invited the club while the connection was lost.
        foreach (var message in data.Messages.Where(static message => message.Type == MessageType.JoinTable && IsOpen(message))) Announce(message);

        bool IsAhead(long time) => time > now + MOST_AHEAD;
    }

    private void SaveLastRead(Chat.Chat chat)
    {
        if (chat.Channel != Channel.Community) return;
        SaveAndLoadProxy.Instance.SaveLong(READ, chat.LastReadTimestamp);
        Remove(call => call.Timestamp <= chat.LastReadTimestamp);
    }

    private void Receive(ClubMessage data)
    {
        if (Chat is not { } chat) return;
        if (data.Reason.Length > 0 || data.Message is not { } message)
        {
            MessagingManager.Instance.TakeBack(chat.ID, Channel.Community, data.Message, data.Reason, data.ChatBanUntil);
            return;
        }
        // The invitation is announced before it is added to the conversation. If the conversation is open, adding the message marks it as
        // read, and that has to remove the announcement.
        if (message.Type == MessageType.JoinTable) Announce(message);
        MessagingManager.Instance.AddMessage(chat.ID, Channel.Community, message);
    }

    private static void Remove(CommunityLineRemoved data)
    {
        if (Chat is { } chat && chat.Messages.FirstOrDefault(message => message.Args.Text(TalkArguments.ID) == data.Id) is { } message)
            MessagingManager.Instance.RemoveMessage(chat, message);
    }

    /// <summary>Removes the conversations and the invitations of clubs to which the player doesn't belong any more.</summary>
    private void RemoveOtherClubs()
    {
        foreach (var chat in MessagingManager.Instance.GetChatsByChannel(Channel.Community))
        {
            if (chat.ID == CommunityManager.Instance.CommunityID) continue;
            MessagingManager.Instance.RemoveChat(chat.ID, Channel.Community);
            Remove(static _ => true);
        }
    }

    private static string NoteOf(Message call) => $"community_table_invite_{call.Sender}";

    /// <summary>Removes invitations to a table at which the player has sat down.</summary>
    private void RemoveCallsTo(BaseGame game) => Remove(call => call.Args.Text(TalkArguments.GAME) == game.GameId);

    private void RemoveMuted() => Remove(static call => MuteList.Instance.IsPlayerMuted(call.Sender));

    private void Remove(Predicate<Message> isOver)
    {
        foreach (var call in m_Calls.FindAll(isOver))
        {
            m_Calls.Remove(call);
            NotificationManager.Instance.RemoveNotification(NoteOf(call));
        }
    }

    private void Announce(Message call)
    {
        if (UserManager.Instance.IsUser(call.Sender) || MuteList.Instance.IsPlayerMuted(call.Sender)
            || GamesController.Instance.Find(call.Args.Text(TalkArguments.GAME)) is not null || Chat?.LastReadTimestamp > call.Timestamp
            || !m_Announced.Add((call.Sender, call.Timestamp)))
            return;
        // If a member invites the club again, only their latest table counts.
        Remove(earlier => earlier.Sender == call.Sender);
        m_Calls.Add(call);
        this.DelayedAction(() => Remove(one => one == call), TimeManager.Instance.SecondsUntil(call.Timestamp + SECONDS_OF_A_CALL));
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = NoteOf(call),
            FireTime = TimeManager.Instance.ServerTime,
            Title = CommunityManager.Instance.UserCommunity?.Name ?? "",
            Message = Text.Key("NOTIFICATION_DESC_COMMUNITY_NAMED_TABLE_INVITE", ("NAME", ClubNews.NameIn(call))),
            Icon = static size => new CommunityBadgeView(size * 0.86f, CommunityManager.Instance.UserCommunity?.Badge),
            IsFleeting = true,
            IsInBox = true,
            Action = ShowTalk,
            Buttons = [new(Text.Key("SHOW_NEWS"), "ui/btn_blue_small", ShowTalk)],
        });

        static void ShowTalk()
        {
            // The talk leads to the member's table, which the letter box would cover.
            GameBase.Ui.PopupManager.Instance.Hide<MessagesPopup>();
            GameBase.Ui.PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Talk));
        }
    }
}
