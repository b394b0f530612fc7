using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Ui;

/// <summary>A clock icon with the time that is left.</summary>
internal sealed class CountdownLabel : Node
{
    private readonly Func<Text> m_TimeLeft;
    private readonly Label m_Time;

    public CountdownLabel(TextLook look, float type, Func<Text> timeLeft)
    {
        m_TimeLeft = timeLeft;
        Add(new Image("icons/clock") { Size = new Vector2(type * 1.7f), X = -type * 0.2f });
        Add(m_Time = new Label("", look, type) { Name = "TimeLeft", Pivot = Anchors.Left, X = type * 0.85f });
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Show);
        Show();
    }

    private void Show() => m_Time.Text = m_TimeLeft();
}
