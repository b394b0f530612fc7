using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>The state of one blackjack table, shared by the parts of its logic.</summary>
public sealed class BlackjackTable(string gameId, Tournament tournament, TableQueue queue) : BaseTable(gameId, tournament, queue)
{
    public override BlackjackEvents Events { get; } = new();

    /// <summary>Whether only players who are invited can find the table.</summary>
    public bool IsPrivate { get; internal set; }

    /// <summary>The hands of the running round by their id, including the dealer's hand. Before the deal they have no cards.</summary>
    public SortedDictionary<int, BlackjackHandData> Hands { get; } = [];

    public IEnumerable<BlackjackHandData> HandsOf(int seat) => Hands.Values.Where(hand => hand.playerIndex == seat);

    /// <summary>
    /// The bets that the table offers the player now, including those that they can't pay. Empty when they have placed a bet, and while no
    /// bets are taken.
    /// </summary>
    public IReadOnlyList<int> OpenStakes { get; internal set; } = [];

    /// <summary>Whether the player has sent a bet that the server hasn't answered yet. It may already count.</summary>
    public bool IsBetSent { get; internal set; }

    /// <summary>Whether the player loses their seat after this round if they don't bet.</summary>
    public bool IsLastChance { get; internal set; }

    /// <summary>What the player has last answered to a question about their cards. Null until they have answered.</summary>
    public string? Answer { get; internal set; }

    /// <summary>Whether the player is in this round.</summary>
    public bool IsUserIn => HandsOf(Seats.UserSeat).Any();

    /// <summary>Whether the player has a hand that hasn't gone bust.</summary>
    public bool MayUserWin => HandsOf(Seats.UserSeat).Any(static hand => !hand.busted);

    /// <summary>Whether the round is over, so that nothing is at stake until the next bets.</summary>
    public bool IsRoundOver { get; internal set; }

    /// <summary>
    /// Whether the dealer has drawn her cards, but the player hasn't seen yet how the round has ended. Always false if they can't win
    /// anything in the round.
    /// </summary>
    public bool AwaitsResult { get; internal set; }

    public override long UserBets => IsRoundOver ? 0 : HandsOf(Seats.UserSeat).Sum(static hand => (long)hand.amountBet);

    /// <summary>
    /// Whether the player would lose a bet by leaving. Once the dealer draws, the server has paid all winners, and the player loses
    /// nothing.
    /// </summary>
    public override bool HasUserBet => IsBetSent || MayUserWin && !IsRoundOver && !AwaitsResult;

    /// <summary>Whether the player has no chips left. False during a round, in which they may still win some.</summary>
    public override bool IsUserBroke => Seats.User is { UserChips: 0 } && (!MayUserWin || IsRoundOver);
}
