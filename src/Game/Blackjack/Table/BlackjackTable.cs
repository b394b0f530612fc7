using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Tables;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>What the parts of one blackjack table's logic share.</summary>
public sealed class BlackjackTable(string gameId, Tournament tournament, TableQueue queue) : BaseTable(gameId, tournament, queue)
{
    public override BlackjackEvents Events { get; } = new();

    /// <summary>Found by nobody but whom somebody at the table calls.</summary>
    public bool IsPrivate { get; internal set; }

    /// <summary>The hands of the running round by their numbers, the dealer's too. Before the deal they have no cards.</summary>
    public SortedDictionary<int, BlackjackHandData> Hands { get; } = [];

    public IEnumerable<BlackjackHandData> HandsOf(int seat) => Hands.Values.Where(hand => hand.playerIndex == seat);

    /// <summary>What the player can lay down now; nothing when he has done so or can't.</summary>
    public IReadOnlyList<int> OpenStakes { get; internal set; } = [];

    /// <summary>The player looks on, and has the chips for the next round.</summary>
    public bool WaitsForRound => !IsUserIn && Seats.User?.UserChips >= Tournament.Template.BlackjackLevels.FirstOrDefault()?.Value;

    /// <summary>The player plays in this round.</summary>
    public bool IsUserIn => HandsOf(Seats.UserSeat).Any();

    /// <summary>Nothing is at stake until the next bets.</summary>
    public bool IsRoundOver { get; internal set; }

    /// <summary>Whether the dealer has drawn and the player, who is in the round, hasn't been shown yet how it has ended.</summary>
    public bool AwaitsResult { get; internal set; }

    /// <summary>Once the dealer draws, the server has paid, and the player loses nothing by leaving.</summary>
    public override bool HasUserBet => IsUserIn && !IsRoundOver && !AwaitsResult;
}
