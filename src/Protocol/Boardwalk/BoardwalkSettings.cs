namespace Quillfern.Protocol.Boardwalk;

/// <summary>Names of the server's settings for the Boardwalk.</summary>
public static class BoardwalkSettings
{
    /// <summary>Whether there are deluxe dice at all.</summary>
    public const string HAS_DELUXE_DICE = "BOARDWALK_PAID_ROLL_AVAILABLE";
}
