using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>Shows how long an offer is still available.</summary>
internal sealed class OfferClock : Node
{
    public OfferClock(ShopProduct offer, TextLook look, float type)
    {
        var endsAt = ShopManager.Instance.Offers.GetValueOrDefault(offer.PackageId)?.EndTime ?? 0;
        Add(new Image("icons/clock", type * 1.5f) { X = type * -2.9f });
        Add(new TimeLabel(() => Times.FormatTimeSeconds(TimeManager.Instance.SecondsUntil(endsAt)), look, type)
        { X = type * 0.7f, MaxWidth = type * 5.6f });
    }
}
