using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Outside;

internal sealed record PlainPaymentChoice(long Bonus) : PaymentQuestion(Bonus), IPopupArguments<ChoosePaymentMethodPopup>;

/// <summary>Asks how the player wants to pay, with two buttons and the bonus for the browser. Nothing opens it yet.</summary>
internal sealed class ChoosePaymentMethodPopup : PaymentMethodPopup<PlainPaymentChoice>;
