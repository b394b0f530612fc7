namespace Quillfern.Game.Bridges;

/// <summary>What the game tells outside services, each with its arguments.</summary>
public static class APIActionList
{
    public const string USER_LOGGED_IN = "userLoggedIn";
    public const string LOG_OUT = "logOut";
    public const string CONSENT_SETTINGS_SENT = "consentSettingsSent";
    public const string APPLICATION_QUIT = "applicationQuit";

    /// <summary>The new level, the level before.</summary>
    public const string LEVEL_CHANGED = "levelChanged";

    /// <summary>A short text that says what the game just did.</summary>
    public const string ERROR_TRACKING_BREADCRUMB = "errorTrackingBreadcrumb";
}
