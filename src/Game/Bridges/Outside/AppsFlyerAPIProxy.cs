using System.Globalization;
using Quillfern.Engine;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>
/// Reports log-ins, some levels, the revenue of adverts, the player's consent, and events from other features to the attribution service.
/// </summary>
public sealed class AppsFlyerAPIProxy(IAttributionSdk sdk, Live owner) : IAPIProxy
{
    private const string CURRENCY = "USD";

    private static readonly int[] m_Levels = [3, 7, 10, 13, 16, 20];
    private static readonly Dictionary<string, string> m_Nothing = [];

    private bool m_Started;

    public IReadOnlyCollection<string> InterestedActions { get; } =
    [
        APIActionList.USER_LOGGED_IN,
        APIActionList.LEVEL_CHANGED,
        APIActionList.APPS_FLYER_LOG_REVENUE,
        APIActionList.APPS_FLYER_SEND_EVENT,
        APIActionList.CONSENT_SETTINGS_SENT,
    ];

    public void Start()
    {
        sdk.Init();
        UserManager.Instance.Attribution = (sdk.Id, sdk.Version);
        owner.Hear(GameEvents.OnRestart, SendSessionStartEvent);
    }

    public void ReportAction(string action, object?[] arguments)
    {
        switch (action)
        {
            case APIActionList.USER_LOGGED_IN: StartSDK(); break;
            case APIActionList.CONSENT_SETTINGS_SENT: SetConsent(); break;
            case APIActionList.LEVEL_CHANGED when arguments is [int level, _, ..]: LevelChanged(level); break;
            case APIActionList.APPS_FLYER_LOG_REVENUE when arguments is [double revenue, IReadOnlyDictionary<string, string> values, ..]:
                SendAdEvent(
                revenue, values); break;
            case APIActionList.APPS_FLYER_SEND_EVENT when arguments is [string name, IReadOnlyDictionary<string, string> values, ..]:
                sdk.SendEvent(
                name, values); break;
        }
    }

    private void StartSDK()
    {
        if (m_Started) return;
        m_Started = true;
        sdk.SetCurrencyCode(CURRENCY);
        sdk.SetCustomerUserId(UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture));
        SetConsent();
        sdk.Start();
        SendSessionStartEvent();
    }

    private void SetConsent()
    {
        var choice = ConsentManager.Instance.Choice;
        sdk.SetConsentData(new(choice.GoogleAdsServices, choice.Remarketing, choice.GoogleAdsServices));
    }

    private void SendSessionStartEvent() => sdk.SendEvent("session_start", m_Nothing);

    private void LevelChanged(int level)
    {
        var text = level.ToString(CultureInfo.InvariantCulture);
        if (m_Levels.Contains(level)) sdk.SendEvent($"user_level_{text}", new Dictionary<string, string> { ["af_level"] = text });
    }

    private void SendAdEvent(double revenue, IReadOnlyDictionary<string, string> values)
    {
        sdk.LogAdRevenue(revenue, values);
        sdk.SendEvent("ad_revenue", new Dictionary<string, string>(values)
        {
            ["monetizationNetworkEx"] = "ApplovinMax",
            ["af_currency"] = CURRENCY,
            ["af_revenue"] = revenue.ToString(CultureInfo.InvariantCulture),
        });
    }
}
