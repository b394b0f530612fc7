using Quillfern.Game.Gallery;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Tables;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Poker;

public sealed class MultiTableTests : StageTest
{
    [Fact]
    public void The_countdown_of_a_table_that_calls_never_lies_on_the_next_one()
    {
        Stage.Root.Add(Exhibits.All.Single(static one => one.Name == "MultiTableSelector").Build());
        var seen = 0;
        for (var frame = 0; frame < 60 * 8; frame++)
        {
            Stage.Step();
            MultiTableSelectable[] tiles = [.. Stage.Root.Find<MultiTableSelectable>().OrderByDescending(static tile => tile.WorldPosition.Y)];
            foreach (var (tile, next) in tiles.Zip(tiles.Skip(1)))
            {
                var ring = tile.Find<TurnRing>().Single();
                if (!ring.IsActiveInTree || ring.Parent!.Parent!.Alpha == 0) continue;
                seen++;
                Assert.True(ring.ToWorld(new(0, -80)).Y >= next.ToWorld(new(0, next.Box.Top)).Y, $"Frame {frame}");
            }
        }
        Assert.True(seen > 60);
    }
}
