using System.Text.Json.Nodes;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Notices;
using Quillfern.Server.Purchases;

namespace Quillfern.Server.Shop;

/// <summary>
/// The merchant's shop. Players pay in the store and get the goods from this shop, once for each payment that the store has recorded. Other
/// features add what they sell with <see cref="Sell"/>.
/// </summary>
public sealed class ShopFeature : Feature
{
    private const int LONGEST_REFERENCE = 100;

    private readonly Services m_Services;
    private readonly OrderBook m_Orders;
    private readonly StampCards m_Stamps;
    private readonly OutsidePayments m_Outside;
    private readonly ReceiptPage m_Receipts;
    private readonly Dictionary<int, Ware> m_Wares = [];

    public ShopFeature(Services services)
    {
        (m_Services, m_Orders, m_Stamps) = (services, new(services.Database), new(services));
        m_Outside = new(services, this, m_Orders);
        m_Receipts = new(services, m_Orders);
    }

    public override string Name => "shop";

    public override IReadOnlyList<string> Storage => [OrderBook.STORAGE, StampCards.STORAGE];

    public override IEnumerable<IPage> Pages => [m_Outside, m_Receipts];

    public IReadOnlyCollection<Ware> Wares => m_Wares.Values;

    /// <summary>Raised when a player has paid for a package, within the transaction of the payment.</summary>
    public event Action<int, PackageData>? Sold;

    private PurchasesFeature Store => m_Services.Get<PurchasesFeature>() ?? throw new InvalidOperationException("Without the store nothing can be sold.");
    private ItemCatalogue Items => m_Services.Get<ItemsFeature>()?.Catalogue ?? throw new InvalidOperationException("The shop needs items.");

    public override void Begin()
    {
        Items.Add([.. Packs.Items]);
        foreach (var package in Packs.Packages) Sell(new(package));
    }

    /// <summary>
    /// Returns how many chips the merchant gives for a cent of play money at a level. Features that sell other goods should give about the
    /// same value.
    /// </summary>
    public static double ChipsForCent(int level) => Packs.ChipsForCent(level);

    public void Sell(Ware ware)
    {
        m_Wares.Add(ware.Package.PackageId, ware);
        Store.Products.Add(ware.Package.Sku, new(ware.Package.PriceInCents, ware.IsFor, player => NoteSale(player, ware), player => AwaitedBy(player, ware)));
    }

    public override void AddTo(Commands commands)
    {
        commands.On<LogPayment, PaymentLogged>((call, payment) => Log(call.Player, payment));
        m_Outside.AddTo(commands);
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        gameConfig[ShopSettings.IS_CLOSED] = false;
        dataPairs[ShopSettings.BONUS_PER_DOLLAR] = $"{OutsidePayments.BONUS_PER_DOLLAR}";
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        m_Services.Get<NoticesFeature>()?.DeleteOld(player.Id, ShopNotices.PAYMENT);
        var (usual, highest) = m_Orders.PricesOf(player.Id);
        new ShopData { Packages = [.. Wares.Select(static ware => ware.Package)], ComfortPrice = usual, HighestPricePoint = highest }.AddTo(gameData);
    }

    internal void NoteSale(int player, Ware ware)
    {
        ware.Sold?.Invoke(player);
        Sold?.Invoke(player, ware.Package);
    }

    private StorePayment? AwaitedBy(int player, Ware ware) => Store.Book.OpenOf(player)
        .FirstOrDefault(payment => payment.Receipt.Sku == ware.Package.Sku && m_Orders.Find(player, payment.Receipt.Reference) is not { IsPaid: true });

    internal Ware? Find(int package) => m_Wares.GetValueOrDefault(package);
    internal IReadOnlyList<Prize> GoodsOf(Ware ware, int level) => ware.Package.Contents(Items.Find, level);

    internal PaymentLogged Log(Account player, LogPayment payment)
    {
        var answer = Judge(player, payment);
        (answer.Goods.ComfortPrice, answer.Goods.HighestPricePoint) = m_Orders.PricesOf(player.Id);
        return answer;
    }

