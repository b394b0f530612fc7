using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>The rules of the tables of one location, whatever game is played there.</summary>
public sealed class TournamentTemplate : HttpRecord
{
    /// <summary>The number by which missions, news and settings refer to the table's kind. No two locations have the same one.</summary>
    public int WorldTemplateId;

    /// <summary>The address of a picture that the lobby shows for the table; empty for the game's own picture.</summary>
    public string LocationIconUrl = "";

    /// <summary>The level from which on players can sit at the table.</summary>
    public int Level;

    /// <summary>3, 5, 6 or 9. Other clients may not find their own player at a table with 2 or 4 seats, and count nine places at one with 8.</summary>
    public int SeatCount;

    /// <summary>The number of players that are needed for a hand.</summary>
    public int MinPlayersRequired = 2;

    /// <summary>Seconds for each decision.</summary>
    public int UserDecisionTime;
    public long MinBuyInValue;
    public long MaxBuyInValue;

    /// <summary>The table is recommended to players who have at least the lower and less than the higher number of chips.</summary>
    public long PlayNowBrLow;
    public long PlayNowBrHigh;

    /// <summary>How many tables of the location a player may have open; 4 at most, whatever the server says. With 0, there can be no second one.</summary>
    public int MaxTablesForMultitable;
    public double XpMultiplier;
    public double LpMultiplier;

    /// <summary>The blinds of a poker table, which has at least one entry. Later entries are those to which they rise.</summary>
    public IReadOnlyList<BlindLevel> BlindLevels = [];

    /// <summary>The possible bets at a blackjack table, in ascending order.</summary>
    public IReadOnlyList<BlackjackLevel> BlackjackLevels = [];

    /// <summary>The price, in board money, for which players below the table's level can open it; 0 if it isn't sold.</summary>
    public int UnlockPrice;

    /// <summary>Seconds that players usually wait until a tournament begins.</summary>
    public int AverageWaitTime;

    /// <summary>The item that pays for a tournament as a ticket; -1 for none.</summary>
    public int FeeItemId = -1;

    /// <summary>How many points towards the table's ring, or towards its ticket, a won tournament brings; 0 if it brings none.</summary>
    public int RingPoints;
    public int TicketPoints;

    /// <summary>The stack with which everybody begins a tournament.</summary>
    public long TournamentStartingChips;
    public int BlindRaiseAfterSeconds;

    /// <summary>The chips that each place of a tournament wins, from the first place on.</summary>
    public IReadOnlyList<long> PrizeDistribution = [];

    /// <summary>The possible buy-ins of a table where a wheel sets the prize, in ascending order.</summary>
    public IReadOnlyList<SpinAndPlayConfig> SpinAndPlayConfigs = [];

    /// <summary>Whether the table replaces another one during an event.</summary>
    public bool IsGameEvent;

    /// <summary>Whether only tens and higher cards are dealt.</summary>
    public bool IsRoyalPoker;

    /// <summary>Whether players can only fold or go all in.</summary>
    public bool IsAllInOrFold;

    /// <summary>Whether players can tip the dealer.</summary>
    public bool IsTipTheDealerEnabled;

    /// <summary>Players can tip the dealer if they have more chips at the table than this percentage of the smallest buy-in.</summary>
    public double MinTipTheDealerBuyInPercentage;

    /// <summary>
    /// The points that a won hand brings the player's club, and the metal of the label that shows them; empty for none. Some clients show no
    /// points without the metal.
    /// </summary>
    public string ClubPoints = "";
    public string ClubPointsLabel = "";

    /// <summary>The lesson that is taught at the table; null if there is none.</summary>
    public PokerTutorialConfig? PokerTutorial;

    /// <summary>How many points towards a ring or ticket a won tournament brings.</summary>
    public int ItemPoints => RingPoints > 0 ? RingPoints : Math.Max(0, TicketPoints);

