using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Missions;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Chat;

/// <summary>The chats at tables and between friends, and the rules for all chats.</summary>
public sealed class ChatFeature : Feature
{
    private readonly Services m_Services;
    private readonly MuteStore m_Mutes;
    private readonly PrivateTalk m_Private;
    private readonly VillageLetters m_Letters;

    public ChatFeature(Services services)
    {
        var social = services.Get<SocialFeature>() ?? throw new InvalidOperationException("Chats need the social connection.");
        var friends = services.Get<FriendsFeature>() ?? throw new InvalidOperationException("Chats need friends.");
        services.Get<ItemsFeature>()?.Catalogue.Add([.. ChatItems.All]);
        m_Services = services;
        Rules = new(services);
        m_Mutes = new(services.Database, social.People);
        var store = new PrivateChatStore(services.Database, services.Clock);
        m_Private = new(social.Line, friends, Rules, m_Mutes, store);
        m_Letters = new(services, social, m_Private, store, Rules, m_Mutes);
    }

    public override string Name => "chat";

    public override IReadOnlyList<string> Storage => [ChatRules.Storage, MuteStore.Storage, .. PrivateChatStore.Storage];

    /// <summary>What players may write. Features with chats of their own use these rules, too.</summary>
    public ChatRules Rules { get; }

    public override void Begin()
    {
        m_Private.Begin();
        m_Services.Get<SocialFeature>()?.People.HasMuted = m_Mutes.HasMuted;
    }

    public override void Open() => m_Letters.Open();

    public override void AddTo(Commands commands)
    {
        commands.On<MutePlayer, PlayerMuted>((call, request) =>
        {
            m_Mutes.Mute(call.PlayerId, request.UserId);
            return new() { Players = m_Mutes.Of(call.PlayerId) };
        });
        commands.On<UnmutePlayer, PlayerUnmuted>((call, request) =>
        {
            m_Mutes.Unmute(call.PlayerId, request.UserId);
            return new() { Players = m_Mutes.Of(call.PlayerId) };
        });
    }

    public override void AddGameData(Account player, JsonObject gameData) =>
        new ChatLimits { BannedUntil = Rules.BanOf(player.Id), Muted = m_Mutes.Of(player.Id) }.AddTo(gameData);

    public override void Audit(int player, JsonObject ledger)
    {
        ledger["chatBan"] = Rules.BanOf(player);
        ledger["muted"] = new JsonArray([.. m_Mutes.Of(player).Select(static muted => muted.UserId).Order().Select(static id => (JsonNode)id)]);
    }

    /// <summary>
    /// Handles what a player writes at a table. Unless the message is refused, everybody at the table gets it, the writer included.
    /// </summary>
    public override bool Handle(Table table, Seat seat, string command, SocketObject payload)
    {
        var answer = command switch
        {
            TableChatCommands.SEND => TableChatCommands.RECEIVED,
            TableChatCommands.SEND_AT_BLACKJACK => TableChatCommands.RECEIVED_AT_BLACKJACK,
            _ => null,
        };
        if (answer is null) return false;
        var spoken = SocketRecord.Read<SpokenMessage>(payload).Message;
        if (Rules.Accept(seat.PlayerId, spoken, out var why) is { } message)
        {
            table.Announcer.SendAtOnce(answer, new ChatMessage { Message = message });
            // The server trusts the client that the message is a greeting. A player who wanted to cheat could just as easily send a real
            // greeting.
            if (spoken.Args.Text(TableChatCommands.SAY) == TableChatCommands.HI)
                m_Services.Get<MissionsFeature>()?.Count(seat.PlayerId, (MissionKeywords.SAY_HELLO, 1));
        }
        else if (why.Length > 0)
            seat.Line?.SendWhenReady(
                table.Message(answer, new ChatMessage { Message = spoken, Reason = why, ChatBanUntil = Rules.BanOf(seat.PlayerId) }));
        return true;
    }

    /// <summary>
    /// Stops a player from writing until the given time, or ends the ban. Either way, the player's game is told immediately.
    /// </summary>
    /// <param name="until">Server seconds; 0 ends the ban.</param>
    private void Ban(int player, long until)
    {
        Rules.Ban(player, until);
        m_Private.SendAll(player);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        switch (name)
        {
            case "chatBan": Ban(order.Int("userId"), order.Long("until")); return [];
            case "say":
                m_Private.Say(order.Int("to"), new Message(order.Text("value"), (MessageType)order.Int("type"))
                { Sender = order.Int("from"), Timestamp = m_Services.Clock.Seconds }); return [];
            default: return null;
        }
    }
}
