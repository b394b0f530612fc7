using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Protocol.Shop;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Shop;

namespace Quillfern.Server.ScratchCards;

/// <summary>Scratch cards, each of which costs a coin.</summary>
public sealed class ScratchCardsFeature(Services services) : Feature
{
    private const int PACKAGES = 1301, MOST_AT_ONCE = 5;

    /// <summary>Players with fewer coins than this get one at their first log-in of the day.</summary>
    private const int ENOUGH_COINS = 3;
    private const string COIN = "scratch_coin_day";

    /// <summary>
    /// The packs of coins. On average, a pack is worth about as much as the chips that the merchant sells for the same price, at every level.
    /// </summary>
    private static readonly (int Coins, string Price)[] m_Packs = [(3, "0.25"), (3, "0.99"), (3, "4.99"), (2, "9.99"), (3, "1.99")];

    private readonly ScratchKiosk m_Kiosk = new(services.Schedule);

    /// <summary>By player, the random numbers that a test has chosen for the next cards.</summary>
    private readonly Dictionary<int, Random> m_Chosen = [];

    public override string Name => "scratchCards";

    public override IReadOnlyList<string> Storage =>
        ["CREATE TABLE scratch_coin_day (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT", .. Rations.TakeOver(COIN, "day")];

    public override void Begin()
    {
        m_Kiosk.Begin();
        foreach (var (coin, plan) in ScratchPlan.All) services.Get<ItemsFeature>()?.Catalogue.Find(coin)?.Jackpots = plan.Jackpots;
        if (services.Get<ShopFeature>() is not { } shop) return;
        foreach (var (i, coin) in ScratchPlan.All.Keys.Order().Index())
        {
            shop.Sell(new(new PackageData
            {
                PackageId = PACKAGES + i,
                Name = "SCRATCH_CARDS",
                Sku = string.Create(CultureInfo.InvariantCulture, $"com.orvanesoft.quillfern.scratchcoin{i + 1:00}"),
                DollarPrice = m_Packs[i].Price,
                Items = [new() { ItemId = coin, Amount = m_Packs[i].Coins }],
            })
            { IsFor = _ => m_Kiosk.IsSold(coin) });
        }
    }

    public override void AddTo(Commands commands) => commands.On<UseScratchCoin, ScratchCoinUsed>((call, request) => Use(call.PlayerId, request));

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[ScratchCardSettings.IS_OFFERED] = "true";

    public override void AddGameData(Account player, JsonObject gameData)
    {
        gameData[ScratchCardShopData.KEY] = new ScratchCardShopData { ShopItems = m_Kiosk.Cards, ShopBanners = m_Kiosk.Banners }.ToJson();
        services.Get<ItemsFeature>()?.BringDaily(player.Id, COIN, ItemIds.CLASSIC_SCRATCH_COIN, ENOUGH_COINS);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "scratch") return null;
        if (order.Has("moonSeconds")) m_Kiosk.Stage(order.Long("moonSeconds"));
        else m_Chosen[order.Int("userId")] = new Random(order.Int("seed"));
        return [];
    }

    private ScratchCoinUsed Use(int player, UseScratchCoin request)
    {
        if (request.AmountToOpen is < 1 or > MOST_AT_ONCE || !ScratchPlan.All.TryGetValue(request.ItemId, out var plan)
            || !services.Purse.TryTake(player, Prize.Item(request.ItemId, request.AmountToOpen))) return new();
        var times = Packs.TimesAt(services.Accounts.Get(player).Level);
        var random = m_Chosen.Remove(player, out var chosen) ? chosen : Random.Shared;
        ScratchedCard[] cards = [.. Enumerable.Range(0, request.AmountToOpen).Select(_ => plan.Draw(random, times))];
        services.Purse.Give(player, cards.SelectMany(static card => card.LuckyNumbers).Select(static lucky => lucky.Reward).OfType<Prize>());
        return new()
        {
            Success = true,
            AmountOpened = cards.Length,
            BackgroundGraphic = $"{services.Url}{PlainFiles.SCRATCH_CARD[1..]}",
            ScratchTexture = $"{services.Url}{PlainFiles.SCRATCH_COVER[1..]}",
            Jackpot = plan.Jackpot(times),
            WinThresholds = ScratchPlan.Thresholds,
            ScratchedCards = cards,
        };
    }
}
