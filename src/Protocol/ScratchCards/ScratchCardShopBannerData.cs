using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.ScratchCards;

/// <summary>What stands over the cards, and on the way to them: as a rule the same, and for a while something else.</summary>
public sealed class ScratchCardShopBannerData : HttpRecord
{
    public int ScratchCardShopBannerId;

    /// <summary>Shown whenever no other has its time.</summary>
    public bool IsDefault;

    /// <summary>The key of its words.</summary>
    public string BannerText = "";

    /// <summary>Addresses of pictures. Without its own picture it is a sign like others; each logo may be missing.</summary>
    public string BannerImage = "";
    public string TopLogoImage = "";
    public string MiddleLogoImage = "";
    public string BottomLogoImage = "";

    /// <summary>Server seconds between which it is shown, unless it is the default.</summary>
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
