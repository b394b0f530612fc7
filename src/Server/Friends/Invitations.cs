using Quillfern.Protocol.Friends;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Friends;

/// <summary>Calls from one friend to another to come to a table. What can't be done is passed over in silence.</summary>
internal sealed class Invitations(FriendStore friends, SocialFeature social, Village village, ServerClock clock)
{
    private const long PAUSE = 10;

    /// <summary>So long a call can be followed.</summary>
    private const long OPEN = 30;

    private readonly Pauses<(int From, int To)> m_Pauses = new(clock, PAUSE);
    private readonly Dictionary<(int From, int To), GameInvite> m_Told = [];

    public void Invite(int player, GameInviteRequest call)
    {
        var table = social.Presence.TablesOf(player).FirstOrDefault(table => $"{table.Id}" == call.gameId);
        if (table is null || !table.Seats.HasRoom || table.Seats.Knows(call.recipient) || !friends.AreFriends(player, call.recipient)) return;
        if (!m_Pauses.TryBegin((player, call.recipient))) return;
        if (Villager.Find(call.recipient) is { } villager) village.Call(villager, table);
        else SendInvite(call.recipient, player, table.Id, table.Kind, table.Seats.BuyIns.FirstOrDefault());
    }

    /// <summary>A villager keeps a seat for a friend.</summary>
    public void Call(int player, VillagerTable table)
    {
        // Who doesn't see him there doesn't believe him.
        social.Presence.Send([player], table.Host.Id);
        SendInvite(player, table.Host.Id, table.Id, table.Kind, table.Kind.MinBuyIn);
    }

    /// <summary>To who has a new line, and may have missed a call on the old one.</summary>
    public void Repeat(int player)
    {
        foreach (var (who, _) in m_Told.Where(told => clock.HasCome(clock.Due(told.Value.calledAt, OPEN))).ToArray()) m_Told.Remove(who);
        foreach (var (who, call) in m_Told)
            if (who.To == player) social.Line.Send(player, FriendEvents.GAME_INVITE, call);
    }

    private void SendInvite(int player, int caller, int table, TableKind kind, long buyIn) =>
        social.Line.Send(player, FriendEvents.GAME_INVITE, m_Told[(caller, player)] = new GameInvite
        {
            sender = caller,
            gameId = $"{table}",
            gameType = kind.Saloon,
            locationId = kind.SaloonId,
            buyin = kind.IsForMoney ? 0 : buyIn,
            calledAt = clock.Seconds,
        });
}
