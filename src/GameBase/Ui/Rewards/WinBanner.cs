using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Ui;

/// <summary>A green cloth that shows the winnings in a game. The caller removes it.</summary>
public sealed class WinBanner : Node
{
    /// <summary>Seconds until an amount of money has been counted.</summary>
    public const float COUNT_SECONDS = 1.33f;

    private const float POP_SECONDS = 0.33f, ASK_SECONDS = 0.5f, PULSE_SECONDS = 0.75f;

    private readonly Reward m_Reward;
    private readonly bool m_Waits;
    private readonly Label m_Amount = new("", TextLook.Hero, 118) { Name = "WonAmount", Y = -18, MaxWidth = 700 }, m_Press;

    /// <param name="waits">Whether the game waits for a press. After the amount, the banner then tells the player to press.</param>
    /// <param name="closes">Whether the game closes after that press.</param>
    public WinBanner(Reward reward, bool waits = true, bool closes = false)
    {
        (m_Reward, m_Waits) = (reward, waits);
        Add(new Frame("fx/banner")
        {
            Size = new Vector2(1160, 260),
            Content =
            {
                new Label(reward.Title, TextLook.Title, 44) { Name = "WonTitle", Y = 76, MaxWidth = 640 },
                m_Amount,
                new Image("fx/sprig", 120) { Position = new Vector2(-430, 0), Alpha = 0.55f },
                new Image("fx/sprig", 120) { Position = new Vector2(430, 0), Alpha = 0.55f, Scale = new Vector2(-1, 1) },
            },
        });
        Add(Celebration.Sparks(new Vector2(900, 200)));
        Add(m_Press = new Label(Text.Key(closes ? "TAP_TO_CLOSE" : "TAP_TO_CONTINUE"), TextLook.Light, 28) { Active = false, Y = -162, MaxWidth = 700 });
    }

    protected override void OnStart()
    {
        Scale = new Vector2(0.6f);
        this.TweenScale(1, POP_SECONDS, Ease.OutBack);
        if (m_Waits) this.DelayedAction(AskForPress, COUNT_SECONDS);
        if (m_Reward.Type.IsThing) m_Amount.Text = m_Reward.Words;
        else m_Amount.CurrencyCountTo(0, m_Reward.Amount, COUNT_SECONDS, Ease.OutQuad, "+").OnComplete(Pop);
        SoundManager.Instance.PlaySound(m_Reward.Type.IsThing ? SoundNames.SPINNING_WHEEL_ITEM_DISPLAY_APPEARS : SoundNames.WIN_METER);
    }

    private void AskForPress()
    {
        (m_Press.Active, m_Press.Scale) = (true, Vector2.Zero);
        m_Press.TweenScale(1, ASK_SECONDS, Ease.InOutSine)
            .OnComplete(() => m_Press.TweenScale(0.95f, PULSE_SECONDS, Ease.InOutSine).Forever(Rounds.Yoyo));
    }

    /// <summary>Lets the amount jump when it has been counted.</summary>
    private void Pop() => m_Amount.TweenScale(1.2f, 0.1f, Ease.OutQuart).OnComplete(() => m_Amount.TweenScale(1, 0.33f, Ease.OutBack));
}
