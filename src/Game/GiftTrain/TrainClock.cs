using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.GiftTrain;

/// <summary>A clock with the time until the train leaves.</summary>
internal sealed class TrainClock : Node
{
    public TrainClock(RollingOfferController train)
    {
        Size = new Vector2(214, 50);
        Add(new Frame("ui/label") { Stretch = 0 });
        Add(new Image("icons/clock", 38) { X = -78 });
        Add(new TimeLabel(() => train.SecondsLeft < 1 ? Text.Key("ENDED") : Times.FormatTimeDays(train.SecondsLeft), TextLook.Light, 26)
        { Name = "TrainTime", X = 20, MaxWidth = 150 });
    }
}
