using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.View;

namespace Quillfern.Game.Blackjack.View;

/// <summary>What lies on the cloth for one hand: the printed ring, the stake in it, and the cards.</summary>
internal sealed class HandPlace(bool isOwn, int lowestChip, Picture cardBack)
{
    public Image Ring { get; } = new("table/stake", 96);
    public PokerBetView Stake { get; } = new(lowestChip);
    public BlackjackHandView Cards { get; } = new(isOwn ? BlackjackLayout.OWN : BlackjackLayout.OTHER, cardBack);

    public void Place(in HandSpot spot, float scale, float seconds)
    {
        Ring.Scale = Stake.Scale = Cards.Scale = new Vector2(scale);
        Ring.TweenPosition(spot.Stake, seconds, Ease.InOutSine).Replacing();
        Stake.TweenPosition(spot.Stake, seconds, Ease.InOutSine).Replacing();
        Cards.TweenPosition(spot.Cards, seconds, Ease.InOutSine).Replacing();
        Stake.Place(spot.Side, isBelow: false);
    }
}
