using System.Globalization;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Purchases;

namespace Quillfern.Server.Shop;

/// <summary>
/// A page in the browser with the receipt for a payment. Only the player can open it, since its address contains the secret name that the
/// store has given to the payment.
/// </summary>
internal sealed class ReceiptPage(Services services, OrderBook orders) : IPage
{
    private const string RECEIPT = "receipt", ORDER = "order", TIME = "time";

    public string Path => "/receipt.html";

    /// <summary>Returns the page's address without the server, whose address may be another one after the next start.</summary>
    /// <param name="order">The number of the order, counted for each player.</param>
    /// <param name="time">When the order was paid, in server seconds.</param>
    public static string AddressOf(string receipt, int order, long time) =>
        $"receipt.html?{PageWords.FOR_GAMES}&{RECEIPT}={receipt}&{ORDER}={order}&{TIME}={time}";

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() =>
    {
        var words = call.Words;
        if (services.Get<PurchasesFeature>()?.Book.Find(call[RECEIPT]) is not { } paid
            || orders.Find(paid.Account, paid.Receipt.Reference) is not { } order
            || !uint.TryParse(call[ORDER], CultureInfo.InvariantCulture, out var number)
            || !uint.TryParse(call[TIME], CultureInfo.InvariantCulture, out var time))
            return words.Page("DOWNLOAD_RECEIPT", $"<p>{words["PAGE_RECEIPT_GONE"]}</p>");
        var goods = string.Concat(order.Goods.Select(prize => $"<li>{Describe(prize, words)}</li>"));
        return words.Page("DOWNLOAD_RECEIPT", words.WithTime("PAGE_RECEIPT_TEXT", time)
            .Replace("{[ORDER]}", number.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal)
            .Replace("{[GOODS]}", $"<ul>{goods}</ul>", StringComparison.Ordinal)
            .Replace("{[PRICE]}", (paid.Cents / 100m).ToString("0.00", CultureInfo.InvariantCulture), StringComparison.Ordinal));
    });

    private string Describe(Prize prize, PageWords words)
    {
        var (amount, name) = prize.Type switch
        {
            Prize.CHIPS => (prize.Value, "CHIPS"),
            Prize.BOARD_MONEY => (prize.Value, "HALVESTRA_MONEY"),
            _ => (prize.Amount, services.Get<ItemsFeature>()?.Catalogue.Find(prize.Value)?.LanguageKeyName ?? "RANDOM_ITEM"),
        };
        return $"{amount.ToString("n0", CultureInfo.InvariantCulture)} × {words[name]}";
    }
}
