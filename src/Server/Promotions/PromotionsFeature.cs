using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Offers;
using Quillfern.Protocol.Promotions;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Purchases;
using Quillfern.Server.Shop;
using Quillfern.Server.Vault;

namespace Quillfern.Server.Promotions;

/// <summary>The merchant's promotions. Features add their own to <see cref="Sources"/>.</summary>
public sealed class PromotionsFeature(Services services) : Feature
{
    private const int FIRST_LEVEL = 3;

    private readonly PromotionBook m_Book = new(services.Database);
    private readonly EveningOffer m_Evening = new(services);
    private readonly DealCalendar m_Deals = new(services.Schedule);

    /// <summary>Promotions that a test shows instead of all others; null for none.</summary>
    private CurrentPromotions? m_Ordered;

    public override string Name => "promotions";

    public override IReadOnlyList<string> Storage => [.. PromotionBook.Storage, .. EveningOffer.Storage, PromotionBook.OPENINGS];

    /// <summary>Functions that return a feature's current promotions for a player.</summary>
    public List<Func<Account, IEnumerable<PromotionMessageData>>> Sources { get; } = [];

    /// <summary>
    /// By kind of promotion, functions that return a promotion as a certain player sees it, who may have used part of it already.
    /// </summary>
    public Dictionary<PanelType, Func<Account, PromotionMessageData, PromotionMessageData>> Kept { get; } = [];

    /// <summary>Raised for each promotion that a test sets. Features then delete what players have used of the promotion.</summary>
    public event Action<PromotionMessageData>? Ordered;

    private IReadOnlyList<LimitedTimeSchedule> Schedules => m_Ordered?.LimitedTimeSchedules ?? [DealCalendar.Weekends];

    public override void Begin()
    {
        if (services.Get<ShopFeature>() is not { } shop || services.Get<ItemsFeature>() is not { } items) return;
        items.Catalogue.Add([.. DealPackages.Items]);
        foreach (var package in DealPackages.All)
        {
            var id = package.PackageId;
            shop.Sell(DealPackages.IsOffer(id)
                ? new(package) { IsFor = player => m_Evening.IsOpen(player.Id, id, Ware.SECONDS_TO_PAY), Sold = player => m_Evening.End(player, id) }
                : new(package) { IsFor = player => With(player, id).Any(), Sold = player => NoteSale(services.Accounts.Get(player), id) });
        }
        m_Deals.Begin();
        Sources.Add(player => player.Level < FIRST_LEVEL ? [] : m_Deals.Of(Ware.SECONDS_TO_PAY));
        services.Openings.Add(Opening.Deal, player => CanOpen(player, static deal => deal.PanelType != PanelType.MESSAGE_PROMO));
        services.Openings.Add(Opening.BankMessage, player => CanOpen(player, static deal => deal.PanelType == PanelType.MESSAGE_PROMO));
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[PromotionSettings.LEVEL] = $"{FIRST_LEVEL}";

    public override void AddTo(Commands commands)
    {
        commands.On<GetCurrentPromotions, CurrentPromotions>((call, request) =>
        {
            PromotionMessageData[] promotions =
                [.. Of(call.Player, ahead: SecondsIn.WEEK).Where(promotion => promotion.Trigger.Length > 0 == request.Trigger.Length > 0)];
            // The game doesn't report which messages it has shown, so a message's own time begins when it is sent.
            foreach (var sent in promotions)
                if (sent is { PanelType: PanelType.MESSAGE_PROMO, HasOwnTime: true } && services.Clock.HasCome(sent.StartTime))
                    m_Book.NoteSeen(call.PlayerId, sent.MessageId, services.Clock.Seconds);
            return new() { Promotions = promotions, LimitedTimeSchedules = Schedules };
        });
        commands.On<MarkSeen, SeenMarked>((call, request) =>
        {
            // At the cart, a deal has no time of its own. It keeps the end that the player reads there, even if it later opens by itself.
            if (Of(call.Player).FirstOrDefault(promotion => promotion.MessageId == request.PromoId) is { Duration: > 0 } seen)
                m_Book.NoteSeen(call.PlayerId, seen.MessageId, seen.HasOwnTime ? services.Clock.Seconds : seen.EndTime - seen.Duration);
            return new();
        });
        commands.On<RegisterPurchase, PurchaseRegistered>((call, request) =>
        {
            services.Log.LogInformation("{Player} has bought by promotion {Promotion}", call.PlayerId, request.PromoId);
            return new();
        });
        commands.On<CheckForOffers, OffersChecked>((call, _) => new() { Offer = call.Player.Level < FIRST_LEVEL ? null : m_Evening.Check(call.Player) });
    }

    /// <summary>
    /// Decides which promotions open by themselves after this log-in. Only a log-in can decide that: the game also asks for promotions at other
    /// times, such as midnight, and then opens nothing.
    /// </summary>
    public override void Admit(int player, LoggedIn loggedIn)
    {
        if (m_Ordered is not null) return;
        var (account, today) = (services.Accounts.Get(player), services.Days.Today(player));
        // In the west, the next deals by UTC begin on the same day of the player's, on which others may have opened.
        if (m_Book.LastOpening(player) >= today) return;
        foreach (var promotion in Running(account))
            if (promotion.Trigger.Length == 0 && services.Openings.IsToday(account, OpeningOf(promotion)) && IsOfUse(account, promotion))
                m_Book.NoteOpening(player, promotion.MessageId, today);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name == "opening")
        {
            services.Openings.Choose(order.Int("userId"), Enum.Parse<Opening>(order.Text("thing")));
            return [];
        }
        if (name != "promotion") return null;
        m_Ordered = order.Has("promotions") ? HttpRecord.Read<CurrentPromotions>(order) : null;
        foreach (var promotion in m_Ordered?.Promotions ?? []) Ordered?.Invoke(promotion);
        return [];
    }

