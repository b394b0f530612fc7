using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Core.Loading;

public enum LoadState
{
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

/// <summary>
/// Adds up what has arrived. Each piece counts once per load; at 100 the first scene may open. A load that stands still with no answer on
/// its way would do so for ever, so the player is offered a restart.
/// </summary>
public sealed class LoadManager : Singleton<LoadManager>, IUpdate
{
    private const double LONGEST_STANDSTILL = 15;
    private const int COMPLETED_LOAD_PERCENTAGE = 100;

    private static readonly Dictionary<LoadState, int> m_Percentages = new()
    {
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

    private double m_LastSign;

    public int Percentage { get; private set; }

    public void Update()
    {
        var now = Stage.Current.Time.Real;
        var isWaitedFor = ExternalCommunicationManager.Instance.IsBusy || PopupManager.Instance.IsAPopupOpen;
        if (Percentage is 0 or >= COMPLETED_LOAD_PERCENTAGE || isWaitedFor) m_LastSign = now;
        if (now - m_LastSign < LONGEST_STANDSTILL) return;
        m_LastSign = double.PositiveInfinity;
        var missing = m_Percentages.Keys.Where(state => m_Percentages[state] > 0 && !m_Arrived.Contains(state));
        Log.Error($"The loading stands still at {Percentage}. Missing: {string.Join(", ", missing)}.");
        ErrorManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);
    }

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
        m_LastSign = Stage.Current.Time.Real;
        Percentage = 0;
    }

    private void Add(LoadState state)
    {
        if (Percentage >= COMPLETED_LOAD_PERCENTAGE || !m_Percentages.TryGetValue(state, out var weight) || !m_Arrived.Add(state)) return;
        Percentage += weight;
        m_LastSign = Stage.Current.Time.Real;
        LoadEvents.OnLoadPercentageUpdated.Raise(Percentage);
        if (Percentage >= COMPLETED_LOAD_PERCENTAGE) LoadEvents.OnLoadCompleted.Raise();
    }
}
