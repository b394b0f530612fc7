using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Protocol.Offers;

/// <summary>
/// A package that a single player can buy for less during a short time. Not to be confused with the wagons of a <see cref="GiftTrain"/>,
/// which are called offers, too.
/// </summary>
public sealed class OfferData : HttpRecord
{
    /// <summary>The tabs of the shop in which an offer can be.</summary>
    public const string CHIPS_TAB = "Chips", MONEY_TAB = "Gold";

    /// <summary>The keys of the title and of the line below it.</summary>
    public string TitleLangKey = "", SubTitleLangKey = "";

    /// <summary>The same texts for an offer without keys.</summary>
    public string Title = "", SubTitle = "";

    /// <summary>
    /// The key of the words on the seal, and the amount in them. Without a key, the seal says how much more the package contains than usual.
    /// </summary>
    public string ValueLangKey = "", Value = "";

    /// <summary>The tabs of the shop in which the offer is: <see cref="CHIPS_TAB"/>, <see cref="MONEY_TAB"/> or both.</summary>
    public IReadOnlyList<string> ShopTab = [];

    /// <summary>The address of the offer's picture.</summary>
    public string ImageUrl = "";

    /// <summary>For how many seconds the offer is valid, and when this time has begun, in server seconds.</summary>
    public long Duration, DurationStartTime;

    /// <summary>What the offer sells. It may be missing in the list of all packages.</summary>
    public PackageData Package = new();

    public int PackageId => Package.PackageId;

    public long EndTime => DurationStartTime + Duration;

    /// <summary>Whether the offer is in a tab. A text of <see cref="ShopTab"/> may name several tabs.</summary>
    public bool IsIn(string tab) => ShopTab.Any(names => names.Contains(tab, StringComparison.Ordinal));

    protected override void Fields(JsonKeys keys)
    {
        TitleLangKey = keys.Text("titleLangKey", TitleLangKey);
        SubTitleLangKey = keys.Text("subTitleLangKey", SubTitleLangKey);
        Title = keys.Text("title", Title, unless: "");
        SubTitle = keys.Text("subTitle", SubTitle, unless: "");
        ValueLangKey = keys.Text("valueLangKey", ValueLangKey, unless: "");
        Value = keys.Text("value", Value, unless: "");
        ShopTab = keys.List("shopTab", ShopTab, static one => $"{one}", static tab => tab);
        ImageUrl = keys.Text("imageUrl", ImageUrl);
        Duration = keys.Long("duration", Duration);
        DurationStartTime = keys.Long("durationStartTime", DurationStartTime);
        Package = keys.Record("packageData", Package) ?? Package;
    }
}

/// <summary>Asks whether the merchant has an offer for the player.</summary>
public sealed class CheckForOffers : HttpRequest<OffersChecked>
{
    public override string Path => "Offer/check-for-offers";
    public override Delivery Delivery => Delivery.Renewal;
}

public sealed class OffersChecked : HttpResult
{
    public override string Name => "CheckForOffers";

    /// <summary>Null if there is no offer.</summary>
    public OfferData? Offer;

    protected override void Fields(JsonKeys keys) => Offer = keys.Record("offer", Offer);
}
