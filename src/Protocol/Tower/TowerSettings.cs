namespace Quillfern.Protocol.Tower;

/// <summary>Names of the server's settings for the tower.</summary>
public static class TowerSettings
{
    /// <summary>The share of players who have a tower, in percent. Without it, or with -1, nobody has one.</summary>
    public const string PERCENTAGE = "TOWER_GAME_RELEASE_PERCENTAGE";

    /// <summary>The level that a player needs.</summary>
    public const string LEVEL = "TOWER_GAME_LEVEL";
}
