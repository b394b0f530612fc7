using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Shared.Players;

/// <summary>A player's social connection.</summary>
public sealed class SocialPlayer(string address, HttpPlayer player) : LinePlayer(address, player, SocialCommands.ZONE)
{
    /// <summary>The name under which changes in the buddy list are in <see cref="LinePlayer.Received"/>.</summary>
    private const string BUDDIES = "buddies";

    private readonly BuddyList m_Buddies = new();

    public async Task Join()
    {
        await LogIn();
        await Wait(SocialCommands.ON_ZONE_JOINED);
        await Ask(SocialCommands.JOIN_SERVER);
        await Wait(SocialCommands.ON_SERVER_JOINED);
    }

    /// <summary>Sends a request to the server. An invitation to a table is a message to the friend.</summary>
    public override Task Ask(string command, SocketRecord? record = null) => record is GameInviteRequest call
        ? Send(new BuddyMessage(command, call.ToSocketObject()) { Receiver = call.recipient })
        : base.Ask(command, record);

    public bool IsFriend(int id) => m_Buddies.Find($"{id}") is not null;

    /// <summary>Returns a friend's status, as far as this player knows it. Null if the friend is offline.</summary>
    public SFSGameServerUser? Friend(int id) =>
        m_Buddies.Find($"{id}") is { IsOnline: true } buddy ? SocketRecord.Read<FriendVariables>(buddy.Variables).ToUser(id) : null;

    /// <summary>Waits until a friend is online and has this status.</summary>
    public async Task<SFSGameServerUser> WaitForFriend(int id, Func<SFSGameServerUser, bool>? fits = null)
    {
        while (Friend(id) is not { } friend || fits?.Invoke(friend) == false) await Wait(BUDDIES);
        return Friend(id)!;
    }

    /// <summary>Messages from friends get one more key, "sender".</summary>
    protected override ExtensionMessage? ToCall(Envelope message)
    {
        if (message is SystemMessage change) return m_Buddies.Apply(change).Count > 0 ? new(BUDDIES, []) : null;
        if (message is not BuddyMessage said) return base.ToCall(message);
        said.Data["sender"] = said.Sender;
        return new(said.Text, said.Data);
    }
}
