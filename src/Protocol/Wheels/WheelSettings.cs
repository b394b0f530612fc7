namespace Quillfern.Protocol.Wheels;

/// <summary>Names of the server's settings for wheels.</summary>
public static class WheelSettings
{
    /// <summary>The share of players who have a daily wheel, in percent.</summary>
    public const string PERCENTAGE = "DAILY_SPINNER_RELEASE_PERCENTAGE";
}
