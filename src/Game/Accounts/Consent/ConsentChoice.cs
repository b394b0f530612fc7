using Quillfern.Engine.Storage;

namespace Quillfern.Game.Accounts.Consent;

/// <summary>What a player has agreed to.</summary>
public sealed record ConsentChoice(
    bool Remarketing, bool Segmentation, bool Newsletter, bool GoogleAdsServices, bool GoogleAnalyticsServices)
{
    private const string REMARKETING = "GDPRRemarketingSaveKey";
    private const string SEGMENTATION = "GDPRSegmentationSaveKey";
    private const string NEWSLETTER = "GDPRNewsletterSaveKey";
    private const string GOOGLE_ADS_SERVICES = "GDPRGoogleAdsServicesSaveKey";
    private const string GOOGLE_ANALYTICS_SERVICES = "GDPRGoogleAnalyticsServicesSaveKey";

    private static readonly string[] m_Keys = [REMARKETING, SEGMENTATION, NEWSLETTER, GOOGLE_ADS_SERVICES, GOOGLE_ANALYTICS_SERVICES];

    public static readonly ConsentChoice All = new(true, true, true, true, true);

    /// <param name="whose">Suffix of the keys. Each player has their own.</param>
    public static ConsentChoice Load(StoredPreferences from, string whose)
    {
        return new ConsentChoice(
            Has(REMARKETING), Has(SEGMENTATION), Has(NEWSLETTER), Has(GOOGLE_ADS_SERVICES), Has(GOOGLE_ANALYTICS_SERVICES));

        bool Has(string key) => from.Get(key + whose, 0) == 1;
    }

    /// <inheritdoc cref="Load"/>
    public static bool IsIn(StoredPreferences store, string whose) => store.Has(REMARKETING + whose);

    /// <inheritdoc cref="Load"/>
    public static void Delete(StoredPreferences from, string whose)
    {
        foreach (var key in m_Keys) from.Delete(key + whose);
    }

    /// <inheritdoc cref="Load"/>
    public void Save(StoredPreferences to, string whose)
    {
        foreach (var (key, isOn) in m_Keys.Zip([Remarketing, Segmentation, Newsletter, GoogleAdsServices, GoogleAnalyticsServices]))
            to.Set(key + whose, isOn ? 1 : 0);
    }
}
