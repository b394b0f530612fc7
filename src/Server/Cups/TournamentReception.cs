using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>
/// Seats the players of a tournament and lets them leave. Once the tournament has begun, the reception removes nobody for being away.
/// </summary>
public sealed class TournamentReception(TournamentTable table, TableServices services) : PokerReception(table, services)
{
    private readonly HashSet<int> m_GivenUp = [];

    /// <summary>Whether all players have had no connection for a long time.</summary>
    public bool IsDeserted => table.Seats.Humans.All(seat => m_GivenUp.Contains(seat.PlayerId));

    /// <summary>Seats a player. If their game ended while they were away, they see the table once more, and their result.</summary>
    public override Seat Sit(TableLine line, bool topsOff)
    {
        if (table.Podium.Of(line.PlayerId) is not { } result) return base.Sit(line, topsOff: false);
        var player = Services.Accounts.Get(line.PlayerId);
        var seat = new Seat(result.Placing.Seat, player.Id, player.Nickname, player.Level, 0);
        line.Send(table.Message(TableCommands.INIT_ROOM, table.RoomFor(seat, 0)));
        table.Podium.SendResult(seat, line);
        return seat;
    }

    /// <summary>
    /// Lets a player leave. Before the tournament begins, leaving costs nothing. Later, they get the lowest place that is still free, with
    /// its prize.
    /// </summary>
    public override void Leave(Seat seat)
    {
        if (!table.HasBegun)
        {
            base.Leave(seat);
            return;
        }
        table.GiveUp(seat);
        var line = seat.Line;
        StandUp(seat);
        if (line is not null) table.Podium.SendResult(seat, line);
    }

    /// <summary>Frees the seat of a player without a connection, so that the tournament can begin. They have paid nothing.</summary>
    public void StopWaitingFor(Seat seat) => Remove(seat);

    protected override void Welcome(Seat seat, TableLine line, long deducted)
    {
        m_GivenUp.Remove(seat.PlayerId);
        base.Welcome(seat, line, 0);
    }

    protected override void GiveUp(Seat seat)
    {
        if (!table.HasBegun) Remove(seat);
        else if (m_GivenUp.Add(seat.PlayerId)) table.Wake();
    }

    protected override string WhyLost(Seat seat) => LostSeats.BEFORE_START;

    protected override void SumUp(Seat seat, PokerPlayerRemoveData leaving) => leaving.finalPosition = table.PlaceOf(seat) ?? 0;
}