    private PaymentLogged Judge(Account player, LogPayment payment)
    {
        if (payment.State == PaymentState.INITIATED) return Open(player, payment);
        if (payment.State == PaymentState.COMPLETED) return Deliver(player, payment);
        m_Services.Log.LogInformation("{Player} hasn't bought {Package}: {State} {Details}", player.Id, payment.PackageId, payment.State, payment.Details);
        m_Orders.Drop(player.Id, payment.Reference);
        return new() { Status = true };
    }

    /// <summary>
    /// Stores what the player will get. The packs depend on the level at which the game has shown them, because the player may reach a new
    /// level while they pay. If that level is above the player's own, their own level counts.
    /// </summary>
    private PaymentLogged Open(Account player, LogPayment payment)
    {
        if (payment.Reference.Length > LONGEST_REFERENCE) throw Refusal.Unreadable("The purchase's name is too long.");
        if (m_Wares.GetValueOrDefault(payment.PackageId) is not { } ware || ware.Package.Sku != payment.Sku) return new();
        // A player who has already paid may try again if their game hasn't received the answer. They then get what they have paid for.
        if (!ware.IsFor(player)) return new() { Status = AwaitedBy(player.Id, ware) is not null };
        // Without a reference, the order is created when the goods are handed over.
        if (payment.Reference.Length > 0) Order(player, payment.Reference, ware, payment.Level > 0 ? Math.Min(payment.Level, player.Level) : player.Level);
        return new() { Status = true, PackageId = payment.PackageId };
    }

    private PaymentLogged Deliver(Account player, LogPayment payment)
    {
        if (Store.Book.Find(payment.Receipt) is not { IsOpen: true } paid || paid.Account != player.Id || paid.Receipt.Sku != payment.Sku)
        {
            m_Services.Log.LogWarning("{Player} has sent an invalid receipt for {Sku}", player.Id, payment.Sku);
            return new();
        }
        if (FindOrder(player, paid) is not { } order) return new();
        if (order.IsPaid) return new() { Status = true, PackageId = order.Package };
        m_Services.Purse.Give(player.Id, order.Goods);
        m_Orders.NotePaid(player.Id, paid.Receipt.Reference);
        m_Stamps.Stamp(player.Id);
        var number = m_Orders.CountPaid(player.Id);
        m_Services.Get<NoticesFeature>()?.Send(player.Id, new()
        {
            Type = ShopNotices.PAYMENT,
            User = new()
            {
                OrderId = number,
                ReceiptUrl = ReceiptPage.AddressOf(paid.Receipt.Receipt, number, m_Services.Clock.Seconds),
                Cents = order.Cents,
                // If there is only one item, the notice names the item and not the package.
                Title = order.Goods.Count > 1 ? Find(order.Package)?.Package.Name ?? "" : "",
            },
            Request = order.Goods is [var first, ..] ? new(first) : new(),
        });
        return new()
        {
            Status = true,
            Credited = true,
            PackageId = order.Package,
            Goods = new() { Rewards = order.Goods, StampCard = m_Stamps.Of(player.Id) },
        };
    }

    /// <summary>
    /// Returns the order to which a payment belongs. If the server doesn't know the order, it creates one from the store's record. Null if
    /// nobody sells the goods.
    /// </summary>
    private Order? FindOrder(Account player, StorePayment paid)
    {
        if (m_Orders.Find(player.Id, paid.Receipt.Reference) is { } order)
        {
            if (order.Cents == paid.Cents && (Find(order.Package)?.Package.Sku ?? paid.Receipt.Sku) == paid.Receipt.Sku) return order;
            // Games choose the references of orders themselves. The player has an order with this reference, but has paid for other goods,
            // so the order is deleted.
            m_Orders.Drop(player.Id, paid.Receipt.Reference);
        }
        if (m_Wares.Values.FirstOrDefault(ware => ware.Package.Sku == paid.Receipt.Sku) is not { } ware)
        {
            m_Services.Log.LogError("{Player} has paid for {Sku}, which nobody sells", player.Id, paid.Receipt.Sku);
            return null;
        }
        return Order(player, paid.Receipt.Reference, ware, player.Level);
    }

    private Order? Order(Account player, string reference, Ware ware, int level)
    {
        m_Orders.Open(player.Id, reference, ware.Package.PackageId, ware.Package.PriceInCents, GoodsOf(ware, level));
        return m_Orders.Find(player.Id, reference);
    }
}
