using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>
/// Shows the merchant's bill. The player can put it away until they pay. After that, it stays open until the payment has ended, the scene
/// changes or it is the player's turn at a table.
/// </summary>
public sealed class BillPopup : BasePopup<Bill>
{
    private const float BETWEEN_COINS = 0.12f;
    private const float COIN_SECONDS = 0.7f;
    private const float FADE_SECONDS = 0.3f;

    /// <summary>Seconds before the store is asked, so that the player sees the payment even if the store answers immediately.</summary>
    private const float BEFORE_THE_STORE_IS_ASKED = 0.8f;

    /// <summary>
    /// Seconds until the player can pay. The pay button often appears where they have just pressed a price tag, and they have to read the bill
    /// first.
    /// </summary>
    private const float UNTIL_READ = 1.2f;

    private readonly Haste m_Unread = new();
    private PopupPanel? m_Panel;
    private Button? m_Pay, m_Leave;
    private Mascot? m_Merchant;
    private Node? m_Desk;
    private Bill? m_Paying;

    public override bool DontHideOnQuit => m_Paying == Arguments;

    public override bool MakesWay => true;
    public override bool Spends => true;

    /// <summary>Closes the bill with the scene. A payment that has begun continues, and its result is shown in the next scene.</summary>
    public override bool CloseOnSceneSwitch => true;

    /// <summary>
    /// Ignores Escape during a payment. Otherwise the game would ask whether to quit, and a player who quits doesn't see how the payment
    /// ends.
    /// </summary>
    public override bool Dismiss() => DontHideOnQuit || base.Dismiss();

    protected override Node Build()
    {
        var product = Arguments.Product;
        m_Merchant = new Mascot("merchant", new Vector2(300, 420)) { Position = new Vector2(352, 278), Scale = new Vector2(0.6f) };
        m_Panel = new PopupPanel(Text.Key("YOUR_BILL"), Hide) { Size = new Vector2(1180, 800), Y = -116 };
        m_Leave = new Button("ui/btn_naked", Text.Key("LEAVE_IT"), Hide, 38)
        { Name = "LeaveItButton", Size = new Vector2(500, 124), Position = new Vector2(-278, -364) };
        m_Pay = new Button("ui/btn_orange", Text.Key("PAY_X", ("PRICE", product.PriceString)), Pay, 42)
        { Name = "PayButton", Icon = "icons/play_money", Size = new Vector2(500, 124), Position = new Vector2(278, -364), Haste = m_Unread };
        m_Pay.Interactable = ShopManager.Instance.CanPay(product);
        return new Stand(1300)
        {
            Content =
            {
                (m_Desk = new Node
                {
                    Content =
                    {
                        m_Merchant,
                        m_Panel,
                        m_Merchant.Front,
                        new Goods(product) { Position = new Vector2(-278, -38) },
                        new BillPaper(product) { Position = new Vector2(278, -38) },
                        ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_NOTE"), TextLook.Faint, 24, -470),
                        m_Leave,
                        m_Pay,
                    },
                }),
            },
        };
    }

    protected override void OnAppeared()
    {
        m_Merchant?.Play("offer");
        m_Unread.Begin(UNTIL_READ);
        m_Pay!.Alpha = 0;
        m_Pay.TweenAlpha(1, FADE_SECONDS).Delay(UNTIL_READ - FADE_SECONDS);
    }

    protected override void OnShown() => Hear(PopupEvents.OnPopupClosed, LeaveWithOffer);

    // A bill that is put away unpaid ends here. One that is being paid ends with its payment.
    protected override void OnHidden()
    {
        if (m_Paying != Arguments) Arguments.End(false);
    }

    /// <summary>
    /// Puts the bill away when the popup behind it closes that offered the goods, because the player no longer needs them.
    /// </summary>
    private void LeaveWithOffer(BasePopup closed)
    {
        if (closed is OutOfCurrencyPopup) Dismiss();
    }

    private async Task Pay()
    {
        var bill = m_Paying = Arguments;
        m_Leave!.Interactable = false;
        m_Panel!.HasCross = false;
        var coins = m_Desk!.Run(ThrowCoins());
        if (!await Waits.WaitForSeconds(BEFORE_THE_STORE_IS_ASKED, DestroyToken))
        {
            bill.End(false);
            return;
        }
        await ShopManager.Instance.Checkout.Pay(bill, () =>
        {
            m_Paying = null;
            coins.Stop();
            if (!IsOpen || Arguments != bill) return;
            // The pay button stays disabled while the bill closes.
            m_Pay!.Interactable = false;
            Hide();
        });
    }

    /// <summary>Throws coins from the purse to the merchant's paws until the payment has ended.</summary>
    private IEnumerator ThrowCoins()
    {
        while (true)
        {
            var coin = new Image("icons/play_money", 78) { Position = new Vector2(330, -130) };
            m_Desk!.Add(coin);
            coin.TweenX(-330, COIN_SECONDS, Ease.Linear);
            coin.TweenY(330, COIN_SECONDS, Ease.OutBack);
            coin.TweenRotation(290, COIN_SECONDS);
            coin.TweenScale(0.7f, COIN_SECONDS).OnComplete(coin.Destroy);
            yield return new Seconds(BETWEEN_COINS);
        }
    }

    /// <summary>The picture and the amount of what is sold.</summary>
    private sealed class Goods : Frame
    {
        public Goods(ShopProduct product) : base("ui/frame_felt")
        {
            Size = new Vector2(500, 460);
            Add(new Node
            {
                Stretch = 9,
                Clips = true,
                Content =
                {
                    new Image("fx/rays", 780) { Y = 40, Light = true, Alpha = 0.42f, Tint = "#B8F7D0" },
                    new Image("fx/glow", 520) { Y = 40, Light = true, Tint = "#FFC65A", Alpha = 0.5f },
                },
            });
            Add(new Image(product.Picture) { Size = new Vector2(392, 300), Y = 62 });
            var sticker = ShopLooks.Sticker(product, 118);
            sticker.Position = new Vector2(172, 164);
            Add(sticker);
            Add(new Label(Reward.Preview(product.Contents[0]).BesideIcon, TextLook.Hero, 84) { Name = "BillAmount", Y = -158, MaxWidth = 420 });
        }
    }
}
