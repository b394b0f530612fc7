using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Small cards side by side. The node's position is that of the first card.</summary>
internal sealed class SmallCards : Node
{
    private const float FADED = 0.38f;
    private const string BACK = "cards/back_blue";

    /// <param name="cards">The cards, with null for each card that nobody has seen.</param>
    /// <param name="width">The width of each card.</param>
    /// <param name="step">The distance from one card to the next.</param>
    /// <param name="bright">The number of cards, from the left, that are fully visible. The others are faded.</param>
    /// <param name="back">The name of the picture on the cards' backs.</param>
    public SmallCards(IEnumerable<PokerCardData?> cards, float width, float step, int bright = int.MaxValue, string back = BACK)
    {
        foreach (var card in cards)
        {
            var picture = card is null ? null : PokerCardView.PictureOf(card);
            Add(new Image(picture ?? back, width) { X = Children.Count * step, Alpha = Children.Count < bright ? 1 : FADED });
        }
    }
}
