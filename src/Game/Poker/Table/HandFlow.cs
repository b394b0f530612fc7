/*
 * Turns the server's messages about dealing, turns, moves, rounds and winnings into changes of the
 * shared PokerTable and its seats. The constructor registers the handlers through ShowEach, so a
 * handler runs only when its message's turn in the table's queue comes, and it sees the state that
 * earlier messages left. Every path through a handler hands its TableStep on to an event, Skip or
 * LoseTouch, or ends it itself. NewHand resets what the later handlers of a hand build up, and
 * Divide closes the hand.
 */
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>
/// Handles the server's messages about a hand. Each message first changes the players and the cards, and is then shown at the table.
/// </summary>
internal sealed class HandFlow
{
    private readonly PokerTable m_Table;
    private readonly ServerWatch m_Watch;
    /// <summary>
    /// True from the first winnings message of a hand until the next hand or an interruption.
    /// Divide drops repeats in between.
    /// </summary>
    private bool m_IsDivided;

    public HandFlow(PokerTable table, ServerWatch watch)
    {
        (m_Table, m_Watch) = (table, watch);
        // The next message about winnings may be about another hand.
        table.Events.OnInterrupted.Add(() => m_IsDivided = false);
        table.ShowEach<PokerDealerIndexData>(TableCommands.ON_DEALER_INDEX, DealerIndex);
        table.ShowEach<PokerNewHandData>(TableCommands.ON_NEWHAND_STARTED, NewHand);
        table.ShowEach<PokerCardsData>(TableCommands.ON_DEAL_PLAYER_CARDS, Deal);
        table.ShowEach<PokerTurnStartData>(TableCommands.ON_TURN_START, TurnStart);
        table.ShowEach<PokerMoveData>(TableCommands.ON_MOVE, Move);
        table.ShowEach<PokerNewRoundData>(TableCommands.ON_NEW_ROUND, NewRound);
        table.ShowEach<PokerCardsRevealedData>(TableCommands.ON_PLAYER_CARDS_REVEALED, Reveal, counts: false);
        table.ShowEach<PokerShowOrHideCardsData>(TableCommands.ON_SHOW_OR_HIDE_CARDS, ShowOrHide);
        table.ShowEach<PokerDevideWinningsData>(TableCommands.ON_DEVIDE_WINNINGS, Divide);
    }

    private TableSeats Seats => m_Table.Seats;
    private PokerEvents Events => m_Table.Events;

    private void DealerIndex(TableStep step, PokerDealerIndexData dealer) =>
        Events.DealerIndex(step, dealer.dealerIndex is >= 0 and var seat ? Seats.PlaceOf(seat) : -1);

    private void NewHand(TableStep step, PokerNewHandData hand)
    {
        Seats.BeginHand();
        foreach (var player in Seats.Players)
        {
            (player.CurrentBetAmount, player.IncreasedBetAmount) = (0, 0);
            (player.UserHasFolded, player.HasCards) = (false, false);
            player.UserCards.Clear();
            // Otherwise a first move with the same amounts as the player's last one in the
            // previous hand would pass for a repeat in Move.
            player.LastMove = null;
        }
        foreach (var (seat, chips) in hand.playerData)
            if (Seats.At(seat) is { } player) player.UserChips = chips;
        m_Table.TableCards.Clear();
        (m_Table.Pot, m_Table.UserBets) = (0, 0);
        m_IsDivided = false;
        (m_Table.HandNumber, m_Table.HasBegun) = (hand.roundsStarted, true);
        // Needs the cleared TableCards from above, so that SeenCards becomes empty too.
        m_Table.ShowCards();
        m_Table.EndTurn();
        Events.NewHandStarted(step, hand);
    }

    private void Deal(TableStep step, PokerCardsData deal)
    {
        if (Seats.At(deal.playerIndex) is { } own) own.UserCards = deal.cards;
        // Only the receiving seat gets card values. For the other players, just the fact that they
        // hold cards is known, and HasUserBet relies on it.
        foreach (var player in Seats.Players) player.HasCards = deal.dealSequence.Contains(player.ServerSeatIndex);
        Events.UserNeeded();
        step.WhenOver(m_Table.ShowCards);
        Events.DealCards(step, deal);
    }

