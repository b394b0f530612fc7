using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Accounts;
using Quillfern.Server.Boosters;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Missions;
using Quillfern.Server.Promotions;
using Quillfern.Server.Shop;

namespace Quillfern.Server.Wheels;

/// <summary>Wheels with prizes. One turn is free every 20 hours, and each further turn costs a token.</summary>
public sealed class WheelsFeature(Services services) : Feature
{
    private const long PAUSE_SECONDS = 20 * 60 * 60;
    private const int GIFT = 9002;
    private const int DAYS_BETWEEN_GOLDEN_WHEELS = 3;
    private const string FREE_TURN = "daily_spin", GOLDEN_TURN = "golden_turn";

    /// <summary>The boosters that come with spins of the golden wheel, a different one each day.</summary>
    private static readonly (string Kind, Action<SpinningWheelConfigData> AddTo)[] m_Boosters =
    [
        (ItemTags.XP_BOOSTER, static wheel => wheel.XpDoublerItemId = ItemIds.XP_BOOSTER),
        (ItemTags.COMMUNITY_BOOSTER, static wheel => wheel.CommunityDoublerItemId = ItemIds.COMMUNITY_BOOSTER),
        (ItemTags.LEAGUE_BOOSTER, static wheel => wheel.LeagueDoublerItemId = ItemIds.LEAGUE_BOOSTER),
    ];

    private readonly WheelStore m_Store = new(services.Database);
    private readonly SpinPacks m_Packs = new(services);

    /// <summary>A gift for new players who find the wheel: a token for one turn.</summary>
    private readonly GiftMission m_Gift = new(services, GIFT, "wheel", [Prize.Item(ItemIds.SPIN_TOKEN)]) { SecondsToClaim = 30 * SecondsIn.DAY };

    /// <summary>By player, what tests have chosen: the slice at which the next turn ends, and the number of slices.</summary>
    private readonly Dictionary<int, int> m_Chosen = [], m_Sizes = [];

    /// <summary>Players who have the golden wheel every day, because a test wants it.</summary>
    private readonly HashSet<int> m_Golden = [];

    public override string Name => "wheels";

    public override IReadOnlyList<string> Storage =>
    [
        .. WheelStore.Storage,
        .. GiftMission.StorageFor(GIFT, "wheel_gift"),
        "CREATE TABLE golden_turn (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT",
        .. Rations.TakeOver(FREE_TURN, "spun_at"),
        .. Rations.TakeOver(GOLDEN_TURN, "day"),
        SpinPacks.STORAGE,
    ];

    public override void Begin()
    {
        m_Gift.Begin();
        m_Packs.Begin();
        foreach (var token in (int[])[ItemIds.SPIN_TOKEN, ItemIds.GOLDEN_SPIN_TOKEN])
            services.Get<ItemsFeature>()?.Catalogue.Find(token)?.SpinningWheelConfigId = WheelPlan.Of(token)!.Id;
        if (services.Get<ShopFeature>() is not { } shop) return;
        foreach (var package in SpinPacks.Tokens) shop.Sell(new(package) { IsFor = player => m_Packs.IsFor(player, package.PackageId) });
        foreach (var package in SpinPacks.CheaperTokens)
            shop.Sell(new(package) { IsFor = player => m_Packs.IsCheaperFor(player, package.PackageId), Sold = m_Packs.RecordCheaperSale });
        foreach (var package in SpinPacks.GoldenTokens)
        {
            shop.Sell(new(package)
            {
                IsFor = player => CanBuyGoldenTurn(player.Id) && m_Packs.IsFor(player, package.PackageId),
                Sold = player => services.Rations.TryTake(player, GOLDEN_TURN),
            });
        }
        services.Get<PromotionsFeature>()?.Sources.Add(m_Packs.PromotionsFor);
        services.Openings.Add(Opening.GoldenWheel, player =>
            services.Days.Since(player.Id, player.CreatedAt) % DAYS_BETWEEN_GOLDEN_WHEELS == 0 && CanBuyGoldenTurn(player.Id));
    }

    public override void AddTo(Commands commands)
    {
        commands.On<GetBonusSpinInfo, BonusSpinInfo>((call, _) => Describe(call.Player));
        commands.On<GetSpinningWheelConfigs, SpinningWheelConfigs>((call, request) =>
        {
            var asked = ((WheelPlan[])[WheelPlan.Token, WheelPlan.Conversion]).Where(plan => request.Ids.Contains(plan.Id));
            return new()
            {
                Configurations = [.. asked.Select(plan => Lay(call.Player, plan))],
                Themes = [WheelThemes.Now(services)],
            };
        });
        commands.On<DoSpin, DailySpinDone>((call, _) => SpinDaily(call.Player));
        commands.On<ConsumeSpinToken, TokenSpinDone>((call, request) => SpinFor(call.Player, request.ItemId));
    }

