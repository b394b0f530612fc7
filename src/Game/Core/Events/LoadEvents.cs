using Quillfern.Game.Core.Loading;

namespace Quillfern.Game.Core.Events;

/// <summary>The way from the log-in to the first scene.</summary>
public static class LoadEvents
{
    /// <summary>The game data has been read: features take their part of it and ask for their own lists.</summary>
    public static Action<GameData>? OnGameDataRead;

    /// <summary>Raised by the manager that owns a piece of data, when its real reply has been read.</summary>
    public static Action<LoadState>? OnLoadPercentageIncreased;

    public static Action<int>? OnLoadPercentageUpdated;
    public static Action? OnLoadCompleted;
    public static Action? OnShowLoadingScreen;

    /// <summary>The loading screen has gone and the first scene is seen.</summary>
    public static Action? OnMainFadeOutCompleted;
}

/// <summary>Changes of scene behind the loading screen's cover.</summary>
public static class SceneLoadEvents
{
    public static Action<string>? OnStartLoadScene;

    /// <summary>The cover hides everything: the scene may change.</summary>
    public static Action? OnLoadingScreenStarted;

    /// <summary>The cover has gone.</summary>
    public static Action? OnLoadingScreenEnded;
}
