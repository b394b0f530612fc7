using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Core.Loading;

public enum LoadState
{
    None,
    GameStarted,
    ConfigLoaded,
    UserLoggedIn,
    GameDataLoaded,
    RegionMapLoaded,
    ItemsLoadedAppearance,
    ItemsLoadedShop,
    ItemsLoadedChest,
    ItemsLoadedCardPack,
    ItemsLoadedOther,
    AvatarsLoaded,
    FriendsLoaded,
    AutoClaimedAchievements,
    MissionsLoaded,
    CommunityConfigLoaded,
    GameEventsLoaded,
}

/// <summary>Adds up what has arrived. Each piece counts once per load; at 100 the first scene may open.</summary>
public sealed class LoadManager : Singleton<LoadManager>
{
    private const int COMPLETED_LOAD_PERCENTAGE = 100;

    private static readonly Dictionary<LoadState, int> m_Percentages = new()
    {
        [LoadState.GameStarted] = 0,
        [LoadState.ConfigLoaded] = 0,
        [LoadState.UserLoggedIn] = 15,
        [LoadState.GameDataLoaded] = 15,
        [LoadState.RegionMapLoaded] = 10,
        [LoadState.GameEventsLoaded] = 5,
        [LoadState.ItemsLoadedAppearance] = 3,
        [LoadState.ItemsLoadedShop] = 5,
        [LoadState.ItemsLoadedChest] = 3,
        [LoadState.ItemsLoadedCardPack] = 2,
        [LoadState.ItemsLoadedOther] = 2,
        [LoadState.AvatarsLoaded] = 10,
        [LoadState.FriendsLoaded] = 10,
        [LoadState.AutoClaimedAchievements] = 5,
        [LoadState.MissionsLoaded] = 10,
        [LoadState.CommunityConfigLoaded] = 5,
    };

    private readonly HashSet<LoadState> m_Arrived = [];

    public int Percentage { get; private set; }

    /// <summary>What is still missing, for the log of a load that stands still.</summary>
    public IEnumerable<LoadState> Missing => m_Percentages.Keys.Where(state => m_Percentages[state] > 0 && !m_Arrived.Contains(state));

    protected override void OnCreate()
    {
        GameEvents.OnRestart += Reset;
        LoadEvents.OnLoadPercentageIncreased += Add;
    }

    protected override void OnDestroy()
    {
        GameEvents.OnRestart -= Reset;
        LoadEvents.OnLoadPercentageIncreased -= Add;
    }

    private void Reset()
    {
        m_Arrived.Clear();
        Percentage = 0;
    }

    private void Add(LoadState state)
    {
        if (Percentage >= COMPLETED_LOAD_PERCENTAGE || !m_Percentages.TryGetValue(state, out var weight) || !m_Arrived.Add(state)) return;
        Percentage += weight;
        LoadEvents.OnLoadPercentageUpdated.Raise(Percentage);
        if (Percentage >= COMPLETED_LOAD_PERCENTAGE) LoadEvents.OnLoadCompleted.Raise();
    }
}
