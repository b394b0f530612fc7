using System.Globalization;
using System.Net;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Purchases;

namespace Quillfern.Server.Shop;

/// <summary>
/// Payments outside the game: on a page in the browser, or in a window of the platform. The server opens the order. It hands over the goods
/// when the game asks whether the order has been paid. These payments take only play money, like everything in the shop.
/// </summary>
internal sealed class OutsidePayments(Services services, ShopFeature shop, OrderBook orders) : IPage
{
    /// <summary>Extra chips for each dollar of the price, rounded up, if the player pays in the browser.</summary>
    public const int BONUS_PER_DOLLAR = 1_000;

    private const string ORDER = "order";

    /// <summary>Orders that players have cancelled in the browser, until their games have asked about them.</summary>
    private readonly List<OutsideOrder> m_Cancelled = [];

    /// <summary>
    /// Each player's latest order for each package. The game only waits for this one, so it isn't told when an earlier one is cancelled.
    /// </summary>
    private readonly Dictionary<(int Player, int Package), string> m_Latest = [];

    public string Path => "/pay.html";

    private StoreBook Store => services.Get<PurchasesFeature>()?.Book ?? throw new InvalidOperationException("Without the store nothing can be paid.");

    public void AddTo(Commands commands)
    {
        commands.On<InitMobileWebPayment, MobileWebPaymentResponse>((call, request) =>
            new()
            {
                Url = Open(call.Player, request.PackageId, hasBonus: true) is { Length: > 0 } order
                ? $"{services.Pages()}{Path[1..]}?{PageWords.FOR_GAMES}&{ORDER}={order}" : ""
            });
        commands.On<CheckPaymentQueue, PaymentQueue>((call, _) => new() { Results = [.. Deliver(call.Player), .. TakeCancelled(call.PlayerId)] });
        commands.On<InitSteamPayment, SteamPaymentBegun>((call, request) => new() { OrderId = Open(call.Player, request.PackageId, hasBonus: false) });
        commands.On<FinalizeSteamPayment, SteamPaymentFinalized>((call, request) => Finalize(call.Player, request.OrderId));
    }

    public Task<PageAnswer> Answer(GameLoop loop, PageCall call) => loop.Run(() => services.Database.Atomically(() =>
    {
        var words = call.Words;
        if (orders.FindOutside(call[ORDER]) is not { } order || !IsSold(order)) return words.Page("PAGE_PAY", $"<p>{words["PAGE_PAY_GONE"]}</p>");
        if (call.IsPost && call["answer"] == "cancel" && Store.Find(order.Player, order.Reference) is null)
        {
            orders.Drop(order.Player, order.Reference);
            if (m_Latest.GetValueOrDefault((order.Player, order.Package), order.Reference) == order.Reference) m_Cancelled.Add(order);
            return words.Page("PAGE_PAY", $"<p>{words["PAGE_PAY_CANCELLED"]}</p>");
        }
        var isPaid = call.IsPost && call["answer"] == "pay" ? Pay(order) : Store.Find(order.Player, order.Reference) is not null;
        if (isPaid) return words.Page("PAGE_PAY", $"<p>{words["PAGE_PAY_DONE"]}</p>");
        var price = (order.Cents / 100m).ToString("0.00", CultureInfo.InvariantCulture);
        var text = words[call.IsPost ? "PAGE_PAY_TOO_LITTLE" : "PAGE_PAY_TEXT"].Replace("{[PRICE]}", price, StringComparison.Ordinal);
        return words.Page("PAGE_PAY", $"""
            <p>{text}</p>
            <form method="post"><input type="hidden" name="{ORDER}" value="{WebUtility.HtmlEncode(order.Reference)}">
            <input type="hidden" name="lang" value="{words.Code}">
            <button name="answer" value="pay">{words["PAGE_PAY_PAY"]}</button> <button name="answer" value="cancel">{words["PAGE_PAY_CANCEL"]}</button></form>
            """);
    }));

    /// <returns>The number of the order; empty if the package isn't sold to the player.</returns>
    private string Open(Account player, string package, bool hasBonus)
    {
        if (!int.TryParse(package, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            || shop.Find(id) is not { } ware || !ware.IsFor(player)) return "";
        m_Cancelled.RemoveAll(earlier => earlier.Player == player.Id && earlier.Package == id);
        var order = m_Latest[(player.Id, id)] = StoreBook.OUTSIDE + Secret.Create();
        var goods = shop.GoodsOf(ware, player.Level);
        var bonus = hasBonus ? (ware.Package.PriceInCents + 99) / 100 * BONUS_PER_DOLLAR : 0;
        orders.Open(player.Id, order, id, ware.Package.PriceInCents, bonus > 0 ? [.. goods, Prize.Chips(bonus)] : goods);
        return order;
    }

    /// <summary>Whether the order is paid, or the player can still buy its package.</summary>
    private bool IsSold(OutsideOrder order) =>
        Store.Find(order.Player, order.Reference) is not null || shop.Find(order.Package) is { } ware && ware.IsFor(services.Accounts.Get(order.Player));

    private bool Pay(OutsideOrder order)
    {
        if (Store.Find(order.Player, order.Reference) is not null) return true;
        if (shop.Find(order.Package) is not { } ware) return false;
        var receipt = new StoreReceipt { Receipt = Secret.Create(), Sku = ware.Package.Sku, Reference = order.Reference, Payload = $"{order.Package}" };
        if (Store.Pay(order.Player, order.Cents, receipt) is null) return false;
        shop.NoteSale(order.Player, ware);
        return true;
    }

    private List<QueuedPayment> Deliver(Account player)
    {
        var delivered = new List<QueuedPayment>();
        foreach (var paid in Store.OpenOf(player.Id, isOutside: true))
            if (HandOver(player, paid) is { Credited: true } delivery)
                delivered.Add(new() { PackageId = $"{delivery.PackageId}", Success = true, Goods = delivery.Goods });
        return delivered;
    }

    private PaymentLogged HandOver(Account player, StorePayment paid)
    {
        var receipt = paid.Receipt;
        var delivery = shop.Log(player, new() { State = PaymentState.COMPLETED, Sku = receipt.Sku, Reference = receipt.Reference, Receipt = receipt.Receipt });
        if (delivery.Status) Store.Close(player.Id, receipt.Receipt);
        return delivery;
    }

    private List<QueuedPayment> TakeCancelled(int player)
    {
        var cancelled = m_Cancelled.FindAll(order => order.Player == player);
        m_Cancelled.RemoveAll(cancelled.Contains);
        return cancelled.ConvertAll(static order => new QueuedPayment { PackageId = $"{order.Package}" });
    }

    private SteamPaymentFinalized Finalize(Account player, string reference)
    {
        if (orders.FindOutside(reference) is not { } order || order.Player != player.Id || !IsSold(order)) return new() { Status = "unknown" };
        if (!Pay(order) || Store.Find(player.Id, reference) is not { } paid) return new() { PackageId = order.Package, Status = StoreAnswer.TOO_LITTLE };
        var delivery = HandOver(player, paid);
        return new() { PackageId = order.Package, Status = delivery.Status ? SteamPaymentFinalized.SUCCESS : StoreAnswer.FAILED, Goods = delivery.Goods };
    }
}
