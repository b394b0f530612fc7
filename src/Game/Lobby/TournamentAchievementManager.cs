using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;

namespace Quillfern.Game.Lobby;

/// <summary>Rings and tickets won at tables. While the server offers none to claim, the loading has nothing to wait for.</summary>
public sealed class TournamentAchievementManager : Singleton<TournamentAchievementManager>
{
    protected override void OnCreate() => LoadEvents.OnGameDataRead += TellLoaded;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= TellLoaded;

    private static void TellLoaded(GameData data) => LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.AutoClaimedAchievements);
}
