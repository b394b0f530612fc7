using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>The money rules of a kind of table, as the server sets them.</summary>
public sealed class TournamentTemplate : HttpRecord
{
    public int WorldTemplateId;

    /// <summary>Address of the picture that stands for the table; the game has its own where it is empty.</summary>
    public string LocationIconUrl = "";

    /// <summary>The player's level that unlocks the table.</summary>
    public int Level;
    public int SeatCount;

    /// <summary>With fewer nobody is dealt cards.</summary>
    public int MinPlayersRequired = 2;

    /// <summary>Seconds.</summary>
    public int UserDecisionTime;
    public long MinBuyInValue;
    public long MaxBuyInValue;

    /// <summary>The table is offered to players whose chips are in this range; the upper end isn't in it.</summary>
    public long PlayNowBrLow;
    public long PlayNowBrHigh;
    public int MaxTablesForMultitable;
    public double XpMultiplier;
    public double LpMultiplier;
    public IReadOnlyList<BlindLevel> BlindLevels = [];

    /// <summary>What can be laid down at a blackjack table, in rising order.</summary>
    public IReadOnlyList<BlackjackLevel> BlackjackLevels = [];

    /// <summary>Board money that opens the table before the player's level does; 0 when it can't be bought.</summary>
    public int UnlockPrice;

    /// <summary>How long it usually takes until a tournament begins, in seconds.</summary>
    public int AverageWaitTime;

    /// <summary>The ticket that pays for a tournament; -1 for none.</summary>
    public int FeeItemId = -1;

    /// <summary>The stack that everybody begins a tournament with.</summary>
    public long TournamentStartingChips;
    public int BlindRaiseAfterSeconds;

    /// <summary>Chips for each place of a tournament, from the first.</summary>
    public IReadOnlyList<long> PrizeDistribution = [];

    /// <summary>What can be paid where a wheel sets the prize, in rising order.</summary>
    public IReadOnlyList<SpinAndPlayConfig> SpinAndPlayConfigs = [];

    /// <summary>Takes the place of another location while an event goes on.</summary>
    public bool IsGameEvent;

    /// <summary>Played with tens and better.</summary>
    public bool IsRoyalPoker;

    /// <summary>Nobody may put in less than all he has.</summary>
    public bool IsAllInOrFold;

    /// <summary>Only at the tables of lessons.</summary>
    public PokerTutorialConfig? PokerTutorial;

    protected override void Fields(JsonKeys keys)
    {
        PokerTutorial = keys.Record("pokerTutorial", PokerTutorial);
        IsGameEvent = keys.Bool("isGameEvent", IsGameEvent, unless: false);
        IsRoyalPoker = keys.Bool("isRoyalPoker", IsRoyalPoker, unless: false);
        IsAllInOrFold = keys.Bool("isAllInOrFold", IsAllInOrFold, unless: false);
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
        MaxTablesForMultitable = keys.Int("maxTablesForMultitable", MaxTablesForMultitable);
        XpMultiplier = keys.Double("xpMultiplier", XpMultiplier);
        LpMultiplier = keys.Double("lpMultiplier", LpMultiplier);
        BlindLevels = keys.List("blindLevels", BlindLevels);
        BlackjackLevels = keys.List("blackjackLevels", BlackjackLevels);
        UnlockPrice = keys.Int("unlockPrice", UnlockPrice, unless: 0);
        AverageWaitTime = keys.Int("averageWaitTime", AverageWaitTime, unless: 0);
        FeeItemId = keys.Int("feeItemId", FeeItemId, unless: -1);
        TournamentStartingChips = keys.Long("tournamentStartingChips", TournamentStartingChips, unless: 0);
        BlindRaiseAfterSeconds = keys.Int("blindRaiseAfterSeconds", BlindRaiseAfterSeconds, unless: 0);
        PrizeDistribution = keys.Longs("prizeDistribution", PrizeDistribution);
        SpinAndPlayConfigs = [.. keys.List("spinAndPlaySubConfig", SpinAndPlayConfigs).Where(static level => level.Buyin > 0)];
    }
}

/// <summary>One of the buy-ins of a table where a wheel sets the prize.</summary>
public sealed class SpinAndPlayConfig : HttpRecord
{
    public long Buyin;

    /// <summary>The most that the wheel can draw.</summary>
    public long MaxPrize;

    /// <summary>All that the wheel can draw.</summary>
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

    /// <summary>How the chips of the stake look.</summary>
    public string BetStyle = "";

    public BlackjackLevel() { }
    public BlackjackLevel(long value, string betStyle = "") => (Value, BetStyle) = (value, betStyle);

    protected override void Fields(JsonKeys keys)
    {
        Value = keys.Long("value", Value);
        BetStyle = keys.Text("betStyle", BetStyle);
    }
}
