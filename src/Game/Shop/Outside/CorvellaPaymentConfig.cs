using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Shop.Outside;

/// <summary>The server's settings for payments in the browser: which players can make them, and for which products.</summary>
internal sealed class CorvellaPaymentConfig : HttpRecord
{
    private bool m_IsEnabled;

    /// <summary>The percentage of players who can pay in the browser.</summary>
    private int m_Percentage;

    /// <summary>The SKUs of the products that can be bought in the browser. Empty: all.</summary>
    private IReadOnlyList<string> m_Skus = [];
    private string m_Country = "";

    /// <summary>The current settings. If the server sends none that can be read, nothing can be bought in the browser.</summary>
    public static CorvellaPaymentConfig Current => DataPairManager.Instance.GetRecord<CorvellaPaymentConfig>("CORVELLA_PAYMENT_CONFIG_ANDROID");

    public bool IsFor(ShopProduct product) =>
        m_IsEnabled && m_Country == UserManager.Instance.Information.SessionCountry
        && (m_Skus.Count == 0 || m_Skus.Contains(product.Package.Sku))
        && FeatureRollOut.IsFeatureEnabledForUser(m_Percentage);

    /// <summary>
    /// Returns the chips that the server adds to a payment in the browser: a fixed number for each dollar or part of one.
    /// </summary>
    public static long BonusFor(ShopProduct product) =>
        long.TryParse(DataPairManager.Instance.GetString(ShopSettings.BONUS_PER_DOLLAR), NumberStyles.None, CultureInfo.InvariantCulture, out var perDollar)
            ? (product.Package.PriceInCents + 99) / 100 * perDollar : 0;

    protected override void Fields(JsonKeys keys)
    {
        m_IsEnabled = keys.Bool("corvellaPaymentEnabled", m_IsEnabled);
        m_Percentage = keys.Int("corvellaPaymentUsagePercentage", m_Percentage);
        m_Skus = keys.List("supportedSKUs", m_Skus, static item => item.Text("sku"), static sku => new JsonObject { ["sku"] = sku });
        m_Country = keys.Text("paymentCountry", m_Country);
    }
}
