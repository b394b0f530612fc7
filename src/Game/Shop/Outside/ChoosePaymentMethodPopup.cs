using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Outside;

internal sealed record PlainPaymentChoice(long Bonus) : PaymentQuestion(Bonus), IPopupArguments<ChoosePaymentMethodPopup>;

/// <summary>The first of its kind: two buttons, and what comes on top. Nothing opens it yet.</summary>
internal sealed class ChoosePaymentMethodPopup : PaymentMethodPopup<PlainPaymentChoice>;
