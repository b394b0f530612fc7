using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Configuration;

/// <summary>A help page for the player's browser.</summary>
public sealed class HelpshiftPage : HttpRecord
{
    /// <summary>The name of the setting that holds the list of help pages.</summary>
    public const string KEY = "HELPSHIFT_CONFIG";

    /// <summary>One of <see cref="HelpPages"/>.</summary>
    public string Id = "";

    /// <summary>The number of the article at the help desk.</summary>
    public int PublishId;
    public string Url = "";

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Text("id", Id);
        PublishId = keys.Int("publishId", PublishId);
        Url = keys.Text("url", Url);
    }
}

/// <summary>The names by which clients ask for help pages.</summary>
public static class HelpPages
{
    /// <summary>The page with all questions and answers.</summary>
    public const string ALL = "faq";

    public const string WITHDRAWAL = "withdraw_from_purchase";
    public const string TRADEMARKS = "trademarks";
    public const string MANIAS = "mania_missions";
    public const string HUNTS = "mansion_hunt_faq";
    public const string LIMITED_DEALS = "limited_offers_faq";
    public const string LIMITED_DEAL_GOODS = "limited_offers_rewards_faq";
    public const string BUY_ONE_OR_ALL = "buy_one_or_all_faq";
    public const string BUY_ONE_OR_ALL_GOODS = "buy_one_or_all_rewards_faq";
    public const string GIFT_TRAIN = "rolling_offers_faq";
    public const string GIFT_TRAIN_GOODS = "rolling_offer_rewards_faq";
    public const string DAILY_WHEEL = "daily_wheel_faq";
    public const string TOKEN_WHEEL = "spinning_wheel_faq";
    public const string SCRATCH_CARDS = "scratch_cards_faq";
    public const string TOWER = "tower_of_chance_faq";
    public const string LUCKY_DICE = "lucky_dice_faq";
    public const string CLUBS = "community_faq";
    public const string GIFT_CALENDAR = "calendar_faq";

    /// <summary>
    /// Names of settings that hold the address of a single page, for clients that don't read the list, and servers that leave the page out of
    /// it.
    /// </summary>
    public const string CLUBS_ADDRESS = "URL_COMMUNITY_FAQ";
    public const string MANIAS_ADDRESS = "URL_MANIA_MISSIONS_FAQ";
    public const string SCRATCH_CARDS_ADDRESS = "URL_SCRATCH_CARD_FAQ";
}
