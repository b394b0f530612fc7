using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Introduces deluxe dice, and leads to the board, where the first ones wait.</summary>
public sealed class PaidDiceRollIntroductionPopup : BasePopup
{
    private Node? m_Dice, m_Button;

    protected override Node Build() => new PopupPanel(Text.Key("DELUXE_DICE"), Hide)
    {
        Size = new Vector2(1060, 800),
        Y = -14,
        Content =
        {
            new Frame("ui/frame_felt")
            {
                Size = new Vector2(940, 340),
                Y = 133,
                Clips = true,
                Content =
                {
                    new Image("fx/rays", 1000) { Light = true, Alpha = 0.45f, Tint = "#B8F7D0" },
                    new Image("fx/glow", 640) { Light = true, Tint = "#2FD69A" },
                    (m_Dice = new Node
                    {
                        Content =
                        {
                            new Image("dice/amber", 210) { Position = new Vector2(-250, -6), Rotation = 12 },
                            new Image("dice/ruby", 210) { Position = new Vector2(250, -6), Rotation = -12 },
                            new Image("dice/jade", 290) { Y = 12 },
                        },
                    }),
                },
            },
            new Label(Text.Key("DELUXE_DICE_INTRODUCTION"), TextLook.Read, 29)
            {
                Y = -126,
                Size = new Vector2(900, 150),
                Align = Anchors.Centre,
                Wraps = true,
                LineHeight = 1.35f,
            },
            (m_Button = new Button("ui/btn_orange", Text.Key("TO_THE_BOARD"), GoToBoard, 44)
            { Name = "TakeDiceButton", Size = new Vector2(460, 116), Y = -290 }),
        },
    };

    /// <summary>Lets the dice appear first, and then the button.</summary>
    protected override void OnShown()
    {
        foreach (var (part, delay) in new[] { (m_Dice, 0.2f), (m_Button, 0.5f) })
        {
            part!.Scale = Vector2.Zero;
            part.TweenScale(1, 0.33f, Ease.OutBack).Delay(delay);
        }
    }

    private void GoToBoard()
    {
        Hide();
        BoardwalkPopup.Open();
    }
}
