namespace Quillfern.Protocol.Shop;

/// <summary>Types of notices from the merchant, which players see as letters.</summary>
public static class ShopNotices
{
    public const string PAYMENT = "payment";
}
