using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>
/// The banner above the scratch cards. Buttons that lead to the cards show the banner's text, too. At certain times, another banner
/// replaces the default one.
/// </summary>
public sealed class ScratchCardShopBannerData : HttpRecord
{
    public int ScratchCardShopBannerId;

    /// <summary>Whether this is the default banner, which is shown when no other banner is due.</summary>
    public bool IsDefault;

    /// <summary>The key of the banner's text.</summary>
    public string BannerText = "";

    /// <summary>
    /// Addresses of pictures. If the first one is empty, the client draws the banner itself. Each logo can be empty, too.
    /// </summary>
    public string BannerImage = "";
    public string TopLogoImage = "";
    public string MiddleLogoImage = "";
    public string BottomLogoImage = "";

    /// <summary>When the banner is shown, in server seconds. The default banner ignores these times.</summary>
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
