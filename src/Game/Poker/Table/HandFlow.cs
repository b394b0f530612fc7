using Quillfern.Game.Tables;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>
/// Handles the server's messages about a hand. Each message first changes the players and the cards, and is then shown at the table.
/// </summary>
internal sealed class HandFlow
{
    private readonly PokerTable m_Table;
    private readonly ServerWatch m_Watch;
    private bool m_IsDivided;

    public HandFlow(PokerTable table, ServerWatch watch)
    {
        (m_Table, m_Watch) = (table, watch);
        var server = table.Server;
        server.OnDealerIndex += payload => Show("dealer_index", payload, DealerIndex);
        server.OnNewHandStarted += payload => Show("newHandStarted", payload, NewHand);
        server.OnDealPlayerCards += payload => Show("deal_cards", payload, Deal);
        server.OnPlayersTurnStart += payload => Show("TurnStart", payload, TurnStart);
        server.OnPlayerMove += payload => Show("Move", payload, Move);
        server.OnNewRound += payload => Show("new_round", payload, NewRound);
        server.OnPlayerCardsRevealed += payload => Show("player_cards_revealed", payload, Reveal, counts: false);
        server.OnShowOrHideCards += payload => Show("showorhidecards", payload, ShowOrHide);
        server.OnDevideWinnings += payload => Show("devide_win", payload, Divide);
    }

    private TableSeats Seats => m_Table.Seats;
    private PokerEvents Events => m_Table.Events;

    private void Show(string name, SocketObject payload, Action<TableStep, SocketObject> play, bool counts = true) =>
        m_Table.Show(name, step => play(step, payload), counts);

    private void DealerIndex(TableStep step, SocketObject payload) =>
        Events.DealerIndex(step, new PokerDealerIndexData(payload).dealerIndex is >= 0 and var seat ? Seats.PlaceOf(seat) : -1);

    private void NewHand(TableStep step, SocketObject payload)
    {
        var hand = new PokerNewHandData(payload);
        Seats.BeginHand();
        foreach (var player in Seats.Players)
        {
            (player.CurrentBetAmount, player.IncreasedBetAmount) = (0, 0);
            (player.UserHasFolded, player.HasCards) = (false, false);
            player.UserCards.Clear();
            player.LastMove = null;
        }
        foreach (var (seat, chips) in hand.playerData)
            if (Seats.At(seat) is { } player) player.UserChips = chips;
        m_Table.TableCards.Clear();
        (m_Table.Pot, m_Table.UserBets) = (0, 0);
        m_IsDivided = false;
        m_Table.HasBegun = true;
        m_Table.ShowCards();
        m_Table.EndTurn();
        Events.NewHandStarted(step, hand);
    }

    private void Deal(TableStep step, SocketObject payload)
    {
        var deal = new PokerCardsData(payload);
        if (Seats.At(deal.playerIndex) is { } own) own.UserCards = deal.cards;
        foreach (var player in Seats.Players) player.HasCards = deal.dealSequence.Contains(player.ServerSeatIndex);
        Events.UserNeeded();
        step.WhenOver(m_Table.ShowCards);
        Events.DealCards(step, deal);
    }

    private void TurnStart(TableStep step, SocketObject payload)
    {
        var turn = new PokerTurnStartData(payload);
        m_Table.CompleteTime(turn);
        if (Seats.At(turn.ServerSeatIndex) is not { } player)
        {
            m_Table.Skip(step, turn.ServerSeatIndex);
            return;
        }
        // 0 means that the message doesn't say how many chips the player has. A player without chips has no turn.
        if (turn.ChipsAmount > 0) player.UserChips = turn.ChipsAmount;
        m_Watch.Expect(turn.TurnTime + 1);
        if (player.IsClientUser)
        {
            Events.UserNeeded();
            m_Table.BeginTurn(turn.TurnTime);
        }
        else m_Table.EndTurn();
        Events.TurnStart(step, turn, player);
    }

    private void Move(TableStep step, SocketObject payload)
    {
        m_Watch.Clear();
        var move = new PokerMoveData(payload);
        if (Seats.At(move.index) is not { } player)
        {
            m_Table.Pot += move.money;
            m_Table.Skip(step, move.index);
            return;
        }
        // The server may send a move twice, but its chips are put in only once.
        if (move is { money: > 0, chipsLeft: >= 0 } && player.LastMove is { } last && (last.money, last.chipsLeft) == (move.money, move.chipsLeft))
        {
            step.End();
            return;
        }
        player.LastMove = move;
        player.IncreasedBetAmount = move.money;
        if (move.type == PokerPlayer.Action.FOLD)
        {
            (player.HasCards, player.UserHasFolded) = (false, true);
        }
        else if (move.money > 0)
        {
            player.CurrentBetAmount += move.money;
            player.UserChips -= move.money;
            m_Table.Pot += move.money;
            if (player.IsClientUser) m_Table.UserBets += move.money;
        }
        if (move.chipsLeft >= 0) player.UserChips = move.chipsLeft;
        if (player.IsClientUser) m_Table.EndTurn();
        Events.Move(step, move, player);
    }

    private void NewRound(TableStep step, SocketObject payload)
    {
        var round = new PokerNewRoundData(payload);
        if (round.round == 1) m_Table.TableCards.Clear();
        var (known, after) = (m_Table.TableCards.Count, round.round + 2);
        // Some servers also announce the round before the flop, which opens no cards.
        if (known >= after || round is { round: 0, cards: [] })
        {
            step.End();
            return;
        }
        if (known + round.cards.Count != after)
        {
            m_Table.LoseTouch(step);
            return;
        }
        m_Table.TableCards.AddRange(round.cards);
        foreach (var player in Seats.Players) (player.CurrentBetAmount, player.IncreasedBetAmount) = (0, 0);
        step.WhenOver(m_Table.ShowCards);
        Events.NewRound(step, round);
    }

    private void Reveal(TableStep step, SocketObject payload)
    {
        var shown = new PokerCardsRevealedData(payload);
        if (Seats.At(shown.index) is not { } player)
        {
            step.End();
            return;
        }
        player.UserCards = shown.cards;
        Events.CardsRevealed(step, shown, player);
    }

    private void ShowOrHide(TableStep step, SocketObject payload)
    {
        var asked = new PokerShowOrHideCardsData(payload);
        Events.ShowOrHideCards(step, asked, Seats.At(asked.index));
    }

    private void Divide(TableStep step, SocketObject payload)
    {
        if (m_IsDivided)
        {
            step.End();
            return;
        }
        m_IsDivided = true;
        var division = Division.Make(new PokerDevideWinningsData(payload), Seats, m_Table.TableCards);
        m_Table.LastHand = division;
        (m_Table.Pot, m_Table.UserBets) = (0, 0);
        m_Table.EndTurn();
        if (Seats.User is { IsAway: false } user && (user.HasCards || user.UserHasFolded))
            Events.UserPlayed(step, division.Winners.Any(winner => winner.Player == user));
        Events.DevideWin(step, division);
    }
}
