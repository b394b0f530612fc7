using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Wheels;

/// <summary>
/// The button in the middle of the wheel. It shows how many tokens the player has for this wheel. Without a token, the golden wheel's
/// button shows the price of a turn.
/// </summary>
internal sealed class SpinButton : Node
{
    private readonly SpinningWheelItem m_Wheel;
    private readonly Button m_Button;
    private readonly Node? m_Price, m_Tokens;
    private readonly Label m_Count = new("", TextLook.Plain, 28) { Name = "TokenCount", MaxWidth = 44 };

    /// <param name="spin">Spins the wheel. The button is locked until this has ended.</param>
    public SpinButton(Func<Task> spin, SpinningWheelItem wheel)
    {
        m_Wheel = wheel;
        Add(m_Button = new Button(SpinningWheelStage.Own(wheel.Theme?.Button, "ui/btn_round_orange"), Text.Key("SPIN"), spin, 54)
        { Name = "SpinButton", Size = new Vector2(304), Ends = 36 });
        if (wheel.Product is { } product)
            Add(m_Price = new Node
            {
                Y = -82,
                Content =
                {
                    new Frame("ui/label") { Size = new Vector2(148, 54) },
                    new Image("icons/play_money", 60) { X = -58 },
                    new Label(product.PriceString, TextLook.Plain, 30) { X = 20, MaxWidth = 90 },
                },
            });
        if (!wheel.IsDaily)
            Add(m_Tokens = new Node
            {
                Position = new Vector2(98, 90),
                Content = { new Image("wheel/token", 96), new Frame("ui/badge")
                { Size = new Vector2(48), Position = new Vector2(34, 30), Content = { m_Count } } },
            });
    }

    /// <param name="isPlaying">Whether a turn is being shown. Until its end the player can't pay for another one.</param>
    public void Refresh(bool isPlaying)
    {
        // Without a token the button leads to the merchant, or says that he is away.
        m_Button.Interactable = !isPlaying && (m_Wheel.CanSpin || !m_Wheel.IsDaily);
        m_Button.IsArmed = !isPlaying && (m_Wheel.CanSpin || m_Wheel.IsConversion);
        m_Button.Text = Text.Key(isPlaying || m_Wheel.IsDaily || m_Price is not null || m_Wheel.Tokens > 0 ? "SPIN" : "BUY");
        m_Price?.Active = !isPlaying && m_Wheel.Tokens == 0;
        m_Tokens?.Active = m_Wheel.Tokens > 0;
        if (m_Wheel.IsDaily || m_Count.Text == $"{m_Wheel.Tokens}") return;
        if (!m_Count.Text.IsEmpty) m_Tokens?.TweenScale(1.1f, 0.1f, Ease.InOutSine).Repeat(2, Rounds.Yoyo).Replacing();
        m_Count.Text = $"{m_Wheel.Tokens}";
    }
}
