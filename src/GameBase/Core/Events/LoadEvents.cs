using Quillfern.Engine;
using Quillfern.GameBase.Core.Loading;

namespace Quillfern.GameBase.Core.Events;

/// <summary>Events while the game loads, until the first scene is visible.</summary>
public static class LoadEvents
{
    /// <summary>
    /// Raised when the game data has been read. Each feature then reads its own part of the data, and requests further lists that it needs.
    /// </summary>
    public static readonly Event<GameData> OnGameDataRead = new();

    /// <summary>Raised when a piece of the data has arrived, or when it has failed to load and the game continues without it.</summary>
    public static readonly Event<LoadState> OnLoadPercentageIncreased = new();

    /// <summary>Raised when the server's timed events have arrived. They also arrive again while the player is playing.</summary>
    public static readonly Event OnGameEventsLoaded = new();

    public static readonly Event<int> OnLoadPercentageUpdated = new();
    public static readonly Event OnLoadCompleted = new();
    public static readonly Event OnShowLoadingScreen = new();

    /// <summary>
    /// Raised when the first scene is complete, but still hidden by the loading screen. Popups that open now appear together with the scene.
    /// </summary>
    public static readonly Event OnFirstSceneReady = new();

    /// <summary>Raised when the loading screen has gone and the first scene is visible.</summary>
    public static readonly Event OnMainFadeOutCompleted = new();
}

/// <summary>Events of a change of scene, which happens behind the loading screen's cover.</summary>
public static class SceneLoadEvents
{
    public static readonly Event<string> OnStartLoadScene = new();

    /// <summary>Raised when the cover hides everything, so that the scene can be changed.</summary>
    public static readonly Event OnLoadingScreenStarted = new();

    /// <summary>
    /// Raised when the new scene is complete, but still hidden by the cover. Popups that open now appear together with the scene.
    /// </summary>
    public static readonly Event OnSceneReady = new();

    /// <summary>Raised when the cover has gone, so that the new scene can be seen.</summary>
    public static readonly Event OnLoadingScreenEnded = new();
}
