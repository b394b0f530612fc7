using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Lobby;
using Quillfern.Game.Tables;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Lobby;

public sealed class MorningTests : StageTest
{
    [Fact]
    public void A_table_after_midnight_counts_for_the_new_day()
    {
        var midnight = new DateTimeOffset(new DateTime(2028, 2, 29, 0, 0, 0, DateTimeKind.Local)).ToUnixTimeMilliseconds();
        var game = (BaseGame)ShowExhibit("Table");
        TimeManager.Instance.ServerTime = midnight - 600_000;
        _ = Morning.Instance;
        GameEvents.OnGameDataProcessed.Raise();
        Assert.True(Morning.Instance.IsOn);
        GamesControllerEvents.OnGameStarted.Raise(game);
        Assert.False(Morning.Instance.IsOn);

        TimeManager.Instance.ServerTime = midnight + 600_000;
        GamesControllerEvents.OnGameStarted.Raise(game);
        // The player logs in again.
        GameEvents.OnGameDataProcessed.Raise();
        Assert.False(Morning.Instance.IsOn);
    }
}
