using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Loading.View;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Calendar;

public static class GameEventsEvents
{
    public static Action? OnGameEventsLoaded;
}

/// <summary>The server's timed events. Switched off, they count as loaded and empty.</summary>
public sealed class GameEventsManager : PlayerManager<GameEventsManager>
{
    protected override void OnCreate() => LoadEvents.OnGameDataRead += Load;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Load;

    private static async void Load(GameData data)
    {
        StartScreenData[] looks = [];
        if (DataPairManager.Instance.GetBool("GAME_EVENTS_ENABLED"))
        {
            var reply = await ExternalCommunicationManager.Instance.Call("v1.0/game-event/get-game-events.json", [], ReadLoadingScreens);
            if (!reply.IsAnswered) return;
            looks = reply.Value ?? [];
        }
        StartScreenSchedule.Update(looks);
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameEventsLoaded);
        GameEventsEvents.OnGameEventsLoaded.Raise();
    }

    /// <summary>Looks of the first screens that have days of their own.</summary>
    private static StartScreenData[] ReadLoadingScreens(JsonElement reply) =>
    [
        .. reply.Member("gameEvents").Objects("dynamicLoader")
            .Select(static one => new StartScreenData(one.Text("loaderType"), one.Long("startDate"), one.Long("endDate"))),
    ];
}
