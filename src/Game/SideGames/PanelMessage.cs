using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>A short message that rises over a small game and fades. It says what is missing or what went wrong.</summary>
public sealed class PanelMessage : Node
{
    private const float RISE = 200, RISE_SECONDS = 0.5f, STAYS_SECONDS = 1.8f, FADE_SECONDS = 0.33f;

    private readonly Label m_Words = new("", TextLook.Light, 30) { Name = "PanelMessage", Wraps = true, Size = new Vector2(560, 84) };
    private readonly float m_Foot;

    /// <param name="foot">The height at which the message starts to rise.</param>
    public PanelMessage(float foot)
    {
        (m_Foot, Active) = (foot, false);
        Add(new Frame("ui/frame_panel_now") { Size = new Vector2(640, 124), Content = { m_Words } });
    }

    public void Say(Text words)
    {
        m_Words.Text = words;
        Tween.Kill(this);
        (Active, Alpha, Y) = (true, 0, m_Foot);
        this.TweenAlpha(1, RISE_SECONDS / 2);
        this.TweenY(m_Foot + RISE, RISE_SECONDS, Ease.OutBack)
            .OnComplete(() => Fade().Delay(STAYS_SECONDS));
    }

    /// <summary>Lets the message fade before its time, if it is still there, so that it doesn't cover what happens next.</summary>
    public void Hide()
    {
        if (!Active) return;
        Tween.Kill(this);
        Fade();
    }

    private Tween Fade() => this.TweenAlpha(0, FADE_SECONDS).OnComplete(() => Active = false);
}
