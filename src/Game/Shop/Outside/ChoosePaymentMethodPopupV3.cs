using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Outside;

internal sealed record PaymentChoice(long Bonus) : PaymentQuestion(Bonus), IPopupArguments<ChoosePaymentMethodPopupV3>;

/// <summary>Asks how the player wants to pay, and explains that they get extra chips if they pay in the browser.</summary>
internal sealed class ChoosePaymentMethodPopupV3 : PaymentMethodPopup<PaymentChoice>
{
    protected override Text Message => Text.Key("HOW_TO_PAY_MESSAGE");
}
