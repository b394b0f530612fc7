using System.Globalization;
using Microsoft.Data.Sqlite;
using Quillfern.Cards;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Chat;
using Quillfern.Server.Core;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Community;

/// <summary>The chat of each club, with lines about what has happened there. Only the latest lines are stored.</summary>
internal sealed class ClubTalk(Services services, SocialLine line, ClubStore clubs)
{
    /// <summary>
    /// The sender of lines about the club itself. Such lines stay when a player's account is deleted, unlike the player's own lines.
    /// </summary>
    public const int NOBODY = 0;

    /// <summary>
    /// Adds the number of the player to whom the sender has done something. It is null in all other lines, and in those that were stored
    /// before there was this column.
    /// </summary>
    public const string RECEIVERS = "ALTER TABLE club_line ADD COLUMN about INTEGER";

    private const int KEPT = 50;
    private const long BETWEEN_CALLS = 30;

    /// <summary>How long an invitation to a table is valid, in seconds.</summary>
    private const long CALL_OPEN = 60;

    private const int LARGE_POT = 20;

    /// <summary>How many villagers come to the table when a member invites the club. Players decide for themselves.</summary>
    private const int COME_TO_A_CALL = 2;

    private readonly Pauses<int> m_Calls = new(services.Clock, BETWEEN_CALLS);

    public static IReadOnlyList<string> Storage { get; } =
    [
        """
        CREATE TABLE club_line (
            id INTEGER PRIMARY KEY AUTOINCREMENT, club INTEGER NOT NULL, sender INTEGER NOT NULL, sent_at INTEGER NOT NULL,
            type INTEGER NOT NULL, value TEXT NOT NULL, args TEXT NOT NULL) STRICT
        """,
        "CREATE INDEX club_line_club ON club_line (club, id)",
    ];

    public List<Message> Of(int club) =>
        services.Database.Query($"SELECT id, sender, sent_at, type, value, args FROM club_line WHERE club = {club} ORDER BY sent_at, id", Read);

    /// <summary>
    /// Adapts older data folders: deletes applications whose line in the chat is missing, because members can answer an application only
    /// there. Earlier servers deleted such lines when the chat became too long.
    /// </summary>
    public static string LostRequests => $"""
        DELETE FROM club_application WHERE NOT EXISTS (
            SELECT 1 FROM club_line WHERE club_line.club = club_application.club AND sender = player AND type = {(int)MessageType.RequestJoin})
        """;

    /// <summary>Handles a line that a member writes. Unless the line is refused, all members get it, including the writer.</summary>
    public void Handle(int player, SpokenMessage request)
    {
        if (clubs.MateOf(player) is not { } own || services.Get<ChatFeature>()?.Rules is not { } rules) return;
        if (rules.Accept(player, request.Message, out var why) is { } message) Say(own.Club, message);
        else if (why.Length > 0)
            line.Send(player, CommunityCommands.SAID, new ClubMessage
            {
                Message = request.Message,
                Reason = why,
                ChatBanUntil = rules.BanOf(player),
            });
    }

    /// <summary>Invites the other members to the player's table. The player's previous invitation ends.</summary>
    public void Call(int player, int game)
    {
        if (clubs.MateOf(player) is not { } own || services.Floor.Find(game) is not { } table || table.Seats.Of(player) is null || !table.Seats.HasRoom) return;
        if (!m_Calls.TryBegin(player)) return;
        foreach (var member in MembersOf(own.Club).Where(line.IsOnline)) table.Invited.Add(member, CALL_OPEN);
        Call(own, game, table.Kind, table.Seats.BuyIns.FirstOrDefault());
        Villager[] free =
        [
            .. MembersOf(own.Club).Select(Villager.Find).OfType<Villager>()
                .Where(villager => !table.Seats.Knows(villager.Id) && !services.Floor.Village.IsHost(villager)),
        ];
        Random.Shared.Shuffle(free);
        // Villagers who are online come first.
        foreach (var villager in free.OrderByDescending(villager => services.Get<SocialFeature>()?.Presence.IsOnline(villager.Id))
            .DistinctBy(static villager => villager.Picture).Take(COME_TO_A_CALL))
            services.Floor.Village.Call(villager, table);
    }

    /// <summary>Invites the members of the host's club to a villager's table.</summary>
    public void Call(int player, VillagerTable table)
    {
        if (clubs.MateOf(table.Host.Id) is not { } host) return;
        // Games offer no seat beside a member who doesn't sit at the table, so the villager's status is sent first.
        services.Get<SocialFeature>()?.Presence.Send(MembersOf(host.Club), host.Player);
        Call(host, table.Id, table.Kind, table.Kind.MinBuyIn);
    }

