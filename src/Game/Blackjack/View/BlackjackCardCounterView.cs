using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Blackjack.View;

/// <summary>The points of a hand, at the lower edge of its cards.</summary>
public sealed class BlackjackCardCounterView : Frame
{
    private readonly Label m_Label;
    private readonly bool m_IsLarge;

    public BlackjackCardCounterView(bool isLarge) : base("ui/label")
    {
        m_IsLarge = isLarge;
        m_Label = new Label("", TextLook.Plain, isLarge ? 28 : 23);
        Add(m_Label);
        Active = false;
    }

    /// <summary>Shows the points. An empty value hides the counter.</summary>
    public void Show(string value, bool instant)
    {
        var isNew = value != m_Label.Text.ToString();
        m_Label.Text = value;
        Active = value.Length > 0;
        Fit();
        if (isNew && Active && !instant) Pop(1.1f, 0.2f);
    }

    public void SetStatus(HandStatus status, bool instant)
    {
        (Picture, Tint) = (Stage.Current.Host.Pictures[status == HandStatus.None ? "ui/label" : "ui/tag"], HandStatuses.ColourOf(status));
        m_Label.Look = HandStatuses.LookOf(status);
        Fit();
        if (status != HandStatus.None && !instant) Pop(0.8f, 0.3f);
    }

    private void Fit() => Size = new Vector2(Math.Max(m_IsLarge ? 62 : 52, m_Label.PreferredSize.X + 26), m_IsLarge ? 42 : 36);

    private void Pop(float from, float seconds)
    {
        Scale = new Vector2(from);
        this.TweenScale(1, seconds, Ease.OutBack).Replacing();
    }
}
