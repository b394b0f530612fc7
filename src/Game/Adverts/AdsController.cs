using Quillfern.Engine;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Adverts;

/// <summary>
/// The features for which the server can allow adverts. The gift train (<see cref="RollingOffer"/>) and the daily missions show some.
/// </summary>
public enum AdPlacement
{
    DailyMission,
    RollingOffer,
    Calendar,
}

/// <summary>
/// Shows adverts that players watch for a reward. When an advert has been watched to the end, the feature that offered it requests the
/// reward from the server. Without an advertising service, no advert is ever offered.
/// </summary>
public sealed class AdsController : PlayerManager<AdsController>
{
    private const string POLICY_VERSION = "ADS_ORVANE_PRIVACY_POLICY_VERSION_ACCEPTED";
    private const string CONSENT = "adsConsent";

    private static readonly AdUnit[] m_Units =
    [
        .. from type in new[] { AdType.Rewarded, AdType.Interstitial }
           from order in Enumerable.Range(1, 5)
           select new AdUnit($"{type}-{order}".ToLowerInvariant(), type, order, 6 - order),
    ];

    private AdsSettings m_Settings = AdsSettings.Everything;
    private OrvaneAdsManager? m_Adverts;
    private readonly Busy m_Showing = new();

    /// <summary>The advertising service. Null if there is none, as on desktops.</summary>
    public static IAdsSdk? Service { get; set; }

    /// <summary>Raised when an advert is ready, so that features can check <see cref="HasAds"/> again.</summary>
    public event Action? OnAdsAvailabilityChanged;

    /// <summary>Whether the settings let players change what adverts may know about them.</summary>
    public static bool ShowAdsPopupInSettings => Service is not null && Session.Instance.Configuration.Game.Bool("showAdsPopupInSettings");

    private static bool ShowAdsPopupOnBoot => Session.Instance.Configuration.Game.Bool("showAdsPopupOnBoot");
    private static int PolicyVersion => DataPairManager.Instance.GetInt(POLICY_VERSION, 1);
    private static SaveAndLoadProxy Store => SaveAndLoadProxy.Instance;

    /// <summary>
    /// Whether adverts may use data about the player. False until the player has finished the tutorial. If the player hasn't been asked
    /// about that, their general consent for outside advertising services decides.
    /// </summary>
    private static bool HasUserConsent => !UserManager.Instance.Information.NeedsTutorial
        && Store.LoadInt(CONSENT, ConsentManager.Instance.Choice.GoogleAdsServices ? 1 : 0) == 1;

    public bool HasAds(AdPlacement placement) => m_Adverts is { HasAd: true } && !m_Showing.IsOn && m_Settings.Allows(placement);

    /// <summary>Saves whether adverts may use data about the player, and the version of the policy for which they have answered.</summary>
    public void SetHasUserConsent(bool hasConsent)
    {
        Store.SaveInt(CONSENT, hasConsent ? 1 : 0);
        Store.SaveInt(POLICY_VERSION, PolicyVersion);
        m_Adverts?.Start(HasUserConsent);
    }

    /// <summary>
    /// Shows an advert, unless one is being shown already. Returns true if it was watched to the end. Purchase mode keeps the game from
    /// restarting because of the long pause.
    /// </summary>
    public async Task<bool> ShowAdAsync(AdPlacement placement)
    {
        if (!HasAds(placement) || m_Adverts is not { } adverts) return false;
        var watched = await m_Showing.During(() => Watch(adverts, placement));
        if (watched is not null) AdRevenue.Report(watched, placement);
        return watched is not null;
    }

    protected override void OnCreate() => Hear(GameEvents.OnLoginSuccessful, Begin);

    private static async Task<WatchedAd?> Watch(OrvaneAdsManager adverts, AdPlacement placement)
    {
        ApplicationManager.Instance.PurchaseMode = true;
        try
        {
            return await adverts.ShowAdAsync($"{placement}");
        }
        finally
        {
            ApplicationManager.Instance.PurchaseMode = false;
        }
    }

    private void Begin()
    {
        if (Service is not { } service || m_Adverts is not null) return;
        m_Settings = DataPairManager.Instance.GetRecord("ADS_SETTINGS", AdsSettings.Everything);
        if (!m_Settings.AllowAds) return;
        m_Adverts = new(service, m_Units, () => OnAdsAvailabilityChanged.Raise(), DestroyToken);
        var isNewPolicy = Store.LoadInt(POLICY_VERSION) != PolicyVersion;
        if (ShowAdsPopupOnBoot && isNewPolicy && !UserManager.Instance.Information.NeedsTutorial) PopupManager.Instance.EnqueuePopup<AdsPrivacyPopup>();
        else m_Adverts.Start(HasUserConsent);
    }
}