    /// <summary>
    /// Reports large pots that members have won with a full house or better, if they have shown their cards. Pots in cups aren't reported,
    /// since their chips are worth nothing outside the cup.
    /// </summary>
    public void Count(PlayedHand hand)
    {
        if (!hand.IsForMoney) return;
        var table = services.Floor.Find(hand.Table)?.Kind is { IsForFewChips: false } kind ? kind.LanguageKey : "";
        foreach (var player in hand.Players)
            if (player is { HasWon: true, Category: >= HandCategory.FullHouse }
                && player.Won >= LARGE_POT * hand.BigBlind && clubs.MateOf(player.Player) is { } own)
                Report(own.Club, MessageType.GoodHandWon, player.Player,
                    (TalkArguments.HAND, WinningPlayerData.HAND_NAMES[(int)player.Category]),
                    (TalkArguments.CHIPS, player.Won.ToString("n0", CultureInfo.InvariantCulture)),
                    (TalkArguments.TABLE, table));
    }

    /// <summary>Adds a line about what somebody has done in the club.</summary>
    public void Report(int club, MessageType what, int who, params ReadOnlySpan<(string Name, string Value)> more) =>
        Report(services.Clock.Seconds, club, what, who, more);

    /// <param name="when">When the member did it, in server seconds.</param>
    public void Report(long when, int club, MessageType what, int who, params ReadOnlySpan<(string Name, string Value)> more) =>
        Say(club, Describe(when, what, who, more));

    /// <summary>Whether the chat already has a line of this type and time.</summary>
    public bool Knows(long when, int club, MessageType what) =>
        services.Database.Number($"SELECT count(*) FROM club_line WHERE club = {club} AND type = {(int)what} AND sent_at = {when}") > 0;

    /// <summary>Adds a line about what a member has done to another player, such as a promotion.</summary>
    public void TellOf(int club, MessageType what, int who, int other, params ReadOnlySpan<(string Name, string Value)> more) =>
        Say(club, Describe(services.Clock.Seconds, what, who, [(TalkArguments.RECEIVER, NameOf(other)), .. more]), other);

    /// <param name="about">The player to whom the sender has done something; null for nobody.</param>
    public void Say(int club, Message message, int? about = null)
    {
        var id = services.Database.Number($"""
            INSERT INTO club_line (club, sender, sent_at, type, value, args, about)
            VALUES ({club}, {message.Sender}, {message.Timestamp}, {(int)message.Type}, {message.Value}, {message.Args.ToJson()}, {about}) RETURNING id
            """);
        // Requests to join are deleted last, however old they are, because they are answered in the chat.
        services.Database.Execute($"""
            DELETE FROM club_line WHERE id IN (
                SELECT id FROM club_line WHERE club = {club} ORDER BY type = {(int)MessageType.RequestJoin} DESC, sent_at DESC, id DESC LIMIT -1 OFFSET {KEPT})
            """);
        message.Args[TalkArguments.ID] = $"{id}";
        line.Send(MembersOf(club), CommunityCommands.SAID, new ClubMessage { Message = message });
    }

    /// <summary>Removes a player's lines of this type, for example a request to join that has been answered.</summary>
    public void Remove(int club, MessageType what, int who)
    {
        foreach (var id in services.Database.Query(
            $"DELETE FROM club_line WHERE club = {club} AND type = {(int)what} AND sender = {who} RETURNING id", static row => row.GetInt64(0)))
            line.Send(MembersOf(club), CommunityCommands.LINE_REMOVED, new CommunityLineRemoved { Id = $"{id}" });
    }

    /// <summary>
    /// Deletes older lines that mention a player whose account is being deleted, but contain only the player's name. All other lines by or
    /// about the player contain their number, and are deleted with the account.
    /// </summary>
    public void ForgetPlayer(int player) =>
        services.Database.Execute($"DELETE FROM club_line WHERE about IS NULL AND args ->> {"$." + TalkArguments.RECEIVER} = {NameOf(player)}");

    public void Delete(int club) => services.Database.Execute($"DELETE FROM club_line WHERE club = {club}");

    private void Call(Mate caller, int game, TableKind kind, long buyIn)
    {
        Remove(caller.Club, MessageType.JoinTable, caller.Player);
        Report(caller.Club, MessageType.JoinTable, caller.Player,
            (TalkArguments.GAME, $"{game}"), (TalkArguments.LOCATION, $"{kind.SaloonId}"), (TalkArguments.BUY_IN, $"{(kind.IsForMoney ? 0 : buyIn)}"));
    }

    private Message Describe(long when, MessageType what, int who, ReadOnlySpan<(string Name, string Value)> more)
    {
        var message = new Message("", what) { Sender = who, Timestamp = when, Args = { [TalkArguments.SENDER] = NameOf(who) } };
        if (what == MessageType.CommunityChallengeMVP) message.Args[TalkArguments.BEST] = NameOf(who);
        foreach (var (name, value) in more) message.Args[name] = value;
        return message;
    }

    private static Message Read(SqliteDataReader row)
    {
        var message = new Message(row.GetString(4), (MessageType)row.GetInt32(3))
        { Sender = row.GetInt64(1), Timestamp = row.GetInt64(2), Args = SocketObject.FromJson(row.GetString(5)) };
        message.Args[TalkArguments.ID] = $"{row.GetInt64(0)}";
        return message;
    }

    private IEnumerable<int> MembersOf(int club) => clubs.MatesIn(club).Select(static mate => mate.Player);

    private string NameOf(int player) => services.Get<SocialFeature>()?.People.Find(player)?.Name ?? "";
}
