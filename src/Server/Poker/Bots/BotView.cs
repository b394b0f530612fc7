using Quillfern.Cards;

namespace Quillfern.Server.Poker.Bots;

/// <summary>All that a bot knows when its turn comes: what a player in its seat can see.</summary>
/// <param name="Rivals">Who else is still in the hand.</param>
public sealed record BotView(IReadOnlyList<Card> Cards, IReadOnlyList<Card> TableCards, TurnStarted Turn, IReadOnlyList<Rival> Rivals)
{
    /// <summary>The value of the lowest cards in the deck.</summary>
    public int LowestCard { get; init; }

    /// <summary>How much better than usual the cards must be to come along, as a factor.</summary>
    public double Caution { get; init; } = 1;

    /// <summary>Chips that a call takes.</summary>
    public long Price => Math.Min(Turn.CostCall, Turn.ChipAmount);

    public bool CanRaise => Turn.MaxRaise > Turn.CostCall;

    /// <summary>As the player in turn sees it, or null when there is none.</summary>
    public static BotView? Of(PokerHand hand) => hand.Turn is { } turn && hand.At(turn.Seat) is { } player
        ? new(player.Cards, [.. hand.TableCards], turn, [.. from other in hand.Players
                                                           where other != player && !other.HasFolded
                                                           select new Rival(other.PutIn, other.HasActed)])
        {
            LowestCard = hand.Rules.LowestCard,
        }
        : null;
}

/// <param name="PutIn">Chips put in during the hand.</param>
/// <param name="HasActed">In the running round.</param>
public readonly record struct Rival(long PutIn, bool HasActed);
