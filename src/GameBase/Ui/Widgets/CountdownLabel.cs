using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A clock icon with the time that is left.</summary>
public sealed class CountdownLabel : Node
{
    public CountdownLabel(TextLook look, float type, Func<Text> timeLeft)
    {
        Add(new Image("icons/clock") { Size = new Vector2(type * 1.7f), X = -type * 0.2f });
        Add(new TimeLabel(timeLeft, look, type) { Name = "TimeLeft", Pivot = Anchors.Left, X = type * 0.85f });
    }
}