    public override void AddGameData(Account player, JsonObject gameData)
    {
        if (services.Get<MissionsFeature>() is not null) gameData[BonusSpinInfo.INTRODUCTION] = m_Gift.Of(player).ToJson();
    }

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[WheelSettings.PERCENTAGE] = "100";

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "wheel") return null;
        var player = order.Int("userId");
        if (order.Has("slice")) m_Chosen[player] = Within(order.Int("slice"), 0, WheelPlan.Size - 1);
        if (order.Has("slices")) m_Sizes[player] = Within(order.Int("slices"), 1, WheelPlan.Size);
        if (order.Bool("golden")) m_Golden.Add(player);
        return [];
    }

    private static int Within(int value, int least, int most) =>
        value >= least && value <= most ? value : throw new FormatException($"From {least} to {most}.");

    private BonusSpinInfo Describe(Account player)
    {
        var (last, theme) = (services.Rations.LastOf(player.Id, FREE_TURN), WheelThemes.Now(services));
        return new()
        {
            LastSpinAt = last,
            NextDailySpinStart = NextFor(player.Id),
            HasDoneFirstSpin = last > 0,
            SpinningWheel = new() { Type = SpinningWheelData.DAILY, Config = Lay(player, WheelPlan.Daily), Theme = theme },
            ConversionWheel = !HasGoldenWheel(player) ? null
                : new()
                {
                    Type = SpinningWheelData.CONVERSION,
                    PackageId = m_Packs.GoldenFor(player),
                    Config = Lay(player, WheelPlan.Conversion),
                    Theme = theme,
                },
        };
    }

    /// <summary>
    /// Whether the golden wheel follows the player's free turn. Turns are offered only on some days, since every day would otherwise begin with
    /// an offer. A player who still has a golden token finds the wheel on any day.
    /// </summary>
    private bool HasGoldenWheel(Account player) =>
        services.Get<ShopFeature>() is not null
        && (CanBuyGoldenTurn(player.Id) && (m_Golden.Contains(player.Id) || services.Openings.IsToday(player, Opening.GoldenWheel))
            || services.Get<ItemsFeature>()?.AmountOf(player.Id, ItemIds.GOLDEN_SPIN_TOKEN) > 0);

    private bool CanBuyGoldenTurn(int player) => !services.Rations.IsTaken(player, GOLDEN_TURN);

    private SpinningWheelConfigData Lay(Account player, WheelPlan plan)
    {
        var wheel = plan.Lay(PrizeUnit.For(player), m_Sizes.GetValueOrDefault(player.Id, WheelPlan.Size));
        wheel.ThemeId = WheelThemes.Now(services).Id;
        if (plan == WheelPlan.Conversion) AddBooster(player.Id, wheel);
        m_Store.Save(player.Id, wheel);
        return wheel;
    }

    /// <summary>Adds today's booster to the golden wheel. Boosters that the player can't use are left out.</summary>
    private void AddBooster(int player, SpinningWheelConfigData wheel)
    {
        var usable = m_Boosters.Where(booster => services.Get<BoostersFeature>()?.CanUse(player, booster.Kind) == true).ToArray();
        if (usable.Length > 0) usable[services.Days.Today(player) % usable.Length].AddTo(wheel);
    }

    /// <summary>Returns when the next free turn is possible, in server seconds; 0 before the first turn.</summary>
    private long NextFor(int player) => services.Rations.LastOf(player, FREE_TURN) == 0 ? 0 : services.Rations.NextOf(player, FREE_TURN, PAUSE_SECONDS);

    private DailySpinDone SpinDaily(Account player)
    {
        var slice = m_Store.Find(player.Id, WheelPlan.Daily.Id) is { } wheel && services.Rations.TryTake(player.Id, FREE_TURN, PAUSE_SECONDS)
            ? Spin(player.Id, wheel)
            : null;
        return new()
        {
            SpinPerformed = slice is not null,
            SliceIndex = slice?.Index ?? 0,
            Reward = slice?.Reward,
            LastSpinAt = services.Rations.LastOf(player.Id, FREE_TURN),
            NextDailySpinStart = NextFor(player.Id),
        };
    }

    private TokenSpinDone SpinFor(Account player, int token)
    {
        if (WheelPlan.Of(token) is not { } plan || m_Store.Find(player.Id, plan.Id) is not { } wheel || !services.Purse.TryTake(player.Id, Prize.Item(token)))
            return new() { ItemId = token };
        var slice = Spin(player.Id, wheel);
        return new() { SpinPerformed = true, SliceIndex = slice.Index, Reward = slice.Reward, ItemId = token };
    }

    private SpinningWheelSliceData Spin(int player, SpinningWheelConfigData wheel)
    {
        var slice = wheel.Slices[m_Chosen.Remove(player, out var chosen) && chosen < wheel.Slices.Count
            ? chosen : WheelPlan.Draw(Random.Shared, wheel.Slices.Count)];
        services.Purse.Give(player, [slice.Reward, .. wheel.Boosters.Select(static booster => Prize.Item(booster))]);
        return slice;
    }
}
