using Quillfern.Engine;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>
/// Handles the server's messages about a blackjack table. Each message first changes the stacks and the hands, and is then shown at the
/// table.
/// </summary>
internal sealed class BlackjackController
{
    private readonly BlackjackTable m_Table;
    private readonly BlackjackClientServerServiceComponent m_Server;
    private readonly ServerWatch m_Watch;

    /// <summary>The room in which the local player doesn't have a seat yet. Null once they have one.</summary>
    private BlackjackRoomData? m_Unseated;

    public BlackjackController(BlackjackTable table, BlackjackClientServerServiceComponent server, ServerWatch watch)
    {
        (m_Table, m_Server, m_Watch) = (table, server, watch);
        Events.OnTurnOver.Add(() => m_Table.OpenStakes = []);
        // When the player buys chips, the server stops counting them as idle.
        Events.OnToppedOff.Add((_, _) => m_Table.IsLastChance = false);
        server.On<BlackjackRoomData>(TableCommands.INIT_ROOM, room =>
        {
            m_Table.IsReady = true;
            m_Table.Show("initRoom", step => InitRoom(step, room));
        });
        server.On<PokerPlayerData>(TableCommands.ON_PLAYER_ADD_TO_SEAT, player =>
            m_Table.Show("UserJoined", step => Join(step, player), counts: false));
        server.On<BlackjackPlayerLeaveData>(BlackjackCommands.ON_PLAYER_LEAVES, Leave);
        server.On<EmptyRecord>(TableCommands.ON_EXIT_ROOM_REQUEST, _ => Events.ExitQuestion());
        server.On<RebuyStatusData>(TableCommands.ON_REBUY_STATUS, refused => Events.ShortOfChips(refused.missedBuyin));
        Queue<BlackjackAskBetData>(BlackjackCommands.ON_ASK_BET, AskBet);
        Queue<BlackjackBetPlacedData>(BlackjackCommands.ON_BET_PLACED, (step, update) => Lay(step, update.hand, update.hand.amountBet, Events.BetPlaced));
        Queue<BlackjackRoundData>(BlackjackCommands.ON_INIT_ROUND, (step, round) =>
        {
            SetHands(round.Hands);
            Events.InitRound(step, round);
        });
        Queue<BlackjackNextDecisionData>(BlackjackCommands.ON_NEXT_ACTION, NextDecision);
        Queue<BlackjackDecisionData>(BlackjackCommands.ON_STAND, (step, update) => Lay(step, update.newHand, 0, Events.StandDecision));
        Queue<BlackjackDecisionData>(BlackjackCommands.ON_HIT, (step, update) => Lay(step, update.newHand, 0, Events.HitDecision));
        Queue<BlackjackDecisionData>(BlackjackCommands.ON_DOUBLE, (step, update) => Lay(step, update.newHand, update.newHand.amountBet / 2, Events.DoubleDecision));
        Queue<BlackjackSplitData>(BlackjackCommands.ON_SPLIT, Split);
        Queue<BlackjackDecisionData>(BlackjackCommands.ON_DEALER_CARDS, (step, update) =>
        {
            m_Table.Hands[update.newHand.id] = update.newHand;
            m_Table.AwaitsResult = m_Table.MayUserWin;
            Events.DealerCards(step, update.newHand);
        });
        Queue<BlackjackEndRoundData>(BlackjackCommands.ON_END_ROUND, EndRound);
        Queue<BlackjackUpdatePlayerChipsData>(BlackjackCommands.ON_UPDATE_PLAYER_CHIPS, UpdateChips);
    }

    /// <summary>
    /// Raised when the server reports that the local player has left the table, or has lost their seat because they haven't bet for too long.
    /// </summary>
    public event Action<BlackjackPlayerLeaveData>? UserLeft;

    private TableSeats Seats => m_Table.Seats;
    private BlackjackEvents Events => m_Table.Events;

    private void Queue<T>(string command, Action<TableStep, T> play) where T : SocketRecord, new() =>
        m_Server.On<T>(command, update => m_Table.Show(command, step =>
        {
            m_Watch.Clear();
            // Before the player has a seat, nobody's seat is known.
            if (m_Unseated is null) play(step, update);
            else step.End();
        }));

    private void InitRoom(TableStep step, BlackjackRoomData room)
    {
        if (room.Players.Find(static player => UserManager.Instance.IsUser(player.UserID)) is not { } own)
        {
            // The server may describe the room before it seats the player. They are then introduced like anybody else who sits down.
            m_Unseated = room;
            step.End();
            return;
        }
        m_Unseated = null;
        Seats.Fill(own.ServerSeatIndex, room.Players.Where(static player => player.UserID != PokerPlayerData.NOBODY));
        SetHands(room.Hands);
        m_Table.IsPrivate = room.gamePrivacyLevel == BlackjackRoomData.PRIVATE;
        (m_Table.HandGain, m_Table.IsHandVoid) = (room.handGain, room.isHandVoid);
        Events.UsersUpdated();
        Events.InitRoom(step, room);
        Events.Entered();
    }