    protected override void Fields(JsonKeys keys)
    {
        PokerTutorial = keys.Record("pokerTutorial", PokerTutorial);
        IsGameEvent = keys.Bool("isGameEvent", IsGameEvent, unless: false);
        IsRoyalPoker = keys.Bool("isRoyalPoker", IsRoyalPoker, unless: false);
        IsAllInOrFold = keys.Bool("isAllInOrFold", IsAllInOrFold, unless: false);
        IsTipTheDealerEnabled = keys.Bool("isTipTheDealerEnabled", IsTipTheDealerEnabled, unless: false);
        MinTipTheDealerBuyInPercentage = keys.Double("minTipTheDealerBuyIn", MinTipTheDealerBuyInPercentage, unless: 0);
        WorldTemplateId = keys.Int("worldTemplateId", WorldTemplateId);
        LocationIconUrl = keys.Text("locationIconUrl", LocationIconUrl, unless: "");
        Level = keys.Int("level", Level);
        SeatCount = keys.Int("seatCount", SeatCount);
        MinPlayersRequired = keys.Int("minPlayersRequired", MinPlayersRequired);
        UserDecisionTime = keys.Int("userDecisionTime", UserDecisionTime);
        MinBuyInValue = keys.Long("minBuyInValue", MinBuyInValue);
        MaxBuyInValue = keys.Long("maxBuyInValue", MaxBuyInValue);
        PlayNowBrLow = keys.Long("playNowBrLow", PlayNowBrLow);
        PlayNowBrHigh = keys.Long("playNowBrHigh", PlayNowBrHigh);
        MaxTablesForMultitable = Math.Min(4, keys.Int("maxTablesForMultitable", MaxTablesForMultitable));
        XpMultiplier = keys.Double("xpMultiplier", XpMultiplier);
        LpMultiplier = keys.Double("lpMultiplier", LpMultiplier);
        ClubPointsLabel = keys.Text("cpLabelType", ClubPointsLabel, unless: "");
        ClubPoints = keys.Text("cpDisplayValue", ClubPoints, unless: "");
        BlindLevels = keys.List("blindLevels", BlindLevels);
        BlackjackLevels = keys.List("blackjackLevels", BlackjackLevels);
        UnlockPrice = keys.Int("unlockPrice", UnlockPrice, unless: 0);
        AverageWaitTime = keys.Int("averageWaitTime", AverageWaitTime, unless: 0);
        FeeItemId = keys.Int("feeItemId", FeeItemId, unless: -1);
        RingPoints = keys.Int("ringPoints", RingPoints, unless: 0);
        TicketPoints = keys.Int("ticketPoints", TicketPoints, unless: 0);
        TournamentStartingChips = keys.Long("tournamentStartingChips", TournamentStartingChips, unless: 0);
        BlindRaiseAfterSeconds = keys.Int("blindRaiseAfterSeconds", BlindRaiseAfterSeconds, unless: 0);
        PrizeDistribution = keys.Longs("prizeDistribution", PrizeDistribution);
        SpinAndPlayConfigs = [.. keys.List("spinAndPlaySubConfig", SpinAndPlayConfigs).Where(static level => level.Buyin > 0)];
    }
}

/// <summary>A buy-in of a table where a wheel sets the prize.</summary>
public sealed class SpinAndPlayConfig : HttpRecord
{
    public long Buyin;

    /// <summary>The highest prize that the wheel can draw.</summary>
    public long MaxPrize;

    /// <summary>All prizes that the wheel can draw.</summary>
    public IReadOnlyList<long> Prizes = [];
    public double XpMultiplier;
    public double LpMultiplier;

    protected override void Fields(JsonKeys keys)
    {
        Buyin = keys.Long("buyin", Buyin);
        MaxPrize = keys.Long("maxPrize", MaxPrize);
        Prizes = keys.Longs("prizes", Prizes);
        XpMultiplier = keys.Double("xpMultiplier", XpMultiplier);
        LpMultiplier = keys.Double("lpMultiplier", LpMultiplier);
    }
}

public sealed class BlindLevel : HttpRecord
{
    public long SmallBlind;
    public long BigBlind;

    public BlindLevel() { }
    public BlindLevel(long smallBlind, long bigBlind) => (SmallBlind, BigBlind) = (smallBlind, bigBlind);

    protected override void Fields(JsonKeys keys)
    {
        SmallBlind = keys.Long("smallBlind", SmallBlind);
        BigBlind = keys.Long("bigBlind", BigBlind);
    }
}

public sealed class BlackjackLevel : HttpRecord
{
    public long Value;

    /// <summary>The name of the design of the bet's chips: "low" or "high".</summary>
    public string BetStyle = "";

    public BlackjackLevel() { }
    public BlackjackLevel(long value, string betStyle = "") => (Value, BetStyle) = (value, betStyle);

    protected override void Fields(JsonKeys keys)
    {
        Value = keys.Long("value", Value);
        BetStyle = keys.Text("betStyle", BetStyle);
    }
}