    private static Opening OpeningOf(PromotionMessageData promotion) => promotion.PanelType switch
    {
        PanelType.MESSAGE_PROMO => Opening.BankMessage,
        PanelType.ROLLING_OFFER => Opening.GiftTrain,
        _ => Opening.Deal,
    };

    /// <summary>Whether there is a regular deal now that is of use to the player and hasn't been used.</summary>
    private bool CanOpen(Account player, Func<PromotionMessageData, bool> fits) => player.Level >= FIRST_LEVEL && m_Deals.Of(0).Any(deal =>
    {
        if (deal.HasOwnTime) deal.Cooldown = m_Book.SeenAt(player.Id, deal.MessageId);
        return fits(deal) && services.Clock.HasCome(deal.StartTime) && services.Clock.Seconds < deal.End && m_Book.LeftOf(player.Id, deal.MessageId) > 0
            && IsOfUse(player, deal);
    });

    /// <summary>
    /// Lets a deal wait at the merchant's cart instead of opening by itself. Deals there have no time of their own, so a deal that the player has
    /// already seen gets the end that they have read.
    /// </summary>
    private static PromotionMessageData AtCart(PromotionMessageData deal)
    {
        (deal.EndTime, deal.Trigger) = (deal.End, PromotionTriggers.CART);
        return deal;
    }

    /// <summary>
    /// Whether the deal runs for at least another hour, and the player can pay for it. The message about the bank is of use once, while something
    /// still fits into the vault.
    /// </summary>
    private bool IsOfUse(Account player, PromotionMessageData deal) => deal.End - services.Clock.Seconds >= SecondsIn.HOUR
        && (deal.PanelType == PanelType.MESSAGE_PROMO
            ? deal.Cooldown == 0 && services.Get<VaultFeature>()?.IsFull(player.Id) != true
            : WillSuffice(player, deal));

    /// <summary>Whether the player can pay for something in a deal before it ends, with what their purse gains until then.</summary>
    private bool WillSuffice(Account player, PromotionMessageData deal)
    {
        if (deal.Packages.Count == 0 || services.Get<PurchasesFeature>()?.Book.PurseOf(player.Id) is not { } purse) return true;
        var now = services.Clock.Seconds;
        var end = deal is { HasOwnTime: true, Cooldown: 0 } ? Math.Min(deal.EndTime, Math.Max(now, deal.StartTime) + deal.Duration) : deal.End;
        var price = DealPackages.All.Where(package => deal.Packages.Contains(package.PackageId)).Min(static package => package.PriceInCents);
        return price <= purse.Cents + Math.Max(0, end - now) / SecondsIn.DAY * purse.PerDay;
    }

    /// <summary>
    /// Returns the promotions that the player can still use. Those that haven't opened by themselves at the latest log-in wait at the cart, but
    /// messages don't.
    /// </summary>
    /// <inheritdoc cref="Running"/>
    private IEnumerable<PromotionMessageData> Of(Account player, long lenience = 0, long ahead = 0)
    {
        foreach (var promotion in Running(player, lenience, ahead))
            if (m_Ordered is not null || promotion.Trigger.Length > 0 || m_Book.HasOpened(player.Id, promotion.MessageId)) yield return promotion;
            else if (promotion.PanelType != PanelType.MESSAGE_PROMO) yield return AtCart(promotion);
    }

    /// <param name="lenience">For this many seconds after its end, a promotion is still returned.</param>
    /// <param name="ahead">
    /// A promotion is returned this many seconds before its start, so that the game can show it as soon as it begins. Gift trains are
    /// returned only from their start.
    /// </param>
    private IEnumerable<PromotionMessageData> Running(Account player, long lenience = 0, long ahead = 0)
    {
        var now = services.Clock.Seconds;
        foreach (var ordered in m_Ordered?.Promotions ?? Sources.SelectMany(source => source(player)))
        {
            var promotion = Kept.TryGetValue(ordered.PanelType, out var keep) ? keep(player, ordered) : ordered;
            // Some promotions last for a certain time after the player has first seen them.
            promotion.Cooldown = promotion.HasOwnTime ? m_Book.SeenAt(player.Id, promotion.MessageId) : 0;
            promotion.AmountLeft = m_Book.LeftOf(player.Id, promotion.MessageId);
            if (services.Clock.HasCome(promotion.StartTime - (promotion.RollingOffer is null ? ahead : 0))
                && now < promotion.End + lenience && promotion.CountAt(now, Schedules) > 0) yield return promotion;
        }
    }

    private IEnumerable<PromotionMessageData> With(Account player, int package) =>
        Of(player, Ware.SECONDS_TO_PAY).Where(promotion => promotion.Packages.Contains(package));

    /// <summary>
    /// Counts a sale for the promotion that ends first. When a new week has just begun, the player may have the deals of both weeks. A bill
    /// that was still open then belongs to the older deal.
    /// </summary>
    private void NoteSale(Account player, int package)
    {
        if (With(player, package).MinBy(static promotion => promotion.End) is not { } promotion) return;
        promotion.NoteSale(services.Clock.Seconds, Schedules);
        m_Book.NoteLeft(player.Id, promotion.MessageId, promotion.AmountLeft);
    }
}
