namespace Quillfern.Protocol.Shop;

/// <summary>Names of the server's settings for the shop.</summary>
public static class ShopSettings
{
    /// <summary>The chips that the server adds to a payment in the browser, for each dollar or part of one.</summary>
    public const string BONUS_PER_DOLLAR = "purchaseBonusChips_android";

    /// <summary>A member of <see cref="Configuration.GameConfiguration.Game"/>: whether the server sells nothing to the player.</summary>
    public const string IS_CLOSED = "paymentBlocked";
}
