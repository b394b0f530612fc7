using Quillfern.Engine.Hosting;

namespace Quillfern.Game.Core.Events;

/// <summary>The steps of the game as a whole, from its start to a restart.</summary>
public static class GameEvents
{
    public static Action? OnGameManagerStarted;
    public static Action? OnCacheMaintenanceStarted;
    public static Action? OnCacheMaintenanceCompleted;
    public static Action? OnSetGameData;
    public static Action? OnConfigRequested;
    public static Action? OnConfigLoaded;
    public static Action? OnGameLoadTimedOut;
    public static Action? OnStartLoadLocalization;
    public static Action? OnStartLogin;
    public static Action? OnShowLoginScreen;
    public static Action? OnLoginSuccessful;
    public static Action? OnGameDataProcessed;
    public static Action? OnRestart;
    public static Action? OnRestartComplete;

    /// <summary>The window has another size now, whoever changed it.</summary>
    public static Action<Resolution>? OnResolutionChanged;
    public static Action<bool>? OnFullScreenChanged;
}
