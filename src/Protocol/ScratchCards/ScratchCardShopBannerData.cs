using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>
/// A sign above the scratch cards, and where players are led to them. Usually this is the default one, at certain times another.
/// </summary>
public sealed class ScratchCardShopBannerData : HttpRecord
{
    public int ScratchCardShopBannerId;

    /// <summary>Whether this banner is shown whenever no other one is due.</summary>
    public bool IsDefault;

    /// <summary>The key of the banner's text.</summary>
    public string BannerText = "";

    /// <summary>
    /// Addresses of pictures. Without a picture of its own, the banner looks like any other sign. Each logo may be missing.
    /// </summary>
    public string BannerImage = "";
    public string TopLogoImage = "";
    public string MiddleLogoImage = "";
    public string BottomLogoImage = "";

    /// <summary>When the banner is shown, in server seconds. The default one ignores this.</summary>
    public long StartTime;
    public long EndTime;

    public IEnumerable<string> Logos => new[] { TopLogoImage, MiddleLogoImage, BottomLogoImage }.Where(static logo => logo.Length > 0);

    public bool HasItsTime(long now) => !IsDefault && now >= StartTime && now < EndTime;

    protected override void Fields(JsonKeys keys)
    {
        ScratchCardShopBannerId = keys.Int("scratchCardShopBannerId", ScratchCardShopBannerId);
        IsDefault = keys.Bool("isDefault", IsDefault);
        BannerText = keys.Text("bannerText", BannerText);
        BannerImage = keys.Text("bannerImage", BannerImage);
        TopLogoImage = keys.Text("topLogoImage", TopLogoImage);
        MiddleLogoImage = keys.Text("middleLogoImage", MiddleLogoImage);
        BottomLogoImage = keys.Text("bottomLogoImage", BottomLogoImage);
        StartTime = keys.Long("startTime", StartTime);
        EndTime = keys.Long("endTime", EndTime);
    }
}
