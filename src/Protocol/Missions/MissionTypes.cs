namespace Quillfern.Protocol.Missions;

/// <summary>The lists to which missions and their points belong.</summary>
public static class MissionTypes
{
    public const string DAILY = "daily";

    /// <summary>A mission of the daily list that the player completes by watching an advert.</summary>
    public const string ADVERT = "adMission";

    /// <summary>The cups that count towards a ring.</summary>
    public const string RING = "pokerRing";

    /// <summary>The cups that count towards a ticket.</summary>
    public const string TICKET = "ticket";
    public const string WEEKLY = "weekly";
    public const string MANIA = "mania";
    public const string HUNT = "blitz";
}

/// <summary>What a mission can count.</summary>
public static class MissionKeywords
{
    /// <summary>Whether the player has logged in today.</summary>
    public const string DAILY_LOGIN = "dailyLoginCount";

    /// <summary>The number of days on which the player has logged in.</summary>
    public const string LOGIN_DAYS = "loginDays";

    /// <summary>The keywords from here to <see cref="WIN_ALL_IN"/> count at poker tables.</summary>
    public const string PLAY_HANDS = "playHands";
    public const string SEE_FLOPS = "seeFlops";
    public const string WIN_HANDS = "winHands";
    public const string WIN_BIG_BLINDS = "winBigBlinds";
    public const string WIN_TWO_PAIRS = "winTwoPairs";
    public const string WIN_STRAIGHT = "winStraight";
    public const string WIN_FLUSH = "winFlush";
    public const string WIN_FULL_HOUSE = "winFullHouse";
    public const string WIN_ALL_IN = "winAllIn";

    /// <summary>This and the next keyword count at tables with a cup.</summary>
    public const string PLAY_CUPS = "playCups";
    public const string WIN_CUPS = "winCups";

    /// <summary>The keywords from here to <see cref="GET_BLACKJACK"/> count at blackjack tables.</summary>
    public const string PLAY_BLACKJACK = "playBlackjack";
    public const string WIN_BLACKJACK = "winBlackjack";
    public const string GET_BLACKJACK = "getBlackjack";

    /// <summary>The greetings that the player has sent at tables.</summary>
    public const string SAY_HELLO = "sayHello";

    /// <summary>The keywords from here to <see cref="WIN_CHIPS_BOARD"/> count on the board.</summary>
    public const string ROLL_DICE = "rollDice";
    public const string UPGRADE_STREETS = "upgradeStreets";
    public const string WIN_CHIPS_BOARD = "winChipsBoardwalk";

    /// <summary>
    /// The keywords from here to <see cref="WIN_CHIPS_LUCKY_DICE"/> count for the lucky dice: rolls, rolls that have won something, and
    /// chips won.
    /// </summary>
    public const string PLAY_LUCKY_DICE = "playLuckyDice";
    public const string WIN_LUCKY_DICE = "winLuckyDice";
    public const string WIN_CHIPS_LUCKY_DICE = "winChipsLuckyDice";

    /// <summary>The keywords from here to <see cref="WIN_CHIPS_TOWER_AT"/> count in the tower: climbs, floors, and chips won.</summary>
    public const string PLAY_TOWER = "playTowerGame";
    public const string CLIMB_TOWER = "climbTowerGame";
    public const string WIN_CHIPS_TOWER = "winChipsFromAnyTowerGame";

    /// <summary>The chips won at one difficulty, whose number is the mission's <see cref="Mission.KeywordValue"/>.</summary>
    public const string WIN_CHIPS_TOWER_AT = "winChipsFromXDifficultyTowerGame";
}

/// <summary>Rewards of missions that are points, and bring the player closer to the chests of a list.</summary>
public static class MissionRewards
{
    public const string ACTIVITY_POINTS = "activity_points";
    public const string HUNT_POINTS = "blitz_points";

    /// <summary>Points for the player's club. They don't count for the chests of a list.</summary>
    public const string CLUB_POINTS = "community_points";

    public static bool IsPoints(string type) => type is ACTIVITY_POINTS or HUNT_POINTS;
}
