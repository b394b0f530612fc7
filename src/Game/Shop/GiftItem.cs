using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The last item on the shelf is free: a bucket from the well, which can be taken when it is full.</summary>
internal sealed class GiftItem : ShelfItem
{
    private readonly FreeBonusChannel m_Channel;
    private readonly Image m_Rays = new("fx/rays", 300) { Y = 66, Light = true, Tint = "#FFD27A" };
    private readonly Image m_Bucket = new("free/bucket", 138) { Pivot = Anchors.Bottom, Y = -22 };
    private readonly Label m_Amount, m_Before = new("", TextLook.Light, 22) { Position = new Vector2(98, 14), Alpha = 0.8f, MaxWidth = 120 };
    private readonly Button m_Tag;

    public GiftItem(FreeBonusChannel channel)
    {
        m_Channel = channel;
        m_Amount = new Label("", channel == FreeBonusChannel.Chips ? ShopLooks.Gilt : ShopLooks.Silver, 38) { Y = -39, MaxWidth = 250 };
        m_Tag = new Button("shop/price_orange", Text.Key("FREE"), () => FreeBonusManager.Instance.CollectBonus(channel), 36)
        {
            Name = "GiftButton",
            Size = new Vector2(240, 112),
            Pivot = Anchors.Top,
            Y = -56,
            Ends = 14,
        };
        Add(m_Rays, m_Bucket, m_Amount, m_Before, m_Tag);
        Refresh();
    }

    protected override Node Tag => m_Tag;

    protected override void OnEnable()
    {
        Hear(FreeBonusEvents.OnStatusUpdated, Refresh);
        Hear(TimeEvents.OnSecondPassed, CountDown);
    }

    private void Refresh()
    {
        var bonuses = FreeBonusManager.Instance;
        var isReady = bonuses.CanClaimFreeBonus(m_Channel);
        var (plain, raised) = (bonuses.GetReward(m_Channel), bonuses.GetLeaguePerkReward(m_Channel));
        m_Rays.Alpha = isReady ? 0.7f : 0;
        m_Bucket.Picture =
            Stage.Current.Host.Pictures[!isReady ? "free/bucket" : m_Channel == FreeBonusChannel.Chips ? "free/bucket_chips" : "free/bucket_money"];
        (m_Amount.Text, m_Amount.Alpha) = (Amounts.Written(raised), isReady ? 1 : 0.6f);
        m_Before.Text = raised > plain ? Text.Marked($"<s>{Amounts.Written(plain)}</s>") : default;
        (m_Tag.Interactable, m_Tag.Icon) = (isReady, isReady ? null : "icons/clock");
        m_Tag.Paint(isReady ? "shop/price_orange" : "shop/price_grey");
        m_Tag.Text = Text.Key("FREE");
        CountDown();
    }

    private void CountDown()
    {
        if (!m_Tag.Interactable) m_Tag.Text = Times.FormatTimeSeconds(FreeBonusManager.Instance.SecondsLeft(m_Channel));
    }
}
