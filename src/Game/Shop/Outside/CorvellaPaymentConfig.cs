using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop.Outside;

/// <summary>To whom, and for what, the server offers a payment in the browser.</summary>
internal sealed record CorvellaPaymentConfig
{
    private static readonly JsonSerializerOptions m_Reading = new() { PropertyNameCaseInsensitive = true };

    internal sealed record PaymentSKUItem(string Sku);

    public bool CorvellaPaymentEnabled { get; init; }
    public int CorvellaPaymentUsagePercentage { get; init; }

    /// <summary>Everything when it names nothing.</summary>
    public IReadOnlyList<PaymentSKUItem>? SupportedSKUs { get; init; }
    public string? PaymentCountry { get; init; }

    /// <summary>That of now; it offers nothing when the server sends none that can be read.</summary>
    public static CorvellaPaymentConfig Current
    {
        get
        {
            var text = DataPairManager.Instance.GetString("CORVELLA_PAYMENT_CONFIG_ANDROID", removeBackslash: true);
            if (text.Length == 0) return new();
            try
            {
                return JsonSerializer.Deserialize<CorvellaPaymentConfig>(text, m_Reading) ?? new();
            }
            catch (JsonException fault)
            {
                Log.Warning($"The offer of payments in the browser can't be read: {fault.Message}");
                return new();
            }
        }
    }

    public bool IsFor(ShopProduct product) =>
        CorvellaPaymentEnabled && (PaymentCountry ?? "") == UserManager.Instance.Information.SessionCountry
        && (SupportedSKUs is not { Count: > 0 } supported || supported.Any(item => item.Sku == product.Package.Sku))
        && FeatureRollOut.IsFeatureEnabledForUser(CorvellaPaymentUsagePercentage);

    /// <summary>Chips that the server adds for each dollar begun.</summary>
    public static long BonusFor(ShopProduct product) =>
        long.TryParse(DataPairManager.Instance.GetString("purchaseBonusChips_android"), NumberStyles.None, CultureInfo.InvariantCulture, out var perDollar)
            ? (product.Package.PriceInCents + 99) / 100 * perDollar : 0;
}
