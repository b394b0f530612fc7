using Quillfern.Engine;
using Quillfern.Game.Core.Loading;

namespace Quillfern.Game.Core.Events;

/// <summary>The way from the log-in to the first scene.</summary>
public static class LoadEvents
{
    /// <summary>The game data has been read: features take their part of it and ask for their own lists.</summary>
    public static readonly Event<GameData> OnGameDataRead = new();

    /// <summary>Raised by the manager that owns a piece of data, when its real reply has been read.</summary>
    public static readonly Event<LoadState> OnLoadPercentageIncreased = new();

    public static readonly Event<int> OnLoadPercentageUpdated = new();
    public static readonly Event OnLoadCompleted = new();
    public static readonly Event OnShowLoadingScreen = new();

    /// <summary>The loading screen has gone and the first scene is seen.</summary>
    public static readonly Event OnMainFadeOutCompleted = new();
}

/// <summary>Changes of scene behind the loading screen's cover.</summary>
public static class SceneLoadEvents
{
    public static readonly Event<string> OnStartLoadScene = new();

    /// <summary>The cover hides everything: the scene may change.</summary>
    public static readonly Event OnLoadingScreenStarted = new();

    /// <summary>The cover has gone.</summary>
    public static readonly Event OnLoadingScreenEnded = new();
}
