using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Outside;

/// <param name="PriceString">The price in the browser, or empty if it isn't known.</param>
internal sealed record PricedPaymentChoice(long Bonus, string PriceString) : PaymentQuestion(Bonus), IPopupArguments<NewChoosePaymentMethodPopup>;

/// <summary>Asks how the player wants to pay, and also shows the price in the browser. Nothing opens it yet.</summary>
internal sealed class NewChoosePaymentMethodPopup : PaymentMethodPopup<PricedPaymentChoice>
{
    protected override Text Price => Arguments.PriceString.Length > 0 ? Arguments.PriceString : ShopProduct.NO_PRICE;
}
