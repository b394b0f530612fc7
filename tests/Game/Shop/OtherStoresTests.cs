using Quillfern.Game.Purchases;
using Quillfern.Protocol.Shop;

namespace Quillfern.Game.Tests.Shop;

/// <summary>Tests stores of other platforms, whose answers are scripted.</summary>
public sealed class OtherStoresTests : StageTest
{
    private static readonly PurchaseRequestData m_Pack = new(new PackageData { PackageId = 1003, Sku = "chips3" }, 1, "");

    private static PurchaseAndVerificationManager Purchases => PurchaseAndVerificationManager.Instance;

    [Fact]
    public void The_galaxy_store_forgets_a_payment_only_when_its_goods_have_come()
    {
        var samsung = new Samsung { Owned = { new("chips1", "old") } };
        var server = new Server();
        Open(new SamsungStorePurchaseManager(samsung), server);
        Assert.Empty(samsung.Owned);

        server.IsAway = true;
        Assert.Null(Buy().Delivery);
        Assert.Single(samsung.Owned);
        server.IsAway = false;
        Assert.NotNull(Buy().Delivery);
        Assert.Single(samsung.Owned);
        samsung.Error = -1;
        Assert.Equal(PurchaseFailedReason.Error, Buy().Reason);
        Expect(errors: 1);
        Assert.Equal(["old", "pay 1"], server.Paid);
    }

    [Fact]
    public void The_Tolva_store_shows_no_prices_and_keeps_a_payment_until_its_goods_are_delivered()
    {
        var tolva = new Tolva { Owned = { new("chips1", "old") } };
        var server = new Server();
        Open(new TolvaStorePurchaseManager(tolva, ["chips3"]), server);
        Assert.Equal("", Purchases.Shelf!.Products.Single().PriceString);
        Assert.Empty(tolva.Owned);

        server.IsAway = true;
        Assert.Null(Buy().Delivery);
        Assert.Single(tolva.Owned);
        server.IsAway = false;
        Assert.NotNull(Buy().Delivery);
        Assert.Single(tolva.Owned);
        tolva.IsPaid = false;
        Assert.Equal(PurchaseFailedReason.UserCanceled, Buy().Reason);
        Assert.Equal(["old", "pay 1"], server.Paid);
    }

    [Theory]
    [InlineData("EUR", "4.49 EUR")]
    [InlineData("NOK", "4.99 USD")]
    [InlineData(null, "4.99 USD")]
    public void A_game_in_the_social_networks_page_shows_prices_in_the_players_money(string? currency, string price)
    {
        var (canvas, server) = (new Canvas(currency), new Server());
        Open(new FbCanvasStorePurchaseManager(canvas, ["chips3", "unknown"]), server);
        Assert.Equal([price, ""], Purchases.Shelf!.Products.Select(static product => product.PriceString));
        Assert.NotNull(Buy().Delivery);
        Assert.Equal(["signed"], server.Paid);
        // Without an answer, nobody knows whether the player has paid.
        canvas.IsSilent = true;
        Assert.Equal(PurchaseFailedReason.ProcessingPurchases, Buy().Reason);
    }

    private void Open(StorePurchaseManagerBase store, Server server)
    {
        var opened = Purchases.Init(server, store);
        Until(() => opened.IsCompleted, 10);
        Wait(0.5f);
    }

    private PurchaseResult Buy()
    {
        var bought = Purchases.DoPurchase(m_Pack);
        Until(() => bought.IsCompleted, 30);
        return bought.IsCompletedSuccessfully ? bought.Result : throw new InvalidOperationException("The purchase has failed.", bought.Exception);
    }

    private sealed class Server : IPurchaseAndVerificationManagerBridge
    {
        public bool IsAway { get; set; }
        public List<string> Paid { get; } = [];
        public string DistributionPlatform => "another";
        public bool PaymentsBlocked => false;

        public Task<PaymentLogged?> LogPurchase(LogPayment payment)
        {
            if (IsAway) return Task.FromResult<PaymentLogged?>(null);
            if (payment.State == PaymentState.COMPLETED) Paid.Add(payment.Receipt);
            return Task.FromResult<PaymentLogged?>(new() { Status = true, Credited = true });
        }

        public void PurchaseMode(bool isPaying) { }
    }

    private sealed class Samsung : ISamsungIap
    {
        private int m_Payments;

        public int Error { get; set; }
        public List<SamsungPurchase> Owned { get; } = [];

        public Task<SamsungAnswer<IReadOnlyList<SamsungProduct>>> GetProductsDetails() => Answer<IReadOnlyList<SamsungProduct>>([new("chips3", "€ 4,99")]);

        public Task<SamsungAnswer<SamsungPurchase?>> StartPayment(string itemId, string passThrough)
        {
            if (Error != 0) return Answer<SamsungPurchase?>(null);
            Owned.Add(new(itemId, $"pay {m_Payments++}"));
            return Answer<SamsungPurchase?>(Owned[^1]);
        }

        public Task<SamsungAnswer<IReadOnlyList<SamsungPurchase>>> GetOwnedList() => Answer<IReadOnlyList<SamsungPurchase>>([.. Owned]);
        public Task<SamsungAnswer<bool>> ConsumePurchasedItems(string purchaseIds) => Answer(Owned.RemoveAll(owned => owned.PurchaseId == purchaseIds) > 0);

        private Task<SamsungAnswer<T>> Answer<T>(T result) => Task.FromResult(new SamsungAnswer<T>(Error, "", result));
    }

    private sealed class Tolva : ITolva
    {
        private int m_Payments;

        public bool IsPaid { get; set; } = true;
        public List<TolvaPurchase> Owned { get; } = [];

        public Task<TolvaPurchase?> Pay(string sku, string reference)
        {
            if (IsPaid) Owned.Add(new(sku, $"pay {m_Payments++}"));
            return Task.FromResult(IsPaid ? Owned[^1] : null);
        }

        public Task<IReadOnlyList<TolvaPurchase>> GetPurchases() => Task.FromResult<IReadOnlyList<TolvaPurchase>>([.. Owned]);

        public Task Consume(string token)
        {
            Owned.RemoveAll(owned => owned.Token == token);
            return Task.CompletedTask;
        }
    }

    private sealed class Canvas(string? currency) : ICanvas
    {
        private const string PAGE = """
            <meta property="product:price:amount" content="4.99"/>
            <meta property="product:price:currency" content="USD"/>
            <meta property="product:price:amount" content="4.49"/>
            <meta property="product:price:currency" content="EUR"/>
            """;

        public bool IsSilent { get; set; }

        public Task<string?> GetUserCurrency() => Task.FromResult(currency);
        public Task<string?> GetProductPage(string sku) => Task.FromResult(sku == "chips3" ? PAGE : null);
        public Task<CanvasPayment?> Pay(string sku, string reference) => Task.FromResult<CanvasPayment?>(IsSilent ? null : new("signed"));
    }
}
