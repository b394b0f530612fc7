using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Cards side by side, to look at. The node stands where the first one does.</summary>
internal sealed class SmallCards : Node
{
    private const float FADED = 0.38f;

    /// <param name="cards">Null for one that nobody has seen.</param>
    /// <param name="width">Of each card.</param>
    /// <param name="step">From one to the next.</param>
    /// <param name="bright">How many of them count; the others are faded.</param>
    public SmallCards(IEnumerable<PokerCardData?> cards, float width, float step, int bright = int.MaxValue)
    {
        foreach (var card in cards)
        {
            var picture = card is null ? null : PokerCardView.PictureOf(card);
            Add(new Image(picture ?? "cards/back_blue", width) { X = Children.Count * step, Alpha = Children.Count < bright ? 1 : FADED });
        }
    }

    public static PokerCardData Of(PokerCard card) => new(card.valueNumber, card.suitNumber);
}
