using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Chat;

/// <summary>Letters between friends. The writer sees his own line when it comes back.</summary>
internal sealed class PrivateTalk(Services services, SocialLine line, FriendsFeature friends, ChatRules rules, MuteStore mutes)
{
    /// <summary>Villagers are no great writers.</summary>
    private const long BETWEEN_ANSWERS = 60;

    private readonly PrivateChatStore m_Store = new(services.Database, services.Clock);
    private readonly Dictionary<(int Villager, int Player), long> m_Answered = [];

    public void Begin()
    {
        line.On<EmptyRecord>(PrivateChatCommands.INIT, (player, _) =>
            line.Tell(player, PrivateChatCommands.INIT, new PrivateChats { ChatBanUntil = rules.BanOf(player), Chats = m_Store.Of(player) }));
        line.On<SendPrivateChatMessage>(PrivateChatCommands.SEND, Send);
        line.On<MarkPrivateChatAsRead>(PrivateChatCommands.MARK_AS_READ, (player, request) => m_Store.Read(player, (int)request.ReceiverUserId));
        friends.Parted += m_Store.Forget;
    }

    /// <summary>Stores a line, and tells it to both.</summary>
    public void Say(int receiver, Message message)
    {
        m_Store.Add(receiver, message);
        line.Tell([(int)message.Sender, receiver], PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived
        {
            IsDone = true,
            ReceiverUserId = receiver,
            Message = message,
        });
    }

    private void Send(int player, SendPrivateChatMessage request)
    {
        var receiver = (int)request.ReceiverUserId;
        if (!friends.AreFriends(player, receiver)) return;
        var why = mutes.HasMuted(receiver, player) ? ChatRefusal.MUTED : "";
        var message = why.Length == 0 ? rules.Take(player, request.Message, out why) : null;
        if (message is not null)
        {
            Say(receiver, message);
            if (Villager.Find(receiver) is { } villager) Answer(villager, player);
        }
        else if (why.Length > 0) line.Tell(player, PrivateChatCommands.RECEIVED, new PrivateChatMessageReceived
        {
            Reason = why,
            ChatBanUntil = rules.BanOf(player),
            ReceiverUserId = receiver,
            Message = request.Message,
        });
    }

    private void Answer(Villager villager, int player)
    {
        if (m_Answered.TryGetValue((villager.Id, player), out var last) && services.Clock.Due(last, BETWEEN_ANSWERS) > services.Clock.Seconds) return;
        m_Answered[(villager.Id, player)] = services.Clock.Seconds;
        GameLoop.Start(async () =>
        {
            await services.Clock.Wait(TimeSpan.FromSeconds(Random.Shared.Next(4, 13)));
            if (!friends.AreFriends(villager.Id, player) || mutes.HasMuted(player, villager.Id) || rules.SmallTalk(Random.Shared) is not { } answer) return;
            (answer.Sender, answer.Timestamp) = (villager.Id, services.Clock.Seconds);
            services.Database.Atomically(() => Say(player, answer));
        });
    }
}
