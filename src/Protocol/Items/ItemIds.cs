namespace Quillfern.Protocol.Items;

/// <summary>
/// The numbers of all items. A number must never be given to another item, since players own items by their number. Some names stand for
/// the first of several successive numbers.
/// </summary>
public static class ItemIds
{
    /// <summary>24 portraits, in the order of their drawings.</summary>
    public const int AVATARS = 101;

    /// <summary>Pieces with which players play on the board: six that are free for all, then three that must be won there.</summary>
    public const int TOKENS = 201;
    public const int FREE_TOKENS = 6, WON_TOKENS = 3;

    /// <summary>Pieces that come from elsewhere: from missions, from clubs, and two that are sold.</summary>
    public const int BELL = 210, DRUM = 211, UMBRELLA = 212, JAR = 213;

    /// <summary>20 street cards, in the order of the streets on the board. They have the names and pictures of their streets.</summary>
    public const int CARDS = 1001;

    public const int CLASSIC_CHEST = 2001;
    public const int GOLDEN_CHEST = 2002;
    public const int DIAMOND_CHEST = 2003;

    /// <summary>Three chests full of surprises, the most valuable one last.</summary>
    public const int LUCKY_CHESTS = 2011;

    public const int GOLDEN_WEEKLY_CHEST = 2101;
    public const int DIAMOND_WEEKLY_CHEST = 2102;

    /// <summary>The chest for every seventh roll on the board.</summary>
    public const int ROLL_CHEST = 2110;

    /// <summary>Ten chests, one for each finished board.</summary>
    public const int BOARD_CHESTS = 2111;

    /// <summary>Four chests of a hunt, the most valuable one last.</summary>
    public const int HUNT_CHESTS = 2201;

    /// <summary>Four gifts for the missions of a mania.</summary>
    public const int MANIA_GIFTS = 2301;

    /// <summary>Eight chests, one for each league.</summary>
    public const int LEAGUE_CHESTS = 2401;

    /// <summary>36 chests of clubs: six sizes of each of six metals.</summary>
    public const int CLUB_CHESTS = 2501;

    public const int CLASSIC_CARD_PACK = 3001;
    public const int GOLDEN_CARD_PACK = 3002;
    public const int DIAMOND_CARD_PACK = 3003;
    public const int RIGGED_CARD_PACK = 3004;

    public const int JADE_DICE = 3101;
    public const int AMBER_DICE = 3102;
    public const int RUBY_DICE = 3103;
    public const int MOONSTONE_DICE = 3104;

    public const int CLASSIC_SCRATCH_COIN = 3201;
    public const int GOLD_SCRATCH_COIN = 3202;
    public const int DIAMOND_SCRATCH_COIN = 3203;
    public const int RUBY_SCRATCH_COIN = 3204;
    public const int MOON_SCRATCH_COIN = 3205;

    public const int SPIN_TOKEN = 3301;

    /// <summary>The token for the golden wheel, which follows the daily one.</summary>
    public const int GOLDEN_SPIN_TOKEN = 3302;

    public const int VAULT_KEY = 4001;
    public const int SIT_N_GO_TICKET = 4101;
    public const int SPIN_AND_PLAY_TICKET = 4102;

    /// <summary>Pays for a seat at the Copper Acorn, the second sit and go.</summary>
    public const int ACORN_TICKET = 4103;
    public const int COMMUNITY_POINTS_TOKEN = 4201;
    public const int XP_BOOSTER = 4301;
    public const int COMMUNITY_BOOSTER = 4302;
    public const int LEAGUE_BOOSTER = 4303;
    public const int HOUSE_KEY = 4401;

    /// <summary>Thirteen emoticons for the chat.</summary>
    public const int EMOTICONS = 5001;

    /// <summary>Twelve short texts for the chat.</summary>
    public const int SHORT_TEXTS = 5101;

    /// <summary>Nine stickers for the chat, each for one use.</summary>
    public const int STICKERS = 5201;

    /// <summary>The chips that the merchant sells in packs, from the smallest pack on.</summary>
    public const int CHIP_PACKS = 7001;
    public const int MONEY_PACKS = 7051;

    /// <summary>The contents of special deals: packs of chips and of board money.</summary>
    public const int DEAL_PACKS = 7101;

    /// <summary>Eight rings, which are won with cups.</summary>
    public const int RINGS = 8001;
}
