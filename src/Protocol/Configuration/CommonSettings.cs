namespace Quillfern.Protocol.Configuration;

/// <summary>Names of the server's settings that belong to no single feature.</summary>
public static class CommonSettings
{
    /// <summary>Whether the server has timed events.</summary>
    public const string HAS_EVENTS = "GAME_EVENTS_ENABLED";

    /// <summary>How many poker tables a player may have open.</summary>
    public const string MOST_TABLES = "MAX_TABLES_FOR_MULTITABLE";

    /// <summary>Addresses of pages for the player's browser.</summary>
    public const string TERMS = "GDPR_QUILLFERN_TERMS";
    public const string PRIVACY = "GDPR_QUILLFERN_PRIVACY";
    public const string HOUSE_RULES = "URL_HOUSE_RULES";
}
