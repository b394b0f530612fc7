using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Outside;

internal enum PaymentMethod
{
    /// <summary>The player has closed the question, and buys nothing.</summary>
    None,
    Store,
    Browser,
}

/// <param name="Bonus">The chips that the player gets in addition if they pay in the browser.</param>
internal abstract record PaymentQuestion(long Bonus)
{
    private readonly TaskCompletionSource<PaymentMethod> m_Chosen = new();

    public Task<PaymentMethod> Chosen => m_Chosen.Task;

    public void Choose(PaymentMethod method) => m_Chosen.TrySetResult(method);
}

/// <summary>Asks where the player wants to pay. If they close the popup, nothing is bought.</summary>
internal abstract class PaymentMethodPopup<T> : BasePopup<T> where T : PaymentQuestion
{
    /// <summary>An explanation of the two ways to pay. Empty for none.</summary>
    protected virtual Text Message => default;

    /// <summary>The price in the browser. Empty if it isn't shown.</summary>
    protected virtual Text Price => default;

    protected override Node Build()
    {
        var answers =
            new AnswerRow(Text.Key("PAY_IN_STORE"), () => Choose(PaymentMethod.Store), Text.Key("PAY_IN_BROWSER"), () => Choose(PaymentMethod.Browser));
        answers.No.Label.Type = answers.Yes.Label.Type = 38;
        if (!Price.IsEmpty) answers.Yes.Sub = Price;
        return new PopupPanel(Text.Key("HOW_TO_PAY"), Hide)
        {
            Size = new Vector2(920, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(60, 84, 60, 56),
                    Spacing = 32,
                    Content =
                    {
                        new Showpiece(new Vector2(800, 260), new Image("shop/chips_3", 300) { X = -210 })
                        {
                            Content =
                            {
                                new Label(Amounts.Written(Arguments.Bonus), TextLook.Hero, 88)
                                { Name = "Bonus", Position = new Vector2(150, 22), MaxWidth = 420 },
                                new Label(Text.Key("EXTRA_CHIPS"), TextLook.Light, 26) { Position = new Vector2(150, -54), MaxWidth = 420 },
                            },
                        },
                        new Label(Message, TextLook.Read, 28) { Size = new Vector2(760, 0), Wraps = true, LineHeight = 1.4f, Active = !Message.IsEmpty },
                        answers,
                    },
                },
            },
        };
    }

    protected override void OnHidden() => Arguments.Choose(PaymentMethod.None);

    private void Choose(PaymentMethod method)
    {
        Arguments.Choose(method);
        Hide();
    }
}
