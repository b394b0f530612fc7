using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;

namespace Quillfern.Game.Items;

/// <summary>The faces that players can choose. They belong to the items, so they are ready when those are.</summary>
public sealed class AvatarManager : PlayerManager<AvatarManager>
{
    protected override void OnCreate() => ItemEvents.OnAllItemsLoaded += TellLoaded;
    protected override void OnDestroy() => ItemEvents.OnAllItemsLoaded -= TellLoaded;

    private static void TellLoaded() => LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.AvatarsLoaded);
}
