namespace Quillfern.Protocol.Shop;

/// <summary>Types of letters from the merchant.</summary>
public static class ShopNotices
{
    public const string PAYMENT = "payment";
}
