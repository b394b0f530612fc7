using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

public sealed record FailedPurchase(Text Reason, Action? TryAgain) : IPopupArguments<PurchaseFailedPopup>;

/// <summary>Tells the player why a purchase has failed, and shows that their money is still in the purse.</summary>
public sealed class PurchaseFailedPopup : BasePopup<FailedPurchase>
{
    protected override Node Build()
    {
        var canTry = Arguments.TryAgain is not null;
        return new PopupPanel(Text.Key("PURCHASE_FAILED"), Hide)
        {
            Size = new Vector2(1060, 760),
            Y = -10,
            Content =
            {
                new Showpiece(new Vector2(900, 320), new Image("shop/purse", 360) { Position = new Vector2(-214, 4) }, isJoyful: false)
                {
                    Y = 136,
                    Content =
                    {
                        new Label(ShopManager.Instance.WrittenPurse, ShopLooks.Gilt, 84) { Position = new Vector2(190, 24), MaxWidth = 440 },
                        new Label(Text.Key("STILL_IN_YOUR_PURSE"), TextLook.Plain, 26) { Position = new Vector2(190, -50), MaxWidth = 440 },
                    },
                },
                new Label(Arguments.Reason, TextLook.Read, 28)
                { Size = new Vector2(860, 120), Y = -106, Wraps = true, Align = Anchors.Centre, LineHeight = 1.45f },
                new Button("ui/btn_naked", canTry ? Text.Key("NOT_NOW") : Text.Key("OK"), Hide, 38)
                { Name = "NotNowButton", Size = new Vector2(434, 120), Position = new Vector2(canTry ? -233 : 0, -262) },
                new Button("ui/btn_orange", Text.Key("TRY_AGAIN"), TryAgain, 42)
                { Name = "TryAgainButton", Active = canTry, Size = new Vector2(434, 120), Position = new Vector2(233, -262) },
            },
        };
    }

    private void TryAgain()
    {
        var again = Arguments.TryAgain;
        Hide();
        again?.Invoke();
    }
}
