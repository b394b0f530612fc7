using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop;

/// <summary>Shows how long an offer is still available.</summary>
internal sealed class OfferClock : Node
{
    private readonly long m_EndsAt;
    private readonly Label m_Left;

    public OfferClock(ShopProduct offer, TextLook look, float type)
    {
        m_EndsAt = ShopManager.Instance.Offers.GetValueOrDefault(offer.PackageId);
        Add(new Image("icons/clock", type * 1.5f) { X = type * -2.9f });
        Add(m_Left = new Label("", look, type) { X = type * 0.7f, MaxWidth = type * 5.6f });
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, CountDown);
        CountDown();
    }

    private void CountDown() => m_Left.Text = Times.FormatTimeSeconds(m_EndsAt - TimeManager.Instance.GetLongServerTimeSeconds());
}
