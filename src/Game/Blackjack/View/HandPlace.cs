using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Blackjack.View;

/// <summary>The parts of one hand on the cloth: the printed ring, the bet in it, and the cards.</summary>
internal sealed class HandPlace(bool isOwn, int lowestChip, Picture cardBack)
{
    private const float LEAST_ASIDE = 3, MOST_ASIDE = 7;

    private Vector2 m_Spot;

    public Image Ring { get; } = new("table/stake", 96);
    public PokerBetView Stake { get; } = new(lowestChip);
    public BlackjackHandView Cards { get; } = new(isOwn ? BlackjackLayout.OWN : BlackjackLayout.OTHER, cardBack);

    public void Place(in HandSpot spot, float scale, float seconds)
    {
        m_Spot = spot.Stake;
        Ring.Scale = Stake.Scale = Cards.Scale = new Vector2(scale);
        Move(Ring, spot.Stake, seconds);
        Move(Stake, spot.Stake, seconds);
        Move(Cards, spot.Cards, seconds);
        Cards.Room = spot.Room;
        Stake.Place(spot.Side, isBelow: false, spot.IsSplit);
    }

    private static void Move(Node part, Vector2 to, float seconds)
    {
        part.TweenPosition(to, seconds, Ease.InOutSine).Replacing();
        // A tween without a duration only moves the part in the next frame. Another tween may begin earlier, and has to start from the new
        // position.
        if (seconds == 0) part.Position = to;
    }

    /// <summary>Puts chips into the ring, or adds them to those that already lie there.</summary>
    /// <param name="amount">The whole bet.</param>
    /// <param name="from">The position on the canvas from which the chips come.</param>
    public void Lay(long amount, Vector2 from, bool instant)
    {
        // The chips never land in exactly the same spot.
        if (Stake.Amount == 0) Stake.Position = Random.Shared.RandomPointInAnnulus(m_Spot, LEAST_ASIDE, MOST_ASIDE);
        Stake.Raise(amount, from, BetState.Bet, instant);
    }
}
