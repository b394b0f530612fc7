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

    private readonly Pauses<(int From, int To)> m_Pauses = new(clock, PAUSE);

    public void Invite(int player, GameInviteRequest call)
    {
        var table = social.Presence.TablesOf(player).FirstOrDefault(table => $"{table.Id}" == call.gameId);
        if (table is null || !table.Seats.HasRoom || table.Seats.Knows(call.recipient) || !friends.AreFriends(player, call.recipient)) return;
        if (!m_Pauses.TryBegin((player, call.recipient))) return;
        if (Villager.Find(call.recipient) is { } villager) village.Call(villager, table);
        else Tell(call.recipient, player, table.Id, table.Kind, table.Seats.BuyIns.FirstOrDefault());
    }

    /// <summary>A villager keeps a seat for a friend.</summary>
    public void Call(int player, Outing table)
    {
        // Who doesn't see him there doesn't believe him.
        social.Presence.Tell([player], table.Host.Id);
        Tell(player, table.Host.Id, table.Id, table.Kind, table.Kind.MinBuyIn);
    }

    private void Tell(int player, int caller, int table, TableKind kind, long buyIn) => social.Line.Tell(player, FriendEvents.GAME_INVITE, new GameInvite
    {
        sender = caller,
        gameId = $"{table}",
        gameType = kind.Saloon,
        locationId = kind.SaloonId,
        buyin = kind.IsForMoney ? 0 : buyIn,
    });
}
