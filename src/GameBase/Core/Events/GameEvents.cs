using Quillfern.Engine;
using Quillfern.Engine.Hosting;

namespace Quillfern.GameBase.Core.Events;

/// <summary>Events of the game as a whole, from its start to a restart, mostly in the order in which they occur.</summary>
public static class GameEvents
{
    public static readonly Event OnGameManagerStarted = new();
    public static readonly Event OnCacheMaintenanceStarted = new();
    public static readonly Event OnCacheMaintenanceCompleted = new();
    public static readonly Event OnSetGameData = new();
    public static readonly Event OnConfigRequested = new();
    public static readonly Event OnConfigLoaded = new();
    public static readonly Event OnGameLoadTimedOut = new();
    public static readonly Event OnStartLoadLocalization = new();
    public static readonly Event OnStartLogin = new();
    public static readonly Event OnShowLoginScreen = new();

    /// <summary>Raised with true when the game asks the player for their age, and with false when the question has disappeared.</summary>
    public static readonly Event<bool> OnAgeAsked = new();
    public static readonly Event OnLoginSuccessful = new();
    public static readonly Event OnGameDataProcessed = new();

    /// <summary>Raised when the device has forgotten the player, just before the game restarts without them.</summary>
    public static readonly Event OnLoggedOut = new();
    public static readonly Event OnRestart = new();
    public static readonly Event OnRestartComplete = new();

    /// <summary>Raised when the size of the window has changed, whether the player or the system has changed it.</summary>
    public static readonly Event<Resolution> OnResolutionChanged = new();
    public static readonly Event<bool> OnFullScreenChanged = new();
}
