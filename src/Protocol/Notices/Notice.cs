using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Notices;

/// <summary>
/// A notice, which the player sees as a letter. It stays on the server until the player answers or deletes it, or until the server
/// withdraws it.
/// </summary>
public sealed class Notice : HttpRecord
{
    /// <summary>The type of a letter with a gift. Features define the types of their own letters.</summary>
    public const string CUSTOM_GIFT = "custom_gift";

    /// <summary>The type of a letter whose gift is an item.</summary>
    public const string FREE_GIFT = "freegift";

    /// <summary>
    /// Types of letters with a gift for a special reason, or after a fault. They can also be the <see cref="NotificationGameDetails.Reason"/>
    /// of a <see cref="FREE_GIFT"/>.
    /// </summary>
    public const string SPECIAL_GIFT = "special_gift", STABILITY_GIFT = "stability_gift";

    /// <summary>The types of notices that ask the player to choose another name or portrait.</summary>
    public const string OFFENSIVE_NAME = "nickname offensive", OFFENSIVE_PORTRAIT = "avatar offensive";

    public int Id = -1;

    /// <summary>The type of the letter, which decides its look and its buttons.</summary>
    public string Type = "";

    /// <summary>When the letter was sent, in server milliseconds. Sent as a text.</summary>
    public long Time;

    /// <summary>The key of the letter's text; empty if the type has a text of its own.</summary>
    public string Message = "";
    public NotificationUserDetails User = new();
    public NotificationGameDetails Request = new();

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("notificationId", Id);
        Type = keys.Text("type", Type);
        Time = keys.TextOfNumber("time", Time);
        Message = keys.Text("message", Message, unless: "");
        User = keys.Record("userParams", User) ?? new();
        Request = keys.Record("request", Request) ?? new();
    }
}

/// <summary>Details about the letter: who has sent it, or which player, club, order or trophy it is about.</summary>
public sealed class NotificationUserDetails : HttpRecord
{
    public int ID = -1;
    public string Name = "";

    /// <summary>The name as the player sees it, even if a server hasn't sent it.</summary>
    public string ShownName => Name.Length > 0 ? Name : "???";
    public int Level = -1;
    public string AvatarURL = "";
    public int AvatarID = -1;

    /// <summary>The key of the letter's title.</summary>
    public string Title = "";

    /// <summary>The number of the player's order; -1 if the letter is no receipt. Each player's orders are counted separately.</summary>
    public int OrderId = -1;

    /// <summary>The price of the order, in hundredths; 0 if unknown.</summary>
    public int Cents;

    /// <summary>The address of a page with the receipt; empty if there is none. The server stores it without its own address.</summary>
    public string ReceiptUrl = "";

    /// <summary>The trophy that the player has won, and the key of the board's name.</summary>
    public string TrophyKey = "";
    public string LeaderboardLanguageKey = "";

    /// <summary>The club that the letter is about.</summary>
    public int CommunityId;
    public string CommunityName = "";
    public CommunityBadge? CommunityBadge;

    protected override void Fields(JsonKeys keys)
    {
        ID = keys.Int("user_id", ID, unless: -1);
        Name = keys.Name("user_name", Name, unless: "");
        Level = keys.Int("user_level", Level, unless: -1);
        AvatarURL = keys.Text("user_avatar", AvatarURL, unless: "");
        AvatarID = keys.Int("user_avatar_id", AvatarID, unless: -1);
        AvatarURL = Portraits.AddressOf(AvatarURL, AvatarID);
        Title = keys.Text("title", Title, unless: "");
        OrderId = keys.Int("order_id", OrderId, unless: -1);
        Cents = keys.Int("cents", Cents, unless: 0);
        ReceiptUrl = keys.Text("receipt_url", ReceiptUrl, unless: "");
        TrophyKey = keys.Text("trophy_key", TrophyKey, unless: "");
        LeaderboardLanguageKey = keys.Text("area_name_language_key", LeaderboardLanguageKey, unless: "");
        CommunityId = keys.Int("team_id", CommunityId, unless: 0);
        CommunityName = keys.ClubName("team_name", CommunityName, unless: "");
        CommunityBadge = keys.Record("community_badge", CommunityBadge);
    }
}

/// <summary>The gift in a letter, or the table to which it invites.</summary>
public sealed class NotificationGameDetails : HttpRecord
{
    public string RewardType = "";
    public long RewardValue;
    public int RewardAmount;

    /// <summary>The address of the gift's picture; empty for the usual one.</summary>
    public string Picture = "";

    /// <summary>The number of the item in a letter of the type <see cref="Notice.FREE_GIFT"/>, and why the player gets it.</summary>
    public int ItemId = -1;
    public string Reason = "";

    /// <summary>The table of a friend's invitation, and what everybody pays for its cup.</summary>
    public int GameId = -1, LocationId = -1;
    public long BuyIn;

    public NotificationGameDetails() { }
    public NotificationGameDetails(Prize gift) => (RewardType, RewardValue, RewardAmount) = (gift.Type, gift.Value, gift.Amount);

    /// <summary>The gift. Some servers leave out its amount if that is 1.</summary>
    public Prize? Gift => RewardType.Length > 0 ? new(RewardType, RewardValue, Math.Max(1, RewardAmount)) : ItemId > 0 ? Prize.Item(ItemId) : null;

    protected override void Fields(JsonKeys keys)
    {
        RewardType = keys.Text("rewardType", RewardType, unless: "");
        RewardValue = keys.Long("rewardValue", RewardValue, unless: 0);
        RewardAmount = keys.Int("rewardAmount", RewardAmount, unless: 0);
        Picture = keys.Text("imageUrl", Picture, unless: "");
        ItemId = keys.Int("itemId", ItemId, unless: -1);
        Reason = keys.Text("type", Reason, unless: "");
        GameId = keys.Int("gameId", GameId, unless: -1);
        LocationId = keys.Int("locationId", LocationId, unless: -1);
        BuyIn = keys.Long("buyin", BuyIn, unless: 0);
    }
}
