using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Protocol.GiftTrain;

/// <summary>
/// A train of gifts, which are claimed one after the other. The train belongs to a promotion, which says when it is shown.
/// </summary>
public sealed class RollingOfferData : HttpRecord
{
    /// <summary>The JSON member by which a promotion with a train is recognised.</summary>
    public const string KEY = "rollingOfferId";

    public int RollingOfferId;

    /// <summary>
    /// The name of the train's layout in the client; empty for the usual one. With "static" in it, the train stands still, with all wagons in
    /// sight.
    /// </summary>
    public string Layout = "";

    /// <summary>The wagons, in the order in which they are claimed.</summary>
    public IReadOnlyList<OfferData> Offers = [];
    public BonusMeterData BonusMeter = new();
    public TrainLook Look = new();

    /// <summary>The next wagon to claim; null if all have been claimed.</summary>
    public OfferData? FirstUnclaimed => Offers.FirstOrDefault(static offer => !offer.Claimed);

    public int Unclaimed => Offers.Count(static offer => !offer.Claimed);

    /// <summary>Whether all wagons and all gifts for tickets have been claimed.</summary>
    public bool IsOver => Unclaimed == 0 && BonusMeter.Current is null;

    protected override void Fields(JsonKeys keys)
    {
        RollingOfferId = keys.Int(KEY, RollingOfferId);
        Layout = keys.Text("rollingOfferLayout", Layout);
        Offers = keys.List("rollingOfferTiles", Offers);
        BonusMeter = keys.Record("bonusMeter", BonusMeter) ?? new();
        Look = keys.Record("rollingOfferData", Look) ?? new();
    }
}

/// <summary>The words, colours and pictures of a train.</summary>
public sealed class TrainLook : HttpRecord
{
    /// <summary>Keys of the title and the subtitle; empty for the usual texts.</summary>
    public string TitleKey = "", SubtitleKey = "";

    /// <summary>The name of the wagons' colour; empty if each wagon has its own.</summary>
    public string Colour = "";

    /// <summary>
    /// Pictures that replace the client's drawings: the landscape behind the train, the train's picture among the merchant's deals, and the
    /// gifts for tickets.
    /// </summary>
    public GraphicData? Land, Tile, Gift;

    /// <summary>A picture of the title. Only shown if the train has no <see cref="TitleKey"/>.</summary>
    public GraphicData? Title;

    protected override void Fields(JsonKeys keys)
    {
        TitleKey = keys.Text("titleLanguageKey", TitleKey);
        SubtitleKey = keys.Text("subtitleLanguageKey", SubtitleKey);
        Colour = keys.Text("buttonColor", Colour);
        Land = keys.Record("topTexture", Land);
        Title = keys.Record("titleTexture", Title);
        Tile = keys.Record("hudButtonTexture", Tile);
        Gift = keys.Record("bonusMeterRewardTexture", Gift);
    }
}
