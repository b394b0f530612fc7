using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Missions;

/// <summary>The points that the missions of a list have brought. New points are added when they have landed here.</summary>
internal sealed class PointsCounter : Node
{
    public const float SECONDS_OF_FLIGHT = 1;
    private const float SECONDS_OF_COUNT = 0.5f;

    private readonly Label m_Amount;
    private long m_Points, m_Landed;
    private Tween? m_Count;

    public PointsCounter(string icon, float iconSize, float type, TextLook? look = null)
    {
        m_Amount = new Label("", look ?? TextLook.Hero, type) { Name = "Points", Pivot = Anchors.Left, X = iconSize / 2 + 10 };
        Add(Icon = new Image(icon) { Size = new Vector2(iconSize) });
        Add(m_Amount);
    }

    /// <summary>Raised when new points have landed and no more are on their way.</summary>
    public event Action? Landed;

    public Node Icon { get; }

    public void Show(long points)
    {
        Tween.Kill(m_Amount);
        m_Points = m_Landed = points;
        m_Amount.Text = Amounts.Written(points);
    }

    /// <summary>Counts new points as soon as they have landed. Returns false if none are on their way.</summary>
    public bool CountTo(long points)
    {
        if (points == m_Points) return m_Landed != m_Points;
        var count = Tween.Count(m_Points, points, SECONDS_OF_COUNT, value => m_Amount.Text = Amounts.Written(value)).Of(m_Amount).Delay(SECONDS_OF_FLIGHT);
        count.OnStart(() => Land(points, count));
        m_Points = points;
        return true;
    }

    /// <summary>Lets the icon pulse when a flying point has landed.</summary>
    public void Pulse()
    {
        Tween.Kill(Icon);
        Icon.TweenScale(1.1f, 0.025f, Ease.InSine).OnComplete(() => Icon.TweenScale(1, 0.2f, Ease.OutSine));
    }

    private void Land(long points, Tween count)
    {
        // The count of earlier points may not have ended yet.
        m_Count?.Kill();
        (m_Count, m_Landed) = (count, points);
        if (points == m_Points) Landed.Raise();
    }
}
