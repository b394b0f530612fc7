using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>A price on a small board that hangs on two strings. A press on the goods above the tag counts as a press on the tag.</summary>
internal sealed class PriceTag : Button
{
    private const float PALE = 0.72f;

    private readonly Box m_Place;

    /// <param name="place">The area of the goods, relative to the point where the tag hangs.</param>
    public PriceTag(string price, Action press, Box place = default) : base("shop/price_naked", price, press)
    {
        m_Place = place;
        Size = new Vector2(240, 112);
        Icon = "icons/play_money";
    }

    /// <summary>
    /// Whether the player can pay this price. If not, it is pale, but can still be pressed: the player then learns how much is missing.
    /// </summary>
    public bool IsAffordable { set => Content.Alpha = value ? 1 : PALE; }

    public override bool Covers(Vector2 local) => m_Place.Contains(local) || base.Covers(local);
}
