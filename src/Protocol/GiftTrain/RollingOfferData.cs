using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>A train of gifts, which are claimed one after the other. It is part of a promotion, which says when it runs.</summary>
public sealed class RollingOfferData : HttpRecord
{
    /// <summary>The member that only promotions with a train have.</summary>
    public const string KEY = "rollingOfferId";

    public int RollingOfferId;

    /// <summary>The name of the client's layout for the train; empty for the usual one.</summary>
    public string Layout = "";

    /// <summary>The wagons, in the order in which they are claimed.</summary>
    public IReadOnlyList<OfferData> Offers = [];
    public BonusMeterData BonusMeter = new();
    public TrainLook Look = new();

    /// <summary>The wagon whose turn it is; null when all are empty.</summary>
    public OfferData? FirstUnclaimed => Offers.FirstOrDefault(static offer => !offer.Claimed);

    public int Unclaimed => Offers.Count(static offer => !offer.Claimed);

    /// <summary>Whether all wagons are empty and no gift for tickets waits.</summary>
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

/// <summary>The words and colours of a train.</summary>
public sealed class TrainLook : HttpRecord
{
    /// <summary>Keys of the texts; empty for the usual ones.</summary>
    public string TitleKey = "", SubtitleKey = "";

    /// <summary>The name of the wagons' colour; empty if each wagon has its own.</summary>
    public string Colour = "";

    /// <summary>
    /// Pictures that replace the client's drawings: the landscape behind the train, its tile among the merchant's deals, and the gifts for
    /// tickets.
    /// </summary>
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
