namespace Quillfern.Protocol.Breaks;

/// <summary>Names of the server's settings for breaks.</summary>
public static class BreakSettings
{
    /// <summary>Whether players can take breaks.</summary>
    public const string IS_OFFERED = "SELF_EXCLUSION_BUTTON";

    /// <summary>The address of the page on which players begin a break, with {0} for the player's number.</summary>
    public const string PAGE = "SELF_EXCLUSION_URL";

    /// <summary>The address that tells whether a player takes a break.</summary>
    public const string STATUS_PAGE = "SELF_EXCLUSION_STATUS_URL";
}
