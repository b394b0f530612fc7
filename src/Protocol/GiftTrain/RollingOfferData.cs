using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A train of gifts, which are taken one after the other. It stands in a promotion, which tells from when to when it runs.</summary>
public sealed class RollingOfferData : HttpRecord
{
    /// <summary>The member by which a promotion is known to be a train.</summary>
    public const string KEY = "rollingOfferId";

    public int RollingOfferId;

    /// <summary>Names one of the client's ways to show the train; empty for the usual one.</summary>
    public string Layout = "";

    /// <summary>In the order in which they are taken.</summary>
    public IReadOnlyList<OfferData> Offers = [];
    public BonusMeterData BonusMeter = new();
    public TrainLook Look = new();

    /// <summary>The wagon whose turn it is; null when all are empty.</summary>
    public OfferData? FirstUnclaimed => Offers.FirstOrDefault(static offer => !offer.Claimed);

    public int Unclaimed => Offers.Count(static offer => !offer.Claimed);

    /// <summary>Nothing is left to take, and no gift to wait for.</summary>
    public bool IsOver => Unclaimed == 0 && !BonusMeter.IsClaimable;

    protected override void Fields(JsonKeys keys)
    {
        RollingOfferId = keys.Int(KEY, RollingOfferId);
        Layout = keys.Text("rollingOfferLayout", Layout);
        Offers = keys.List("rollingOfferTiles", Offers);
        BonusMeter = keys.Record("bonusMeter", BonusMeter) ?? new();
        Look = keys.Record("rollingOfferData", Look) ?? new();
    }
}

/// <summary>What is written on a train, and how it is painted.</summary>
public sealed class TrainLook : HttpRecord
{
    /// <summary>Keys of the texts; empty for the usual words.</summary>
    public string TitleKey = "", SubtitleKey = "";

    /// <summary>The name of the wagons' colour; empty for one of each.</summary>
    public string Colour = "";

    /// <summary>In the place of the client's drawings: the land behind the train, its tile among the merchant's deals, and the gifts for tickets.</summary>
    public GraphicData? Land, Tile, Gift;

    protected override void Fields(JsonKeys keys)
    {
        TitleKey = keys.Text("titleLanguageKey", TitleKey);
        SubtitleKey = keys.Text("subtitleLanguageKey", SubtitleKey);
        Colour = keys.Text("buttonColor", Colour);
        Land = keys.Record("topTexture", Land);
        Tile = keys.Record("hudButtonTexture", Tile);
        Gift = keys.Record("bonusMeterRewardTexture", Gift);
    }
}
