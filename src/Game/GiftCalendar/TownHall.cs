using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.GiftCalendar;

namespace Quillfern.Game.GiftCalendar;

/// <summary>
/// The town hall at the end of the lane. Its golden doors open after the last day, and its stars show how rich their gift will be.
/// </summary>
internal sealed class TownHall : Pressable
{
    /// <summary>The arc on which the stars hang: half its width, the height of its ends, and how much higher its middle is.</summary>
    private const float HALF_ARC = 92, ARC_ENDS = 300, ARC_RISE = 38;

    /// <summary>The width of a star. If they have less room on the arc, all are smaller.</summary>
    private const float STAR = 61;

    private readonly Action m_Choose;

    public TownHall(EventCalendarData calendar, int opened, bool isOver, Action choose)
    {
        (m_Choose, Pivot, Size, Name) = (choose, Anchors.Bottom, new Vector2(380, 640), "GoldenDoors");
        var hall = new Node
        {
            Anchor = Anchors.Bottom,
            Content =
            {
                new Image("calendar/hall", 440) { Y = 366, Tint = isOver ? Colour.White : "#CFCBEA" },
                new Node
                {
                    Scale = new Vector2(0.84f),
                    Y = 22,
                    Content =
                    {
                        new Image("calendar/doorway_gold", 300) { Y = 156 },
                        new Image(calendar.BonusClaimed ? "calendar/golden_open" : "calendar/golden", calendar.BonusClaimed ? 380 : 300)
                        { Y = 156, Tint = isOver ? Colour.White : "#E4DCE8" },
                    },
                },
            },
        };
        var count = calendar.Rewards.Count;
        foreach (var (i, needed) in calendar.Rewards.Index())
        {
            // From -1 at the left end of the arc to 1 at the right end.
            var along = count == 1 ? 0 : 2f * i / (count - 1) - 1;
            hall.Add(new Node
            {
                Position = new Vector2(along * HALF_ARC, ARC_ENDS + ARC_RISE * (1 - along * along)),
                Scale = new Vector2(Math.Min(1, 2 * HALF_ARC / (count - 1) / STAR)),
                Content =
                {
                    new Image(opened >= needed ? "calendar/star_lit" : "calendar/star", 138),
                    new Label(needed.ToString(CultureInfo.InvariantCulture), TextLook.Light, 24) { Y = -1 },
                },
            });
        }
        Add(hall);
    }

    protected override void OnPress() => m_Choose();
}
