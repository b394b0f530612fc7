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

    protected override void Fields(JsonKeys keys)
    {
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

    /// <summary>How its chips look.</summary>
    public string BetStyle = "";

    public BlackjackLevel() { }
    public BlackjackLevel(long value, string betStyle = "") => (Value, BetStyle) = (value, betStyle);

    protected override void Fields(JsonKeys keys)
    {
        Value = keys.Long("value", Value);
        BetStyle = keys.Text("betStyle", BetStyle);
    }
}
