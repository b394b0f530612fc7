using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>Shows the stamp card: one stamp for each purchase, and a reward for a full card.</summary>
public sealed class StampCardPopup : BasePopup, IIntroduced
{
    private const float BETWEEN_STAMPS = 0.2f;
    private const float AFTER_LAST = 0.5f;
    private const float BESIDE = 1_500, SLIDE_SECONDS = 0.4f, FADE_SECONDS = 0.1f;
    private const float SMALL = 0.7f, GROW_SECONDS = 0.5f;

    /// <summary>With more stamps than this, the card has two rows of smaller ones.</summary>
    private const int MOST_IN_A_ROW = 5;
    private const float FIRST_STAMP = -418, STAMPS_WIDTH = 785, SMALLER = 0.68f, FIRST_ROW = 54, SECOND_ROW = 154;

    /// <summary>How many stamps the player has seen on the card; null if the next ones appear without being pressed on.</summary>
    private int? m_Seen;

    private Node m_Sheet = new();

    public override PopupKind Kind => PopupKind.Scene;
    public TipId? Introduction => StampCardManager.Instance.StampCardData.StampsEarned <= 1 ? TipId.StampCardIntro : null;

    protected override Node Build()
    {
        m_Sheet = new Node();
        // On a card that was empty, the stamps are just there.
        if (m_Seen == 0) m_Seen = null;
        Fill();
        return new PopupPanel(Text.Key("STAMP_CARD"), Hide)
        {
            Size = new Vector2(1240, 780),
            Y = -20,
            IsFromPembrik = true,
            Content =
            {
                m_Sheet,
                new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.StampCard, force: true), 94)
                { Name = "HelpButton", Position = new Vector2(538, -302) },
            },
        };
    }

    protected override void OnShown() => HearAny(StampCardManager.Instance.Updated, Follow);

    /// <summary>Lets the card slide in from the right.</summary>
    protected override void OnAppeared()
    {
        var panel = Find<PopupPanel>().First();
        var scale = panel.Scale;
        (panel.X, panel.Alpha, panel.Scale) = (BESIDE, 0, SMALL * scale);
        panel.TweenScale(scale, GROW_SECONDS, Ease.InOutExpo).Unscaled();
        panel.TweenX(0, SLIDE_SECONDS, Ease.InOutExpo).Unscaled();
        panel.TweenAlpha(1, FADE_SECONDS, Ease.Linear).Unscaled();
    }

    private void Follow()
    {
        if (StampCardManager.Instance.StampCardData.IsEligible) Fill();
        else Hide();
    }

    private void Fill()
    {
        var card = StampCardManager.Instance.StampCardData;
        var (stamps, reward) = (Math.Min(card.StampsEarned, card.StampCount), Reward.Preview(card.Reward));
        var missing = card.StampCount - stamps;
        var postcard = new Node { Y = 84, Content = { new Image("free/postcard") } };
        postcard.Add(new Label(Text.Key("STAMP_CARD_NOTE"), TextLook.Faint, 28) { Pivot = Anchors.Left, Position = new Vector2(-492, 152), MaxWidth = 760 });
        var before = m_Seen ?? stamps;
        // A card that has just become full is lit after its last stamp.
        var after = card.IsClaimable && before < stamps ? BETWEEN_STAMPS * (stamps - before) + AFTER_LAST : 0;
        var rows = card.StampCount > MOST_IN_A_ROW ? 2 : 1;
        var columns = Math.Max(MOST_IN_A_ROW, (card.StampCount + rows - 1) / rows);
        var apart = STAMPS_WIDTH / columns;
        for (var i = 0; i < card.StampCount; i++)
        {
            var place = new StampCardStampView(i)
            {
                Position = new Vector2(FIRST_STAMP + i % columns * apart, rows == 1 ? -26 : FIRST_ROW - i / columns * SECOND_ROW),
                Scale = new Vector2(Math.Min(rows == 1 ? 1 : SMALLER, MOST_IN_A_ROW / (float)columns)),
            };
            place.SetStamp(i < stamps, i >= before ? BETWEEN_STAMPS * (1 + i - before) : null);
            postcard.Add(place);
        }
        var prize = new Image(reward.Type.Picture) { Size = new Vector2(200, 180), Position = new Vector2(414, 14) };
        var rays = new Image("fx/rays", 420) { Position = new Vector2(414, 8), Tint = "#F2C264", Alpha = 0.35f };
        postcard.Add(rays);
        postcard.Add(prize);
        postcard.Add(new Label(reward.Type.Name, TextLook.DarkBold, 28) { Position = new Vector2(414, -122), MaxWidth = 240 });
        var button = card.IsClaimable
            ? new Button("ui/btn_orange", Text.Key("CLAIM_NOW"), StampCardManager.Instance.ClaimStampCard, 46) { Name = "ClaimStampCard" }
            : new Button("ui/btn_green", Text.Key("VISIT_SHOP"), VisitShop, 42) { Name = "VisitShopButton" };
        (button.Size, button.Y) = (new Vector2(460, 116), -284);
        if (card.IsClaimable)
        {
            prize.TweenScale(1.05f, 0.5f, Ease.InOutSine).Delay(after).Forever(Rounds.Yoyo);
            rays.TweenAlpha(1, 1, Ease.InOutSine).Delay(after).Forever(Rounds.Yoyo);
        }
        if (after > 0)
        {
            button.Alpha = 0;
            button.TweenAlpha(1, 0.2f).Delay(after);
        }
        m_Seen = stamps;
        m_Sheet.Clear();
        m_Sheet.Add(postcard);
        var words = missing switch
        {
            0 => Text.Key("STAMP_CARD_IS_FULL"),
            1 => Text.Key("ONE_MORE_STAMP"),
            _ => Text.Key("X_MORE_STAMPS", ("AMOUNT", $"{missing}")),
        };
        m_Sheet.Add(new Label(words, TextLook.DarkBold, 32)
        {
            Y = -186,
            MaxWidth = 1100,
        });
        m_Sheet.Add(button);
    }

    private void VisitShop()
    {
        Hide();
        ShopEvents.OnLedToShop.Raise();
        if (!PopupManager.Instance.IsPopupOpen<ShopPopup>()) PopupManager.Instance.Show(new ShopVisit());
        // The shop may already be open under other popups. In that case, close those popups.
        else while (PopupManager.Instance.Top is { } stall and not ShopPopup) stall.Hide();
    }
}
