using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop.Outside;

/// <param name="StopWaiting">Called when the player doesn't want to wait any longer. If they still pay, the goods arrive later.</param>
internal sealed record PaymentInfo(Action StopWaiting) : IPopupArguments<PaymentInfoPopup>;

/// <summary>Shown while the player pays outside the game. The popup closes when the payment has ended.</summary>
internal sealed class PaymentInfoPopup : BasePopup<PaymentInfo>
{
    private bool m_IsWaitedFor;

    protected override Node Build() => new PopupPanel(Text.Key("PAYING_OUTSIDE"), Hide)
    {
        Size = new Vector2(920, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(60, 84, 60, 56),
                Spacing = 36,
                Content =
                {
                    new Showpiece(new Vector2(800, 260), new Image("shop/purse", 300) { X = -160 }, isJoyful: false)
                    { Content = { new Loader(120) { X = 170, Tint = "#F2C264" } } },
                    new Label(Text.Key("PAYING_OUTSIDE_MESSAGE"), TextLook.Read, 28) { Size = new Vector2(760, 0), Wraps = true, LineHeight = 1.4f },
                    new Button("ui/btn_naked", Text.Key("DONT_WAIT"), Hide, 42) { Name = "DontWaitButton", Size = new Vector2(440, 116) },
                },
            },
        },
    };

    /// <summary>
    /// Closes the popup because it is the player's turn at a table. The game keeps waiting for the payment, and shows its result later.
    /// </summary>
    protected override void MakeWay()
    {
        m_IsWaitedFor = true;
        base.MakeWay();
        m_IsWaitedFor = false;
    }

    protected override void OnHidden()
    {
        if (!m_IsWaitedFor) Arguments.StopWaiting();
    }
}
