using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;

namespace Quillfern.Game.Community;

/// <summary>Asks for the rules of clubs once the items are known.</summary>
public sealed class CommunityManager : PlayerManager<CommunityManager>
{
    protected override void OnCreate() => ItemEvents.OnAllItemsLoaded += Load;
    protected override void OnDestroy() => ItemEvents.OnAllItemsLoaded -= Load;

    private static async void Load()
    {
        var reply = await ExternalCommunicationManager.Instance.Call("v1.0/team/get-config.json");
        if (reply.IsAnswered) LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.CommunityConfigLoaded);
    }
}
