using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Outside;

internal sealed record PlainPaymentChoice(long Bonus) : PaymentQuestion(Bonus), IPopupArguments<ChoosePaymentMethodPopup>;

/// <summary>Asks how the player wants to pay, and shows the extra chips for paying in the browser. Nothing opens this popup yet.</summary>
internal sealed class ChoosePaymentMethodPopup : PaymentMethodPopup<PlainPaymentChoice>;
