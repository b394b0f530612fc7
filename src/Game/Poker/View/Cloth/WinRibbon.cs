using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>A ribbon across the table that says which hand has won, and how much.</summary>
public sealed class WinRibbon : Node
{
    private const float ENDS = 200;
    private const float NARROWEST = 640, WIDEST = 900;

    private readonly Frame m_Ribbon = new("fx/ribbon");
    private readonly Label m_Text = new("", TextLook.Title, 38) { Y = 10, MaxWidth = WIDEST - ENDS };

    public WinRibbon()
    {
        Active = false;
        Add(m_Ribbon);
        Add(m_Text);
    }

    public void Show(Text text, bool instant)
    {
        Tween.Kill(this);
        m_Text.Text = text;
        m_Ribbon.Size = new Vector2(Math.Clamp(m_Text.PreferredSize.X + ENDS, NARROWEST, WIDEST), 110);
        (Active, Alpha) = (true, 1);
        if (instant) return;
        Alpha = 0;
        this.TweenAlpha(1, 0.15f, Ease.Linear);
        m_Ribbon.Scale = new Vector2(0.6f, 1);
        m_Ribbon.TweenScale(1, 0.33f, Ease.OutBack).Replacing();
    }

    public void Hide(bool instant)
    {
        if (!Active) return;
        Tween.Kill(this);
        this.TweenAlpha(0, instant ? 0 : 0.2f, Ease.Linear).OnComplete(() => Active = false);
    }
}
