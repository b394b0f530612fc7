namespace Quillfern.Protocol.Items;

/// <summary>Tags by which features recognise their items, whatever the items' numbers are.</summary>
public static class ItemTags
{
    /// <summary>An item that a player can own only once.</summary>
    public const string NON_CONSUMABLE = "non_consumable";

    /// <summary>A ring that can be won only during events.</summary>
    public const string SPECIAL_RING = "special_ring";

    /// <summary>An item that can be used up and is shown among the player's belongings.</summary>
    public const string AVAILABLE_IN_INVENTORY = "available_in_inventory";

    public const string CLASSIC_CHEST = "classic_chest";
    public const string GOLDEN_CHEST = "golden_chest";
    public const string DIAMOND_CHEST = "diamond_chest";
    public const string RARE_LUCKY_CHEST = "rare_lucky_chest";
    public const string EPIC_LUCKY_CHEST = "epic_lucky_chest";
    public const string LEGENDARY_LUCKY_CHEST = "legendary_lucky_chest";
    public const string DAILY_MISSION_CHEST = "daily_mission_chest";
    public const string MISSIONS_WEEKLY_REWARD_2 = "missions_weekly_reward_2";
    public const string MISSION_MANIA_GIFT = "mission_mania_gift";
    public const string MANSION_HUNT_CHEST = "mansion_hunt_chest";
    public const string LEAGUE_CHALLENGE_CHEST = "league_challenge_chest";

    public const string COMMUNITY_CHALLENGE_CHEST = "community_challenge_chest_v2";

    /// <summary>The beginning of a tag for a club's chest. The chest's metal follows.</summary>
    public const string CLUB_CHEST_OF = "community_challenge_chest_";

    /// <summary>A piece with which players play on the board.</summary>
    public const string TOKEN = "token_boardwalk";

    /// <summary>A piece for the board that is found only in the chests of finished boards.</summary>
    public const string TOKEN_REWARD = "token_boardwalk_reward";

    /// <summary>A piece for the board that is found only in the chests of clubs.</summary>
    public const string TOKEN_COMMUNITY_REWARD = "token_community_reward";

    public const string JACKPOT_ROLL_CHEST = "jackpot_roll_chest";

    public const string CLASSIC_CARD_PACK = "card_pack_classic";
    public const string GOLDEN_CARD_PACK = "card_pack_golden";
    public const string DIAMOND_CARD_PACK = "card_pack_diamond";

    /// <summary>Marks a special prize in the overview of a hunt's rewards.</summary>
    public const string MANSION_HUNT_REWARD_HIGHLIGHT = "mansion_hunt_reward_highlight";

    /// <summary>The pack that players get for their first roll on the board.</summary>
    public const string RIGGED_CARD_PACK = "card_pack_rigged";

    public const string CLASSIC_SCRATCH_COIN = "classic_scratch_coin";
    public const string GOLD_SCRATCH_COIN = "gold_scratch_coin";
    public const string DIAMOND_SCRATCH_COIN = "diamond_scratch_coin";
    public const string RUBY_SCRATCH_COIN = "ruby_scratch_coin";
    public const string MOON_SCRATCH_COIN = "moon_scratch_coin";

    public const string TICKET = "tournament_ticket";
    public const string COMMUNITY_POINTS_TOKEN = "team_points_token";
    public const string VAULT_KEY = "vault_key";
    public const string HOUSE_KEY = "skipped_calendar_day_token";
    public const string XP_BOOSTER = "xp_booster";
    public const string COMMUNITY_BOOSTER = "community_booster";
    public const string LEAGUE_BOOSTER = "league_booster";

    public const string CHAT_STICKER = "chat_sticker";

    /// <summary>An item that is offered only during one week of each month.</summary>
    public const string FIREFLY_WEEK = "firefly_week";

    /// <summary>
    /// Short texts for the end of a hand: the first two tags are for those that players can choose, the others for those that villagers
    /// say.
    /// </summary>
    public const string QUICK_CHAT_WON = "quick_chat_option_won";
    public const string QUICK_CHAT_LOST = "quick_chat_option_lost";
    public const string BOT_CHAT_WON = "bot_chat_won_hand";
    public const string BOT_CHAT_LOST = "bot_chat_lost_hand";

    /// <summary>A greeting. Sending it counts for a daily mission.</summary>
    public const string HELLO = "triggers_hello_mission";
}
