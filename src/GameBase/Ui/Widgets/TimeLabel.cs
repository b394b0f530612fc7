using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>A label whose text changes with the time, so that it is written again each second.</summary>
public sealed class TimeLabel(Func<Text> write, TextLook look, float type) : Label("", look, type)
{
    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Show);
        Show();
    }

    private void Show() => Text = write();
}
