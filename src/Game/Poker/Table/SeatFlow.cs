using Quillfern.Engine;
using Quillfern.Game.Tables;
using Quillfern.GameBase.Core.Player;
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
        server.OnInitGameStateData += InitRoom;
        server.OnPlayerAddedToSeat += Join;
        server.OnPlayerRemovedFromSeat += Leave;
        server.OnPlayerIsAway += GoAway;
        server.OnPlayerIsBack += payload => Back(new PokerPlayerAwayData(payload));
        server.OnRebuyStatus += payload => m_Table.Show("onRebuyStatus", step => OfferRebuy(step, new RebuyStatusData(payload)), counts: false);
        server.OnRebuyActivated += payload => m_Table.Show("rebuy_activated", step => Rebuy(step, new RebuyActivated(payload)));
        server.OnGainedXp += GainExperience;
        server.OnUpdatePlayerStatus += Mark;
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
            var room = new PokerRoomData(payload);
            Seats.Fill(room.seatIndex, room.playerData);
            m_Table.TableCards.Clear();
            m_Table.TableCards.AddRange(room.tableCards);
            m_Table.ShowCards();
            (m_Table.Pot, m_Table.UserBets) = (room.potSize, room.handBetAmount);
            if (room.smallBlind > 0) (m_Table.SmallBlind, m_Table.BigBlind) = (room.smallBlind, room.bigBlind);
            m_Table.HasBegun |= room.tourneyStarted;
            (m_Table.HandGain, m_Table.IsHandVoid) = (room.handGain, room.isHandVoid);
            if (room.dealer >= 0) room.convertedDealerSeatIndex = Seats.PlaceOf(room.dealer);
            Events.UsersUpdated();
            if (room.turnData is { } turn && turn.ServerSeatIndex == Seats.UserSeat)
            {
                m_Table.CompleteTime(turn);
                m_Table.BeginTurn(turn.TurnTime);
            }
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
    private void Join(SocketObject payload)
    {
        if (!m_Table.IsReady) return;
        var player = new PokerPlayerData(payload);
        if (!m_IsEntering && Seats.At(player.ServerSeatIndex) is null) m_Table.Join(player);
        else m_Table.Show("UserJoined", step =>
        {
            m_Table.Join(player);
            step.End();
        }, counts: false);
    }

    private void Leave(SocketObject payload)
    {
        var gone = new PokerPlayerRemoveData(payload);
        if (gone.index == Seats.UserSeat && m_Table.IsReady)
        {
            if (Seats.User is { } user) Seats.Remove(user);
            UserLeft?.Invoke();
            return;
        }
        m_Table.Show("UserLeft", step => m_Table.Leave(step, gone.index), counts: false);
    }

    private void GoAway(SocketObject payload)
    {
        var away = new PokerPlayerAwayData(payload);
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
    private void Mark(SocketObject payload)
    {
        var mark = new PokerPlayerStatusData(payload);
        if (mark.type is not (PokerPlayerStatusData.ON_FIRE or PokerPlayerStatusData.CHIP_LEADER)) return;
        m_Table.Show("updatePlayerStatus", step =>
        {
            if (Seats.At(mark.index) is { } player) Events.PlayerStatus(mark, player);
            step.End();
        }, counts: false);
    }

    private void GainExperience(SocketObject payload)
    {
        var gained = new XpData(payload);
        if (gained.xpForPlacement) m_Table.PlacementExperience = gained.xpAdded;
        UserManager.Instance.Information.ShowGained(gained.xpAdded, m_Table.GameId, gained.xpForPlacement);
    }
}
