using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Missions;

/// <summary>The points that the missions of a list have brought. New points are added when they have landed here.</summary>
internal sealed class PointsCounter : Node
{
    public const float SECONDS_OF_FLIGHT = 1;
    private const float SECONDS_OF_COUNT = 0.5f;

    private readonly Label m_Amount;
    private long m_Shown;

    public PointsCounter(string icon, float iconSize, float type, TextLook? look = null)
    {
        m_Amount = new Label("", look ?? TextLook.Hero, type) { Name = "Points", Pivot = Anchors.Left, X = iconSize / 2 + 10 };
        Add(Icon = new Image(icon) { Size = new Vector2(iconSize) });
        Add(m_Amount);
    }

    public Node Icon { get; }

    public void Show(long points)
    {
        Tween.Kill(m_Amount);
        m_Shown = points;
        m_Amount.Text = Amounts.Written(points);
    }

    public void CountTo(long points)
    {
        if (points == m_Shown) return;
        Tween.Kill(m_Amount);
        var from = m_Shown;
        m_Shown = points;
        Tween.Count(from, points, SECONDS_OF_COUNT, value => m_Amount.Text = Amounts.Written(value)).Of(m_Amount).Delay(SECONDS_OF_FLIGHT);
    }

    /// <summary>Lets the icon pulse when a flying point has landed.</summary>
    public void Pulse()
    {
        Tween.Kill(Icon);
        Icon.TweenScale(1.1f, 0.025f, Ease.InSine).OnComplete(() => Icon.TweenScale(1, 0.2f, Ease.OutSine));
    }
}
