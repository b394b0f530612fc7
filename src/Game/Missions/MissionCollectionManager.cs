using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Missions;

/// <summary>Asks for the lists of missions once the items are known, and tells when all of them have come.</summary>
public sealed class MissionCollectionManager : PlayerManager<MissionCollectionManager>
{
    private static readonly string[] m_Lists =
        ["v1.0/mission/get-list.json", "v1.0/daily-mission/get-list.json", "v1.0/weekly-mission/get-list.json"];

    protected override void OnCreate() => ItemEvents.OnAllItemsLoaded += RequestAllMissions;
    protected override void OnDestroy() => ItemEvents.OnAllItemsLoaded -= RequestAllMissions;

    private static async void RequestAllMissions()
    {
        var replies = await Task.WhenAll(m_Lists.Select(path => ExternalCommunicationManager.Instance.Call(path)));
        if (replies.All(reply => reply.IsAnswered)) LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.MissionsLoaded);
    }
}
