namespace Quillfern.Protocol.Community;

/// <summary>Names of the server's settings for clubs.</summary>
public static class CommunitySettings
{
    /// <summary>Whether tables show how many club points a win earns there.</summary>
    public const string SHOWS_POINTS = "SHOW_COMMUNITY_POINTS_INFORMATION";
}
