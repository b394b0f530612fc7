using System.Globalization;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Purchases;

/// <param name="SignedRequest">The proof of the payment for the game's server, or null if the player didn't pay.</param>
public sealed record CanvasPayment(string? SignedRequest);

/// <summary>The page of the social network in which the game runs. Its methods return null if no answer has come.</summary>
public interface ICanvas
{
    Task<string?> GetUserCurrency();

    /// <summary>Returns the page that the network has for a product, as HTML.</summary>
    Task<string?> GetProductPage(string sku);
    Task<CanvasPayment?> Pay(string sku, string reference);
}

/// <summary>Payments inside the social network's page. The network has a page for each product, which contains its prices.</summary>
public sealed class FbCanvasStorePurchaseManager(ICanvas canvas, IReadOnlyList<string> skus) : StorePurchaseManagerBase
{
    private const string DEFAULT_CURRENCY = "USD";
    private const string AMOUNT = "<meta property=\"product:price:amount\"";
    private const string CURRENCY = "<meta property=\"product:price:currency\"";

    public override async Task<StoreShelf?> Init()
    {
        var currency = await canvas.GetUserCurrency() is { Length: > 0 } own ? own : DEFAULT_CURRENCY;
        var pages = await Task.WhenAll(skus.Select(canvas.GetProductPage));
        return new StoreShelf { Products = [.. skus.Zip(pages, (sku, page) => Price(sku, PricesOn(page ?? ""), currency))] };
    }

    public override async Task<StoreAnswer?> PurchaseItem(string sku, string reference, string payload) => await canvas.Pay(sku, reference) switch
    {
        null => null,
        { SignedRequest: { } proof } => new StoreAnswer
        {
            Outcome = StoreAnswer.BOUGHT,
            Receipt = new() { Receipt = proof, Sku = sku, Reference = reference, Payload = payload },
        },
        _ => new StoreAnswer { Outcome = StoreAnswer.CANCELLED },
    };

    /// <summary>Always null: the network doesn't list payments, but reports them to the game's server directly.</summary>
    public override Task<IReadOnlyList<StoreReceipt>?> GetUnconsumed() => Task.FromResult<IReadOnlyList<StoreReceipt>?>(null);
    public override Task Consume(string receipt) => Task.CompletedTask;

    /// <summary>
    /// Returns the price in the player's currency, if the product has one, or else in the default currency. Without either, returns the
    /// product without a price.
    /// </summary>
    private static StoreProduct Price(string sku, Dictionary<string, decimal> prices, string currency)
    {
        if (!prices.ContainsKey(currency)) currency = DEFAULT_CURRENCY;
        return !prices.TryGetValue(currency, out var price) ? new() { Sku = sku } : new()
        {
            Sku = sku,
            Cents = (int)(price * 100),
            Currency = currency,
            PriceString = $"{price.ToString("0.00", CultureInfo.InvariantCulture)} {currency}",
        };
    }

    /// <summary>Reads the prices from a product's page. There, each amount comes before its currency.</summary>
    private static Dictionary<string, decimal> PricesOn(string page)
    {
        var prices = new Dictionary<string, decimal>();
        var amount = 0m;
        foreach (var line in page.Split('\n'))
        {
            if (line.Contains(AMOUNT, StringComparison.Ordinal))
                _ = decimal.TryParse(LastQuoted(line), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out amount);
            if (line.Contains(CURRENCY, StringComparison.Ordinal)) prices[LastQuoted(line)] = amount;
        }
        return prices;
    }

    private static string LastQuoted(string line) => line.Split('"')[^2];
}
