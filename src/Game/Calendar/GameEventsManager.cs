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
public sealed class GameEventsManager : Singleton<GameEventsManager>
{
    public bool IsInitialized { get; private set; }

    /// <summary>Looks of the first screens that have days of their own.</summary>
    public IReadOnlyList<StartScreenData> LoadingScreens { get; private set; } = [];

    protected override void OnCreate() => DataProcessManager.Instance.GameDataProcessed += Load;

    protected override void OnDestroy()
    {
        if (DataProcessManager.HasInstance) DataProcessManager.Instance.GameDataProcessed -= Load;
    }

    private async void Load(GameData data)
    {
        (IsInitialized, LoadingScreens) = (false, []);
        if (DataPairManager.Instance.GetBool("GAME_EVENTS_ENABLED"))
        {
            var reply = await ExternalCommunicationManager.Instance.Call("v1.0/game-event/get-game-events.json", [], ReadLoadingScreens);
            if (!reply.IsAnswered) return;
            LoadingScreens = reply.Value ?? [];
        }
        IsInitialized = true;
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameEventsLoaded);
        GameEventsEvents.OnGameEventsLoaded.Raise();
    }

    private static StartScreenData[] ReadLoadingScreens(JsonElement reply) =>
    [
        .. reply.Member("gameEvents").Objects("dynamicLoader")
            .Select(static one => new StartScreenData(one.Text("loaderType"), one.Long("startDate"), one.Long("endDate"))),
    ];
}
