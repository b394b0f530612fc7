using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Loading;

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
/// Counts which pieces of data have arrived after the log-in, as a percentage. At 100 the first scene opens. If nothing has been requested
/// or received for some seconds, a feature has failed to load its piece, and the game goes on without that piece. A restart is offered only
/// if the player's own data is missing.
/// </summary>
public sealed class LoadManager : Singleton<LoadManager>, IUpdate
{
    private const double LONGEST_STANDSTILL = 15;
    private const double LONGEST_FOR_FEATURES = 3;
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

    private static readonly LoadState[] m_Needed = [LoadState.UserLoggedIn, LoadState.GameDataLoaded];

    private readonly HashSet<LoadState> m_Arrived = [];

    private double m_LastSign;

    public int Percentage { get; private set; }

    /// <summary>
    /// Whether the game is loading data without which the first scene can't open. False while the log-in screen waits for the player.
    /// </summary>
    public bool IsLoading =>
        Percentage < COMPLETED_LOAD_PERCENTAGE && (!m_Arrived.Contains(LoadState.ConfigLoaded) || m_Arrived.Contains(LoadState.UserLoggedIn));

    public void Update()
    {
        var now = Stage.Current.Time.Real;
        var isWaitedFor = ExternalCommunicationManager.Instance.IsBusy || PopupManager.Instance.IsAPopupOpen;
        if (Percentage is 0 or >= COMPLETED_LOAD_PERCENTAGE || isWaitedFor) m_LastSign = now;
        var needsPlayer = !m_Arrived.IsSupersetOf(m_Needed);
        if (now - m_LastSign < (needsPlayer ? LONGEST_STANDSTILL : LONGEST_FOR_FEATURES)) return;
        m_LastSign = double.PositiveInfinity;
        LoadState[] missing = [.. m_Percentages.Keys.Where(state => m_Percentages[state] > 0 && !m_Arrived.Contains(state))];
        Log.Error($"Loading has stopped at {Percentage}. Missing: {string.Join(", ", missing)}.");
        if (needsPlayer) PopupManager.Instance.ShowSomethingWentWrong(Text.Key("RESTART"), ApplicationManager.Instance.RestartGame);
        else foreach (var state in missing) Add(state);
    }

    /// <summary>
    /// Loads a piece of data, which counts as arrived even if loading fails. Only if the connection is lost does the piece stay missing,
    /// since a restart is offered then.
    /// </summary>
    /// <param name="fetch">Returns false if the connection is lost.</param>
    public static async void Fetch(LoadState piece, Func<Task<bool>> fetch)
    {
        var isOver = true;
        try
        {
            isOver = await fetch();
        }
        catch (Exception fault)
        {
            Log.Error($"{piece} fails, and the game begins without it.", fault);
        }
        if (isOver) LoadEvents.OnLoadPercentageIncreased.Raise(piece);
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnRestart, Reset);
        Hear(LoadEvents.OnLoadPercentageIncreased, Add);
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