    private void Join(TableStep step, PokerPlayerData player)
    {
        if (m_Unseated is { } room)
        {
            room.Players.Add(player);
            InitRoom(step, room);
            return;
        }
        if (player.UserID != PokerPlayerData.NOBODY) m_Table.Join(player);
        step.End();
    }

    private void Leave(BlackjackPlayerLeaveData gone)
    {
        if (gone.index != Seats.UserSeat || !m_Table.IsReady)
        {
            m_Table.Show("LeaveGame", step =>
            {
                m_Unseated?.Players.RemoveAll(player => player.ServerSeatIndex == gone.index);
                // The player's bets stay with the house.
                foreach (var hand in m_Table.HandsOf(gone.index).ToArray()) m_Table.Hands.Remove(hand.id);
                m_Table.Leave(step, gone.index);
            }, counts: false);
            return;
        }
        if (Seats.User is { } user) Seats.Remove(user);
        UserLeft.Raise(gone);
    }

    private void AskBet(TableStep step, BlackjackAskBetData asked)
    {
        Seats.BeginHand();
        m_Table.Hands.Clear();
        (m_Table.OpenStakes, m_Table.IsLastChance) = (asked.bets, asked.isLastChance);
        m_Table.IsRoundOver = m_Table.AwaitsResult = m_Table.IsBetSent = false;
        foreach (var player in Seats.Players)
            if (!player.IsClientUser && player.ServerSeatIndex < asked.playersChips.Count) player.UserChips = asked.playersChips[player.ServerSeatIndex];
        m_Watch.Expect(asked.decisionTime + 1);
        Events.UserNeeded();
        m_Table.BeginTurn(asked.decisionTime);
        Events.AskBet(step, asked);
    }

    private void NextDecision(TableStep step, BlackjackNextDecisionData asked)
    {
        if (Seats.At(asked.index) is not { } player)
        {
            m_Table.Skip(step, asked.index);
            return;
        }
        m_Watch.Expect(asked.decisionTime + 1);
        if (player.IsClientUser)
        {
            m_Table.Answer = null;
            Events.UserNeeded();
            m_Table.BeginTurn(asked.decisionTime);
        }
        else m_Table.EndTurn();
        Events.NextDecision(step, asked, player);
    }

    /// <param name="paid">The chips that the player has added to their bet.</param>
    private void Lay(TableStep step, BlackjackHandData hand, long paid, Action<TableStep, BlackjackHandData, PokerPlayerData> show)
    {
        if (Seats.At(hand.playerIndex) is not { } player)
        {
            m_Table.Skip(step, hand.playerIndex);
            return;
        }
        player.UserChips -= paid;
        m_Table.Hands[hand.id] = hand;
        if (player.IsClientUser) m_Table.EndTurn();
        show(step, hand, player);
    }

    private void Split(TableStep step, BlackjackSplitData split)
    {
        m_Table.Hands[split.hand1.id] = split.hand1;
        Lay(step, split.hand2, split.hand2.amountBet, (_, _, player) => Events.SplitDecision(step, split, player));
    }

    private void EndRound(TableStep step, BlackjackEndRoundData end)
    {
        m_Table.IsRoundOver = true;
        step.WhenOver(() => m_Table.AwaitsResult = false);
        foreach (var hand in end.hands)
        {
            m_Table.Hands[hand.id] = hand;
            if (Seats.At(hand.playerIndex) is not { } player) continue;
            player.UserChips += hand.amountWon;
            if (player.IsClientUser && hand.xpWon > 0) UserManager.Instance.Information.ShowGained(hand.xpWon, m_Table.GameId);
        }
        if (m_Table.IsUserIn) Events.UserPlayed(step, m_Table.HandsOf(Seats.UserSeat).Any(static hand => hand.amountWon >= hand.amountBet));
        Events.EndRound(step, end.hands);
    }

    private void UpdateChips(TableStep step, BlackjackUpdatePlayerChipsData update)
    {
        if (Seats.At(update.playerIndex) is { } player)
        {
            player.UserChips = update.chips;
            // The server has refused the bet.
            if (player.IsClientUser) m_Table.IsBetSent = false;
            Events.ChipsUpdated(player);
        }
        step.End();
    }

    private void SetHands(IEnumerable<BlackjackHandData> hands)
    {
        m_Table.EndTurn();
        m_Table.IsRoundOver = m_Table.AwaitsResult = m_Table.IsBetSent = false;
        m_Table.Hands.Clear();
        foreach (var hand in hands) m_Table.Hands[hand.id] = hand;
    }
}
