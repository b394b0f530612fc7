using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop;

/// <summary>How long the seat of who has lost his chips still waits, while he looks for others. Without such a seat there is nothing.</summary>
internal sealed class SeatClock : Node
{
    private static readonly Vector2 m_Place = new(650, 404);

    protected override void OnStart()
    {
        if (GamesController.HasInstance && GamesController.Instance.Active?.Table.SeatEndsAt is { } end)
            Add(new Frame("ui/label")
            {
                Name = "SeatClock",
                Size = new Vector2(150, 56),
                Position = m_Place,
                Content = { new CountdownLabel(TextLook.Light, 28, () => Times.ShortFormatTimeMinutes(Math.Max(0, end - Stage.Current.Time.Real))) { X = -32 } },
            });
    }
}
