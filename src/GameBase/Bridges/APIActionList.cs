namespace Quillfern.GameBase.Bridges;

/// <summary>Names of the actions that the game reports to outside services. The comments describe the arguments.</summary>
public static class APIActionList
{
    public const string USER_LOGGED_IN = "userLoggedIn";
    public const string LOG_OUT = "logOut";
    public const string CONSENT_SETTINGS_SENT = "consentSettingsSent";
    public const string APPLICATION_QUIT = "applicationQuit";

    /// <summary>Argument: the name of the step that failed when the game asked whether the player takes a break.</summary>
    public const string SELF_EXCLUSION = "selfExclusion";

    /// <summary>Argument: the ids of the received items.</summary>
    public const string COUPON_REDEEMED = "couponRedeemed";

    /// <summary>Arguments: the name of an event, and its values by name if it has any.</summary>
    public const string FIREBASE_LOG_EVENT = "FirebaseLogEvent";
    public const string HELPSHIFT_SHOW_CONVERSATION = "helpshiftShowConversation";
    public const string HELPSHIFT_SHOW_FAQ = "helpshiftShowFAQ";
    public const string HELPSHIFT_SHOW_GIVE_FEEDBACK = "helpshiftShowGiveFeedback";

    /// <summary>Argument: the id of the article, as text.</summary>
    public const string HELPSHIFT_SHOW_PARTICULAR_FAQ = "helpshiftShowParticularFAQ";

    /// <summary>Arguments: the name of an event, and its values by name.</summary>
    public const string APPS_FLYER_SEND_EVENT = "appsFlyerSendEvent";

    /// <summary>Arguments: the revenue of an advert, and further values by name.</summary>
    public const string APPS_FLYER_LOG_REVENUE = "appsFlyerLogRevenue";

    /// <summary>Argument: a record of the offer that the player has seen or pressed.</summary>
    public const string DEAL_EVENT = "dealEvent";

    /// <summary>Arguments: the new level and the previous one.</summary>
    public const string LEVEL_CHANGED = "levelChanged";

    /// <summary>Argument: a short text about what the game has just done.</summary>
    public const string ERROR_TRACKING_BREADCRUMB = "errorTrackingBreadcrumb";
}
