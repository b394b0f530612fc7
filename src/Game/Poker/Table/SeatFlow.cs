using Quillfern.Engine;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>
/// Handles the server's messages about the seats of a poker table: who sits there, joins, leaves, is away or buys chips again, and who gets a
/// flame or a crown. Also shows the experience that the local player gains.
/// </summary>
internal sealed class SeatFlow
{
    private readonly PokerTable m_Table;

    /// <summary>Seats of players who are away, although the table hasn't shown it yet.</summary>
    private readonly HashSet<int> m_GoingAway = [];

    /// <summary>Whether a description of the room waits to be shown. It replaces all players.</summary>
    private bool m_IsEntering;

    public SeatFlow(PokerTable table)
    {
        m_Table = table;
        var server = table.Server;
        table.Events.OnInterrupted.Add(() =>
        {
            m_GoingAway.Clear();
            m_IsEntering = false;
        });
        server.On(TableCommands.INIT_ROOM, InitRoom);
        server.On<PokerPlayerData>(TableCommands.ON_PLAYER_ADD_TO_SEAT, Join);
        server.On<PokerPlayerRemoveData>(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, Leave);
        server.On<PokerPlayerAwayData>(TableCommands.ON_PLAYER_AWAY, GoAway);
        server.On<PokerPlayerAwayData>(TableCommands.ON_PLAYER_IS_BACK, Back);
        table.ShowEach<RebuyStatusData>(TableCommands.ON_REBUY_STATUS, OfferRebuy, counts: false);
        table.ShowEach<RebuyActivated>(TableCommands.ON_REBUY_ACTIVATED, Rebuy);
        server.On<XpData>(TableCommands.ON_XP_GAINED, GainExperience);
        server.On<PokerPlayerStatusData>(TableCommands.ON_UPDATE_PLAYER_STATUS, Mark);
        server.On<PokerPlayerStatusBatch>(TableCommands.ON_UPDATE_PLAYER_STATUS_BATCH, batch => batch.statusList.ForEach(Mark));
    }

    /// <summary>Raised when the server reports that the local player has left the table.</summary>
    public event Action? UserLeft;

    private TableSeats Seats => m_Table.Seats;
    private PokerEvents Events => m_Table.Events;

    private void InitRoom(SocketObject payload)
    {
        m_Table.IsReady = m_IsEntering = true;
        m_Table.Show("initRoom", step =>
        {
            m_IsEntering = false;
            var room = SocketRecord.Read<PokerRoomData>(payload);
            Seats.Fill(room.seatIndex, room.playerData);
            m_Table.TableCards.Clear();
            m_Table.TableCards.AddRange(room.tableCards);
            m_Table.ShowCards();
            (m_Table.Pot, m_Table.UserBets) = (room.potSize, room.handBetAmount);
            if (room.smallBlind > 0) (m_Table.SmallBlind, m_Table.BigBlind) = (room.smallBlind, room.bigBlind);
            m_Table.HandNumber = room.roundsStarted;
            if (m_Table.LastHand?.HandNumber != (room.potSize > 0 ? room.roundsStarted - 1 : room.roundsStarted)) m_Table.LastHand = null;
            m_Table.HasBegun |= room.tourneyStarted;
            (m_Table.HandGain, m_Table.IsHandVoid) = (room.handGain, room.isHandVoid);
            if (Seats.User is not { IsRebuying: true }) m_Table.SeatEndsAt = null;
            if (room.dealer >= 0) room.convertedDealerSeatIndex = Seats.PlaceOf(room.dealer);
            Events.UsersUpdated();
            if (room.turnData is { } turn) m_Table.Complete(turn);
            if (room.turnData is { } own && own.ServerSeatIndex == Seats.UserSeat) m_Table.BeginTurn(own.TurnTime);
            else m_Table.EndTurn();
            Events.InitRoom(step, room);
            Events.Entered();
            if (Seats.User is { IsRebuying: true }) Events.RebuyOffered(new());
            m_Table.Server.RequestSeat(0);
        });
    }

    /// <summary>
    /// Adds a player who has sat down, without waiting for earlier messages. But first, the table shows how the last player has left the
    /// seat.
    /// </summary>
    private void Join(PokerPlayerData player)
    {
        if (!m_Table.IsReady) return;
        if (!m_IsEntering && Seats.At(player.ServerSeatIndex) is null) m_Table.Join(player);
        else m_Table.Show("UserJoined", step =>
        {
            m_Table.Join(player);
            step.End();
        }, counts: false);
    }

    private void Leave(PokerPlayerRemoveData gone)
    {
        if (gone.index == Seats.UserSeat && m_Table.IsReady)
        {
            if (Seats.User is { } user) Seats.Remove(user);
            UserLeft.Raise();
            return;
        }
        m_Table.Show("UserLeft", step => m_Table.Leave(step, gone.index), counts: false);
    }

    private void GoAway(PokerPlayerAwayData away)
    {
        m_GoingAway.Add(away.ServerSeatIndex);
        m_Table.Show("playerIsAway", step => Away(step, away));
    }

    private void Away(TableStep step, PokerPlayerAwayData away)
    {
        // The player may already be back, since that message doesn't wait for earlier ones to be shown.
        if (!m_GoingAway.Remove(away.ServerSeatIndex) || Seats.At(away.ServerSeatIndex) is not { } player)
        {
            step.End();
            return;
        }
        player.IsAway = true;
        Events.PlayerIsAway(step, player);
    }

    private void Back(PokerPlayerAwayData back)
    {
        m_GoingAway.Remove(back.ServerSeatIndex);
        if (Seats.At(back.ServerSeatIndex) is { } player) m_Table.Return(player);
    }

    private void OfferRebuy(TableStep step, RebuyStatusData offer)
    {
        if (Seats.User is { } user)
        {
            user.IsRebuying = true;
            m_Table.SeatEndsAt = offer.timeLeft > 0 ? Stage.Current.Time.Real + offer.timeLeft : null;
            Events.RebuyOffered(offer);
        }
        step.End();
    }

    private void Rebuy(TableStep step, RebuyActivated rebuy)
    {
        if (Seats.At(rebuy.seat) is not { } player)
        {
            step.End();
            return;
        }
        player.IsRebuying = false;
        if (player == Seats.User) m_Table.SeatEndsAt = null;
        player.UserBuyin += rebuy.buyin;
        player.UserChips = rebuy.buyin;
        Events.RebuyActivated(step, player);
    }

    /// <summary>
    /// Queues the flame or the crown of a player, so that it doesn't appear before earlier events. Later events don't wait for it.
    /// </summary>
    private void Mark(PokerPlayerStatusData mark)
    {
        if (mark.type is not (PokerPlayerStatusData.ON_FIRE or PokerPlayerStatusData.CHIP_LEADER)) return;
        m_Table.Show("updatePlayerStatus", step =>
        {
            if (Seats.At(mark.index) is { } player) Events.PlayerStatus(mark, player);
            step.End();
        }, counts: false);
    }

    private void GainExperience(XpData gained)
    {
        if (gained.xpForPlacement) m_Table.PlacementExperience = gained.xpAdded;
        UserManager.Instance.Information.ShowGained(gained.xpAdded, m_Table.GameId, gained.xpForPlacement);
    }
}