    private void TurnStart(TableStep step, PokerTurnStartData turn)
    {
        // Must come first: it replaces a stack of 0 with the known one, which would otherwise be
        // wiped below, and settles the TurnTime used below.
        m_Table.Complete(turn);
        if (Seats.At(turn.ServerSeatIndex) is not { } player)
        {
            m_Table.Skip(step, turn.ServerSeatIndex);
            return;
        }
        player.UserChips = turn.ChipsAmount;
        m_Watch.Expect(turn.TurnTime + 1);
        if (player.IsClientUser)
        {
            Events.UserNeeded();
            m_Table.BeginTurn(turn.TurnTime);
        }
        else m_Table.EndTurn();
        Events.TurnStart(step, turn, player);
    }

    private void Move(TableStep step, PokerMoveData move)
    {
        m_Watch.Clear();
        if (Seats.At(move.index) is not { } player)
        {
            // The chips count towards the pot even if nobody is known at that seat.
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
        // Kept for the repeat check above. A second message with money 50 and chipsLeft 950 is
        // dropped, while a real second bet of 50 would leave 900 and pass.
        player.LastMove = move;
        // Holds this move's chips only, while CurrentBetAmount sums up the round: after 20 and
        // then 30, they are 30 and 50.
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
        // The server's count overrides the subtraction above. A negative one leaves the local
        // result.
        if (move.chipsLeft >= 0) player.UserChips = move.chipsLeft;
        // Also covers a move that arrives without the user having answered through TableDecisions.
        if (player.IsClientUser) m_Table.EndTurn();
        Events.Move(step, move, player);
    }

    private void NewRound(TableStep step, PokerNewRoundData round)
    {
        if (round.round == 1) m_Table.TableCards.Clear();
        // Rounds 1, 2 and 3 must end with 3, 4 and 5 open cards. If round 2 comes again, 4 are
        // already known, so nothing is added.
        var (known, after) = (m_Table.TableCards.Count, round.round + 2);
        // Some servers also announce the round before the flop, which opens no cards.
        if (known >= after || round is { round: 0, cards: [] })
        {
            step.End();
            return;
        }
        // A round was missed, for example if round 3 brings one card while only 3 are known: 3 + 1
        // is not 5.
        if (known + round.cards.Count != after)
        {
            m_Table.LoseTouch(step);
            return;
        }
        m_Table.TableCards.AddRange(round.cards);
        foreach (var player in Seats.Players) (player.CurrentBetAmount, player.IncreasedBetAmount) = (0, 0);
        // TableCards is ahead of SeenCards until this step is over.
        step.WhenOver(m_Table.ShowCards);
        Events.NewRound(step, round);
    }

    private void Reveal(TableStep step, PokerCardsRevealedData shown)
    {
        if (Seats.At(shown.index) is not { } player)
        {
            step.End();
            return;
        }
        player.UserCards = shown.cards;
        Events.CardsRevealed(step, shown, player);
    }

    private void ShowOrHide(TableStep step, PokerShowOrHideCardsData asked)
    {
        Events.ShowOrHideCards(step, asked, Seats.At(asked.index));
    }

    private void Divide(TableStep step, PokerDevideWinningsData result)
    {
        if (m_IsDivided)
        {
            step.End();
            return;
        }
        m_IsDivided = true;
        // The number lets SeatFlow decide, when the room is described again, whether this is still
        // the latest finished hand.
        var division = Division.Make(result, Seats, m_Table.TableCards) with { HandNumber = m_Table.HandNumber };
        m_Table.LastHand = division;
        (m_Table.Pot, m_Table.UserBets) = (0, 0);
        m_Table.EndTurn();
        // NewHand clears both flags, so a user without cards who hasn't folded doesn't count as
        // having played, nor does one who is away.
        if (Seats.User is { IsAway: false } user && (user.HasCards || user.UserHasFolded))
            Events.UserPlayed(step, division.Winners.Any(winner => winner.Player == user));
        Events.DevideWin(step, division);
    }
}
