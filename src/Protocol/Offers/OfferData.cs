using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Offers;

/// <summary>A package for less, for one player and a while. The one of <see cref="GiftTrain"/> is another thing.</summary>
public sealed class OfferData : HttpRecord
{
    /// <summary>Keys of texts.</summary>
    public string TitleLangKey = "", SubTitleLangKey = "";

    /// <summary>An address that <c>DownloadManager</c> knows.</summary>
    public string ImageUrl = "";

    /// <summary>Both in seconds.</summary>
    public long Duration, DurationStartTime;

    public int PackageId;

    public long EndTime => DurationStartTime + Duration;

    protected override void Fields(JsonKeys keys)
    {
        TitleLangKey = keys.Text("titleLangKey", TitleLangKey);
        SubTitleLangKey = keys.Text("subTitleLangKey", SubTitleLangKey);
        ImageUrl = keys.Text("imageUrl", ImageUrl);
        Duration = keys.Long("duration", Duration);
        DurationStartTime = keys.Long("durationStartTime", DurationStartTime);
        PackageId = keys.Int("packageId", PackageId);
    }
}

/// <summary>Asks whether the merchant would like to help out.</summary>
public sealed class CheckForOffers : HttpRequest<OffersChecked>
{
    public override string Path => "Offer/check-for-offers";
    public override Delivery Delivery => Delivery.Aside;
}

public sealed class OffersChecked : HttpResult
{
    public override string Name => "CheckForOffers";

    /// <summary>Null for nothing.</summary>
    public OfferData? Offer;

    protected override void Fields(JsonKeys keys) => Offer = keys.Record("offer", Offer);
}
