namespace Quillfern.Protocol.Promotions;

/// <summary>Names of the server's settings for the merchant's deals.</summary>
public static class PromotionSettings
{
    /// <summary>The level from which on players see deals.</summary>
    public const string LEVEL = "MIN_LEVEL_SHOW_DEALS";
}
