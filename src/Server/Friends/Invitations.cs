using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>
/// Invitations from one friend to another to join a table. An invitation that isn't possible is ignored without an answer.
/// </summary>
internal sealed class Invitations(FriendStore friends, SocialFeature social, Village village, ServerClock clock)
{
    private const long PAUSE = 10;

    /// <summary>How long an invitation is valid, in seconds.</summary>
    private const long OPEN = 30;

    private readonly Pauses<(int From, int To)> m_Pauses = new(clock, PAUSE);
    private readonly Dictionary<(int From, int To), GameInviteRequest> m_Sent = [];

    public void Invite(int player, GameInviteRequest call)
    {
        var table = social.Presence.TablesOf(player).FirstOrDefault(table => $"{table.Id}" == call.gameId);
        if (table is null || !table.Seats.HasRoom || table.Seats.Knows(call.recipient) || !friends.AreFriends(player, call.recipient)) return;
        if (!m_Pauses.TryBegin((player, call.recipient))) return;
        if (Villager.Find(call.recipient) is { } villager) village.Call(villager, table);
        else table.Invited.Add(call.recipient, OPEN);
        SendInvite(call.recipient, player, table.Id);
    }

    /// <summary>Sends a player the invitation of a villager who keeps a seat for them.</summary>
    public void Call(int player, VillagerTable table) => SendInvite(player, table.Host.Id, table.Id);

    /// <summary>
    /// Sends the invitations that are still valid to a player who has connected again and may have missed them. Those from friends who have left
    /// the table since, or whose table is full, aren't sent again.
    /// </summary>
    public void Repeat(int player)
    {
        foreach (var (who, _) in m_Sent.Where(invitation => clock.HasCome(clock.Due(invitation.Value.calledAt, OPEN))).ToArray()) m_Sent.Remove(who);
        foreach (var (who, call) in m_Sent)
            if (who.To == player && social.Presence.HasSeatBeside(who.From, call.gameId)) social.Line.Send([player], MessageOf(who.From, call));
    }

    private void SendInvite(int player, int caller, int table)
    {
        var call = m_Sent[(caller, player)] = new() { recipient = player, gameId = $"{table}", calledAt = clock.Seconds };
        // The player's game finds the table in the caller's status. The caller's game gets its own message back.
        social.Presence.Send([player], caller);
        social.Line.Send([player, caller], MessageOf(caller, call));
    }

    private static BuddyMessage MessageOf(int caller, GameInviteRequest call) =>
        new(FriendEvents.GAME_INVITE, call.ToSocketObject()) { Sender = caller };
}
