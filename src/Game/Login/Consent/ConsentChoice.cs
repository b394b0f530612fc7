using Quillfern.Engine.Storage;

namespace Quillfern.Game.Login.Consent;

/// <summary>What the player allows. Kept on the device, whoever plays.</summary>
public sealed record ConsentChoice(
    bool Remarketing, bool Segmentation, bool Newsletter, bool GoogleAdsServices, bool GoogleAnalyticsServices)
{
    private const string REMARKETING = "GDPRRemarketingSaveKey";
    private const string SEGMENTATION = "GDPRSegmentationSaveKey";
    private const string NEWSLETTER = "GDPRNewsletterSaveKey";
    private const string GOOGLE_ADS_SERVICES = "GDPRGoogleAdsServicesSaveKey";
    private const string GOOGLE_ANALYTICS_SERVICES = "GDPRGoogleAnalyticsServicesSaveKey";

    public static readonly ConsentChoice All = new(true, true, true, true, true);

    public static ConsentChoice Load(StoredPreferences from)
    {
        return new ConsentChoice(
            Has(REMARKETING), Has(SEGMENTATION), Has(NEWSLETTER), Has(GOOGLE_ADS_SERVICES), Has(GOOGLE_ANALYTICS_SERVICES));

        bool Has(string key) => from.Get(key, 0) == 1;
    }

    public void Save(StoredPreferences to)
    {
        to.Set(REMARKETING, Remarketing ? 1 : 0);
        to.Set(SEGMENTATION, Segmentation ? 1 : 0);
        to.Set(NEWSLETTER, Newsletter ? 1 : 0);
        to.Set(GOOGLE_ADS_SERVICES, GoogleAdsServices ? 1 : 0);
        to.Set(GOOGLE_ANALYTICS_SERVICES, GoogleAnalyticsServices ? 1 : 0);
    }
}
