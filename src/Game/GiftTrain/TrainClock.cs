using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.GiftTrain;

/// <summary>A clock with the time until the train leaves.</summary>
internal sealed class TrainClock : Node
{
    private readonly RollingOfferController m_Train;
    private readonly Label m_Time = new("", TextLook.Light, 26) { Name = "TrainTime", X = 20, MaxWidth = 150 };

    public TrainClock(RollingOfferController train)
    {
        m_Train = train;
        Size = new Vector2(214, 50);
        Add(new Frame("ui/label") { Stretch = 0 });
        Add(new Image("icons/clock", 38) { X = -78 });
        Add(m_Time);
        Refresh();
    }

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, Refresh);

    private void Refresh() => m_Time.Text = m_Train.SecondsLeft < 1 ? Text.Key("ENDED") : Times.FormatTimeDays(m_Train.SecondsLeft);
}
