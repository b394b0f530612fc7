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
    private static readonly Vector2[] m_Stars = [new(-92, 300), new(0, 338), new(92, 300)];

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
        foreach (var (needed, place) in calendar.Rewards.Zip(m_Stars))
        {
            hall.Add(new Image(opened >= needed ? "calendar/star_lit" : "calendar/star", 138) { Position = place });
            hall.Add(new Label(needed.ToString(CultureInfo.InvariantCulture), TextLook.Light, 24) { Position = place - new Vector2(0, 1) });
        }
        Add(hall);
    }

    protected override void OnPress() => m_Choose();
}
