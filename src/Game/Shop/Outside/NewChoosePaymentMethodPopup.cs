using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Outside;

/// <param name="PriceString">Empty when nobody knows it.</param>
internal sealed record PricedPaymentChoice(long Bonus, string PriceString) : PaymentQuestion(Bonus), IPopupArguments<NewChoosePaymentMethodPopup>;

/// <summary>Tells the price in the browser, too. Nothing opens it yet.</summary>
internal sealed class NewChoosePaymentMethodPopup : PaymentMethodPopup<PricedPaymentChoice>
{
    protected override Text Price => Arguments.PriceString.Length > 0 ? Arguments.PriceString : "---";
}
