namespace Quillfern.Game.Bridges;

/// <summary>What the game tells outside services, each with its arguments.</summary>
public static class APIActionList
{
    public const string USER_LOGGED_IN = "userLoggedIn";
    public const string LOG_OUT = "logOut";
    public const string CONSENT_SETTINGS_SENT = "consentSettingsSent";
    public const string APPLICATION_QUIT = "applicationQuit";

    /// <summary>What went wrong around breaks.</summary>
    public const string SELF_EXCLUSION = "selfExclusion";

    /// <summary>The numbers of the things.</summary>
    public const string COUPON_REDEEMED = "couponRedeemed";

    /// <summary>The name of an event, and values by their names if it has any.</summary>
    public const string FIREBASE_LOG_EVENT = "FirebaseLogEvent";
    public const string HELPSHIFT_SHOW_CONVERSATION = "helpshiftShowConversation";
    public const string HELPSHIFT_SHOW_FAQ = "helpshiftShowFAQ";
    public const string HELPSHIFT_SHOW_GIVE_FEEDBACK = "helpshiftShowGiveFeedback";

    /// <summary>The number of the article, as a text.</summary>
    public const string HELPSHIFT_SHOW_PARTICULAR_FAQ = "helpshiftShowParticularFAQ";

    /// <summary>A name, and values by their names.</summary>
    public const string APPS_FLYER_SEND_EVENT = "appsFlyerSendEvent";

    /// <summary>What an advert has paid, and values by their names.</summary>
    public const string APPS_FLYER_LOG_REVENUE = "appsFlyerLogRevenue";

    /// <summary>A <see cref="Analytics.DealEvent"/>: an offer has been seen or pressed.</summary>
    public const string DEAL_EVENT = "dealEvent";

    /// <summary>The new level, the level before.</summary>
    public const string LEVEL_CHANGED = "levelChanged";

    /// <summary>A short text that says what the game just did.</summary>
    public const string ERROR_TRACKING_BREADCRUMB = "errorTrackingBreadcrumb";
}
