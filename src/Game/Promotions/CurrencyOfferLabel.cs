using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>
/// A tab under a counter, shown while there is an offer for that currency. When a free gift of the same currency is ready, the gift's tab
/// takes this place, and the offer's tab hangs beside it in a smaller size. While the counters are lifted above a popup, the tab slips behind
/// its counter.
/// </summary>
public sealed class CurrencyOfferLabel : BaseHUDButton
{
    private const float BESIDE = 148, SMALLER = 0.8f, TUCKED = 56;

    private readonly ShopProductCurrencyType m_Currency;
    private readonly Node m_Time = new() { Y = -6 };
    private bool m_IsTucked;

    public CurrencyOfferLabel(ShopProductCurrencyType currency)
    {
        (m_Currency, Name, Size) = (currency, $"{currency}OfferLabel", new Vector2(170, 50));
        Face.Add(new Frame("ui/tag") { Size = Size, Tint = ShopLooks.Hurried });
        Face.Add(m_Time);
        // Subscribe here and not in OnEnable, since a hidden label must notice offers, too.
        Hear(ShopEvents.OnOffersChanged, Refresh);
        Hear(FreeBonusEvents.OnStatusUpdated, Refresh);
        Refresh();
    }

    /// <summary>The tab's place on the canvas.</summary>
    public Vector2 TabPosition => Face.WorldPosition;

    /// <summary>Returns the label for an offer, or null if there is none, as at a table.</summary>
    public static CurrencyOfferLabel? Of(ShopProduct offer) =>
        Stage.Current.Root.Find<CurrencyOfferLabel>().FirstOrDefault(label => ShopManager.Instance.OffersOf(label.m_Currency).Contains(offer));

    protected override void OnClick() => PopupManager.Instance.Show(new ShopVisit(m_Currency));

    protected override void OnEnable()
    {
        HearAny(PopupEvents.OnPopupOpened, Slide);
        HearAny(PopupEvents.OnCurrentOpenPopupUpdated, Slide);
        Slide();
    }

    private void Slide()
    {
        var isTucked = PopupManager.Instance.TopInSight is { ShowsPurse: true };
        if (isTucked == m_IsTucked) return;
        m_IsTucked = isTucked;
        Face.TweenY(isTucked ? TUCKED : 0, 0.33f, Ease.OutBack).Replacing();
        // Beside the tab of a free gift, the counter covers only a part of this one.
        Face.TweenAlpha(isTucked ? 0 : 1, 0.1f, Ease.Linear).Delay(isTucked ? 0.1f : 0).Replacing();
        m_Time.TweenAlpha(isTucked ? 0 : 1, isTucked ? 0.05f : 0.1f, Ease.Linear).Delay(isTucked ? 0 : 0.125f).Replacing();
    }

    private void Refresh()
    {
        var offer = ShopManager.Instance.OffersOf(m_Currency).MinBy(static offer => ShopManager.Instance.Offers[offer.PackageId].EndTime);
        m_Time.Clear();
        if (offer is not null) m_Time.Add(new OfferClock(offer, TextLook.DarkBold, 23));
        var channel = m_Currency == ShopProductCurrencyType.Chips ? FreeBonusChannel.Chips : FreeBonusChannel.HalvestraMoney;
        var isBeside = FreeBonusManager.Instance.CanClaimFreeBonus(channel);
        Scale = new Vector2(isBeside ? SMALLER : 1);
        // Both tabs have the same position, so the pivot moves this one aside. It moves the whole button and not only its face, since the
        // Tab key skips buttons whose centre is covered by another one.
        Pivot = isBeside ? new Vector2(0.5f - BESIDE / (SMALLER * Size.X), 0.5f) : Anchors.Centre;
        if (offer is null) Hide();
        else Show();
    }
}
