using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.Game.Chat;

/// <summary>The heading above the messages of a day. It changes when midnight passes, for example from "today" to "yesterday".</summary>
internal sealed class DayHeading(DateTime day) : Label(Days.Heading(day), TextLook.Faint, 20)
{
    private DateTime m_Today = PlayerDays.Today;

    protected override void OnCreate() => Hear(TimeEvents.OnSecondPassed, RefreshDay);

    private void RefreshDay()
    {
        if (m_Today == PlayerDays.Today) return;
        m_Today = PlayerDays.Today;
        Text = Days.Heading(day);
    }
}
