using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

/// <summary>Takes the place of a table's price and button while the table is only announced, and counts down until it opens.</summary>
internal sealed class OpeningTime : Frame
{
    public OpeningTime(Tournament table) : base("ui/frame_sheet")
    {
        Size = new Vector2(396, 124);
        Add(new TimeLabel(
            () => Text.Key("OPENS_IN_X", ("TIME", Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(table.StartTime)))),
            TextLook.DarkBold, 32)
        { MaxWidth = 356 });
    }
}
