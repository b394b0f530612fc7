using Quillfern.Cards;

namespace Quillfern.Server.Blackjack.Rules;

/// <summary>
/// One round of blackjack. Each method returns the events that result from what a player does; if that isn't allowed, it returns none and
/// changes nothing. The dealer checks for a blackjack before anybody decides, and stands on every 17. Pairs can be split once.
/// </summary>
public sealed class BlackjackRound
{
    private const int DEALER_STANDS = 17;

    private readonly List<BlackjackHand> m_Hands;
    private readonly Shoe m_Shoe;
    private BlackjackHand m_Dealer;

    /// <param name="stakes">The bets by seat, 0 for a seat that doesn't play.</param>
    public BlackjackRound(IReadOnlyList<long> stakes, Shoe shoe)
    {
        m_Hands = [.. stakes.Index().Where(static bet => bet.Item > 0).Select(static bet => new BlackjackHand(bet.Index, 2 * bet.Index, bet.Item))];
        m_Dealer = new(stakes.Count, 2 * stakes.Count, 0);
        m_Shoe = shoe;
    }

    /// <summary>The hands of the players, by seat.</summary>
    public IReadOnlyList<BlackjackHand> Hands => m_Hands;

    /// <summary>The dealer's hand as everybody may see it: with one card until the players have decided.</summary>
    public BlackjackHand Dealer => IsOver ? m_Dealer : m_Dealer with { Cards = [.. m_Dealer.Cards.Take(1)] };

    public HandAsked? Turn { get; private set; }

    public bool IsOver { get; private set; }

    public IReadOnlyList<RoundEvent> Start()
    {
        for (var card = 0; card < 2; card++)
        {
            for (var i = 0; i < m_Hands.Count; i++) m_Hands[i] = m_Hands[i].With(m_Shoe.Draw());
            m_Dealer = m_Dealer.With(m_Shoe.Draw());
        }
        return [new RoundStarted([.. m_Hands], Dealer), .. GoOn()];
    }

    /// <param name="chips">The chips that the player can still bet.</param>
    public IReadOnlyList<RoundEvent> Act(int seat, int id, BlackjackMove move, long chips)
    {
        if (Turn?.Hand is not { } hand || hand.Seat != seat || hand.Id != id) return [];
        return move switch
        {
            BlackjackMove.Stand => [Play(move, hand with { HasStood = true }), .. GoOn()],
            BlackjackMove.Hit => [Play(move, hand.With(m_Shoe.Draw())), .. GoOn()],
            BlackjackMove.Double when hand.CanDouble && chips >= hand.Stake =>
                [Play(move, hand.With(m_Shoe.Draw()) with { Stake = 2 * hand.Stake, IsDoubled = true }), .. GoOn()],
            BlackjackMove.Split when hand.CanSplit && chips >= hand.Stake => [Split(hand), .. GoOn()],
            _ => [],
        };
    }

    /// <summary>Ends the hand in turn before its player has finished it. The bet is returned, whatever cards the dealer gets.</summary>
    public IReadOnlyList<RoundEvent> BreakOff(BlackjackHand hand)
    {
        m_Hands[m_Hands.IndexOf(hand)] = hand with { IsBrokenOff = true };
        return GoOn();
    }

    /// <summary>Removes a player, whose bets are lost. The other players play on.</summary>
    public IReadOnlyList<RoundEvent> Leave(int seat)
    {
        if (IsOver || m_Hands.RemoveAll(hand => hand.Seat == seat) == 0) return [];
        return Turn?.Hand.Seat == seat || m_Hands.Count == 0 ? GoOn() : [];
    }

    private HandPlayed Play(BlackjackMove move, BlackjackHand hand)
    {
        m_Hands[m_Hands.FindIndex(old => old.Id == hand.Id)] = hand;
        return new(move, hand);
    }

    private HandSplit Split(BlackjackHand hand)
    {
        var at = m_Hands.IndexOf(hand);
        var half = hand with { IsSplit = true };
        m_Hands[at] = (half with { Cards = [hand.Cards[0]] }).With(m_Shoe.Draw());
        m_Hands.Insert(at + 1, (half with { Id = hand.Id + 1, Cards = [hand.Cards[1]] }).With(m_Shoe.Draw()));
        return new(m_Hands[at], m_Hands[at + 1]);
    }

    private IReadOnlyList<RoundEvent> GoOn()
    {
        Turn = !m_Dealer.IsBlackjack && m_Hands.Find(static hand => !hand.IsFinished) is { } next ? new(next) : null;
        return Turn is null ? Finish() : [Turn];
    }

    private IReadOnlyList<RoundEvent> Finish()
    {
        // The dealer only draws if there is a hand whose result still depends on it.
        if (m_Hands.Exists(static hand => hand is { IsBusted: false, IsBlackjack: false, IsBrokenOff: false }))
            while (m_Dealer.Points < DEALER_STANDS) m_Dealer = m_Dealer.With(m_Shoe.Draw());
        for (var i = 0; i < m_Hands.Count; i++) m_Hands[i] = m_Hands[i] with { Won = Pay(m_Hands[i]) };
        IsOver = true;
        return [new DealerPlayed(m_Dealer), new RoundSettled([.. m_Hands])];
    }

    private long Pay(BlackjackHand hand)
    {
        if (hand.IsBrokenOff) return hand.Stake;
        if (hand.IsBusted) return 0;
        if (hand.IsBlackjack || m_Dealer.IsBlackjack)
            return !hand.IsBlackjack ? 0 : m_Dealer.IsBlackjack ? hand.Stake : hand.Stake + hand.Stake * 3 / 2;
        if (m_Dealer.IsBusted || hand.Points > m_Dealer.Points) return 2 * hand.Stake;
        return hand.Points == m_Dealer.Points ? hand.Stake : 0;
    }
}
