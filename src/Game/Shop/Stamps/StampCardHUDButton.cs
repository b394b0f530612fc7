using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>
/// The small stamp card, shown on the merchant's cart and in popups in which something is sold. A press opens the large one.
/// </summary>
internal sealed class StampCardHUDButton : Pressable, IFocus
{
    private const float STAMP = 38;
    private const float FIRST = -72, APART = 44, BETWEEN_STAMPS = 0.2f;

    /// <summary>The number of stamps for which the card has room. If there are more, they are smaller.</summary>
    private const int ROOM = 5;

    private readonly bool m_IsTitleAbove;
    private readonly Node m_Stamps = new();
    private float m_Size = 1;
    private readonly Label m_Title = new("", ShopLooks.OnWood, 22) { Pivot = Anchors.Right, X = -108, MaxWidth = 220 };

    /// <param name="isTitleAbove">Whether the title is above the stamps, to leave the room beside them free.</param>
    public StampCardHUDButton(bool isTitleAbove = false)
    {
        m_IsTitleAbove = isTitleAbove;
        if (isTitleAbove) m_Title.Position = new Vector2(FIRST + 4 * APART + 26, 44);
        (Name, Size) = ("StampCardButton", new Vector2(420, 60));
        Add(m_Title);
        Add(m_Stamps);
    }

    /// <summary>With the keyboard, the card is reached after what is sold.</summary>
    bool IFocus.ComesLast => true;

    protected override Box Outline => m_IsTitleAbove ? new(Box.Centre + new Vector2(-106, -34), new(244, 98)) : Box;

    protected override void OnPress() => PopupManager.Instance.Show<StampCardPopup>();

    protected override void OnEnable()
    {
        Hear(StampCardManager.Instance.Updated, before => Run(ShowAfterThanks(before)));
        Show(StampCardManager.Instance.StampCardData.StampsEarned);
    }

    /// <summary>
    /// Shows a new stamp when the merchant has thanked the player, since his thanks cover the card. They begin in the same frame as the update.
    /// </summary>
    private IEnumerator ShowAfterThanks(int before)
    {
        yield return null;
        yield return new Until(static () => !PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>());
        Show(before);
    }

    private float PlaceOf(int stamp) => FIRST + APART * (m_Size * (stamp + 0.5f) - 0.5f);

    private void AddStamp(int place, float after)
    {
        var stamp = new Image("free/stamp", STAMP * m_Size) { X = PlaceOf(place), Alpha = 0, Scale = new Vector2(0.25f) };
        m_Stamps.Add(stamp);
        stamp.TweenAlpha(1, 0.1f).Delay(after);
        stamp.TweenScale(1.3f, 0.33f, Ease.OutBack).Delay(after).OnComplete(() => stamp.TweenScale(1, 0.33f, Ease.OutBack));
    }

    private static Image Glow()
    {
        var glow = new Image("fx/glow", 460)
        { X = 14, Size = new Vector2(460, 170), Scaling = Scaling.Stretched, Light = true, Tint = "#FFC65A", Alpha = 0.5f };
        glow.TweenAlpha(1, 1, Ease.InOutSine).Forever(Rounds.Yoyo);
        return glow;
    }

    /// <param name="before">How many stamps the player has already seen. The others are pressed onto the card one after the other.</param>
    private void Show(int before)
    {
        var card = StampCardManager.Instance.StampCardData;
        m_Stamps.Clear();
        m_Size = Math.Min(1, (float)ROOM / Math.Max(1, card.StampCount));
        if (card.IsClaimable) m_Stamps.Add(Glow());
        if (card.IsEligible)
            m_Stamps.Add(new Frame("ui/tag")
            {
                Size = new Vector2(8 + Math.Min(card.StampCount, ROOM) * APART, 54),
                X = FIRST + (Math.Min(card.StampCount, ROOM) - 1) * APART / 2,
                Tint = "#FFF3D8",
            });
        m_Title.Text = card.IsEligible ? Text.Key(card.IsClaimable ? "CLAIM_NOW" : "STAMP_CARD") : default;
        for (var i = 0; i < card.StampCount; i++)
        {
            var isNew = i >= before && i < card.StampsEarned;
            m_Stamps.Add(new Image(i < card.StampsEarned && !isNew ? "free/stamp" : "free/stamp_place", STAMP * m_Size) { X = PlaceOf(i) });
            if (isNew) AddStamp(i, BETWEEN_STAMPS * (1 + i - before));
        }
        Interactable = card.IsEligible;
    }
}
