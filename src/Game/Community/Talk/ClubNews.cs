using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Community;

/// <summary>Reports an event in the club, such as a new member, between the messages of its members.</summary>
internal sealed class ClubNews : Node
{
    private const float WIDTH = 880, HEIGHT = 52;

    /// <param name="timestamp">When it happened, in server seconds.</param>
    public ClubNews(string icon, Text text, long timestamp)
    {
        Size = new Vector2(WIDTH, HEIGHT);
        var time = TimeOf(timestamp);
        Add(new Row
        {
            Spacing = 10,
            Content = { new Image(icon, 34), new Label(text, TextLook.Faint, 22) { MaxWidth = WIDTH - 100 - time.PreferredSize.X }, time },
        });
    }

    /// <summary>Builds the time that stands beside each message.</summary>
    public static Label TimeOf(long timestamp) => new(Days.Time(timestamp), TextLook.Faint, 20);

    /// <summary>Builds the node for a message that reports an event. Null for a message that a member has written.</summary>
    public static Node? Of(Message message) => message.Type switch
    {
        <= MessageType.Sticker => null,
        MessageType.RequestJoin => new JoinRequest(message),
        MessageType.JoinTable => new TableCall(message),
        MessageType.PlayerKicked => News("icons/leave", "CLUB_NEWS_KICKED", message),
        MessageType.PlayerLeft => News("icons/leave", "COMMUNITY_CHAT_PLAYER_LEFT", message),
        MessageType.PlayerRejected => News("icons/door", "CLUB_NEWS_REJECTED", message),
        MessageType.PlayerAccepted => News("icons/door", "CLUB_NEWS_ACCEPTED", message),
        MessageType.PlayerJoined => News("icons/door", "COMMUNITY_CHAT_PLAYER_JOINED", message),
        MessageType.PlayerPromoted or MessageType.PlayerDemoted => News("icons/star", "CLUB_NEWS_RANK", message),
        MessageType.ChangedRequirements => News("icons/pencil", "COMMUNITY_CHAT_CHANGED_REQUIREMENTS", message),
        MessageType.BadgeUpdated => News("icons/club", "COMMUNITY_CHAT_CHANGED_BADGE", message),
        MessageType.TierUpgrade => News(Fair.ChestOf(message.Args.Text(TalkArguments.TIER)), "CLUB_NEWS_TIER", message),
        MessageType.CommunityChestUnlocked => News(
            "icons/chest",
            message.Args.Text(TalkArguments.LEVEL).Length > 0 ? "CLUB_NEWS_SIZE" : "NOTIFICATION_TITLE_TREASURE_CHEST_SIZE_UPGRADED",
            message),
        MessageType.MVPChanged => News(CommunityMemberItem.BEST_ICON, "COMMUNITY_CHAT_MVP_CHANGED", message),
        MessageType.CommunityChallengeMVP => News(CommunityMemberItem.BEST_ICON, "COMMUNITY_CHAT_CHALLENGE_MVP", message),
        MessageType.CommunityMissionActivated => News("icons/missions", "CLUB_NEWS_MISSION_BEGINS", message),
        MessageType.CommunityMissionCompleted => News("icons/missions", "CLUB_NEWS_MISSION_DONE", message),
        MessageType.CommunityMissionFailed => News("icons/missions", "CLUB_NEWS_MISSION_FAILED", message),
        MessageType.CommunityMissionDeleted => News("icons/missions", "CLUB_NEWS_MISSION_DELETED", message),
        MessageType.CommunitySentToJail => News("icons/lock", "COMMUNITY_CHAT_SENT_TO_JAIL", message),
        MessageType.CommunityReleasedFromJail => News("icons/unlock", "COMMUNITY_CHAT_RELEASED_FROM_JAIL", message),
        MessageType.CommunityJailMissionTimeExpired => News("icons/clock", "COMMUNITY_CHAT_JAIL_MISSION_TIME_EXPIRED", message),
        MessageType.CommunityOutOfJailCardUsed => News("icons/unlock", "COMMUNITY_CHAT_OUT_OF_JAIL_CARD_USED", message),
        MessageType.Challenge or MessageType.CommunityChallengeStarted => News("icons/club", "COMMUNITY_CHAT_CHALLENGE_STARTED_V2", message),
        MessageType.CommunityChallengeEnded =>
            News("icons/trophy", message.Args.Text(TalkArguments.PLACE).Length > 0 ? "CLUB_NEWS_FAIR_ENDS" : "COMMUNITY_CHAT_CHALLENGE_ENDED", message),
        MessageType.GoodHandWon => News("icons/trophy", message.Args.Text(TalkArguments.TABLE).Length > 0 ? "CLUB_NEWS_HAND_AT" : "CLUB_NEWS_HAND", message),
        _ => new Node(),
    };

    private static ClubNews News(string icon, string key, Message message)
    {
        var said = message.Args;
        return new(icon, Text.Key(key,
            ("NAME", NameIn(message)),
            ("OTHER", said.Name(TalkArguments.RECEIVER)),
            ("CHIPS", said.Text(TalkArguments.CHIPS)),
            ("TABLE", TableIn(said.Text(TalkArguments.TABLE))),
            ("TIER", Named("CLUB_TIER_", said.Text(TalkArguments.TIER).ToUpperInvariant())),
            ("PLACE", said.Text(TalkArguments.PLACE)),
            ("MISSION", MissionOf(said)),
            ("SIZE", said.Text(TalkArguments.LEVEL)),
            ("RANK", Named("COMMUNITY_RANK_", said.Text(TalkArguments.RANK))),
            ("HAND", Named("", LanguageKeys.GetHandTypeLanguageKey(said.Text(TalkArguments.HAND))))), message.Timestamp);
    }

    /// <summary>Returns the name of the member who has done it. Some servers only write who the sender is.</summary>
    public static string NameIn(Message message) =>
        message.Args.Name(message.Type == MessageType.CommunityChallengeMVP && message.Args.Contains(TalkArguments.BEST)
            ? TalkArguments.BEST : TalkArguments.SENDER) is { Length: > 0 } name ? name : CommunityProfilePopup.SpeakerOf(message.Sender).Name;

    /// <summary>Returns the name of a table. Some servers only write which kind of table it is.</summary>
    private static Text TableIn(string name) => name switch
    {
        "main_cash_game" => Text.Key("CASH_GAME_HUB"),
        "main_spin_n_play" => Text.Key("SPIN_AND_PLAY_HUB"),
        _ => Named("", name),
    };

    /// <summary>Returns the name of a club's mission in brackets, after a space. Empty if the message doesn't name it.</summary>
    private static Text MissionOf(SocketObject said)
    {
        if (said.Text(TalkArguments.MISSION) is not { Length: > 0 } name) return "";
        var target = long.TryParse(said.Text(TalkArguments.MISSION_TARGET), out var number) ? number : 0;
        return Text.MarkedBy(() => $" ({Text.Key(name, ("AMOUNT", Amounts.ShortFormatNumber(target, 1_000)))})");
    }

    private static Text Named(string group, string key) => key.Length == 0 ? "" : Text.Key(group + key);
}
