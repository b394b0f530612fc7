using System.Globalization;
using System.Text.Json.Nodes;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Shop.Outside;

/// <summary>To whom, and for what, the server offers a payment in the browser.</summary>
internal sealed class CorvellaPaymentConfig : HttpRecord
{
    private bool m_IsEnabled;

    /// <summary>The share of players to whom it is offered.</summary>
    private int m_Percentage;

    /// <summary>What can be paid so; everything when it names nothing.</summary>
    private IReadOnlyList<string> m_Skus = [];
    private string m_Country = "";

    /// <summary>The present settings; they offer nothing when the server sends none that can be read.</summary>
    public static CorvellaPaymentConfig Current => DataPairManager.Instance.GetRecord<CorvellaPaymentConfig>("CORVELLA_PAYMENT_CONFIG_ANDROID");

    public bool IsFor(ShopProduct product) =>
        m_IsEnabled && m_Country == UserManager.Instance.Information.SessionCountry
        && (m_Skus.Count == 0 || m_Skus.Contains(product.Package.Sku))
        && FeatureRollOut.IsFeatureEnabledForUser(m_Percentage);

    /// <summary>Chips that the server adds for each dollar begun.</summary>
    public static long BonusFor(ShopProduct product) =>
        long.TryParse(DataPairManager.Instance.GetString("purchaseBonusChips_android"), NumberStyles.None, CultureInfo.InvariantCulture, out var perDollar)
            ? (product.Package.PriceInCents + 99) / 100 * perDollar : 0;

    protected override void Fields(JsonKeys keys)
    {
        m_IsEnabled = keys.Bool("corvellaPaymentEnabled", m_IsEnabled);
        m_Percentage = keys.Int("corvellaPaymentUsagePercentage", m_Percentage);
        m_Skus = keys.List("supportedSKUs", m_Skus, static item => item.Text("sku"), static sku => new JsonObject { ["sku"] = sku });
        m_Country = keys.Text("paymentCountry", m_Country);
    }
}
