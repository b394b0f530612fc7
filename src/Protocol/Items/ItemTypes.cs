namespace Quillfern.Protocol.Items;

/// <summary>The types of items. The type decides where an item is shown, and what players can do with it.</summary>
public static class ItemTypes
{
    public const string CHEST = "chest";
    public const string CARD_PACK = "cardPack";
    public const string CARD = "card";
    public const string PAID_ROLL = "paidRoll";
    public const string SCRATCH_COIN = "scratchCoin";
    public const string SPIN_TOKEN = "spinToken";
    public const string CONSUMABLE = "consumable";

    /// <summary>
    /// Chips or board money from the merchant. No player ever owns such an item, since its contents are paid out immediately.
    /// </summary>
    public const string CURRENCY_PACK = "currencyPack";

    /// <summary>An item that players wear or show, and that is never used up. Its kind is one of <see cref="AppearanceTypes"/>.</summary>
    public const string APPEARANCE = "appearance";
}

public static class AppearanceTypes
{
    public const string AVATAR = "avatar";

    /// <summary>A piece with which the player plays on the board.</summary>
    public const string TOKEN = "token";
    public const string RING = "ring";
    public const string EMOTICON = "emoji";
    public const string CHAT_TEXT = "short_text";
}
