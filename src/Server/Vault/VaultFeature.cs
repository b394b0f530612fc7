using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Vault;
using Quillfern.Server.Calendar;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Leagues;
using Quillfern.Server.Shop;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Vault;

/// <summary>The vault, into which hands at cash and blackjack tables put some chips for the player. A key opens it.</summary>
public sealed class VaultFeature(Services services) : Feature
{
    private const long FIRST_CEILING = 10_000;
    private const int LAST_LEVEL = 8;

    /// <summary>
    /// The chips that a hand adds to a player's vault if they have put in chips: a big blind divided by the first number, or a blackjack bet
    /// divided by the second number. The amount is at least one chip, and at most the vault's ceiling divided by the third number.
    /// </summary>
    private const int BLIND_PART = 2, PART_OF_BET = 400, MOST_PART = 100;

    /// <summary>Players with fewer keys than this get one at their first log-in of the day.</summary>
    private const int ENOUGH_KEYS = 3;
    private const string KEY = "vault_key";

    /// <summary>From this hour on Friday until the end of Sunday, by UTC, everything that goes into a vault is multiplied.</summary>
    private const int FRIDAY_HOUR = 18, FACTOR = 2;

    /// <summary>A key for sale, for players who don't want to wait for the daily key.</summary>
    private static readonly PackageData m_KeyForSale = new()
    {
        PackageId = 901,
        Sku = "com.orvanesoft.quillfern.vaultkey",
        DollarPrice = "2.99",
        Items = [new() { ItemId = ItemIds.VAULT_KEY, Amount = 1 }],
    };

    private sealed record Content(long Value, int Level)
    {
        /// <summary>
        /// The most chips that fit into the vault. Vaults used to be larger. If a vault still holds more than fits into it today, it counts
        /// as full.
        /// </summary>
        public long Ceiling => Math.Max(FIRST_CEILING << (Level - 1), Value);
        public bool IsFull => Value >= Ceiling;
    }

    public override string Name => "vault";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE vault (account INTEGER PRIMARY KEY REFERENCES account (id), value INTEGER NOT NULL, level INTEGER NOT NULL) STRICT",
        "CREATE TABLE vault_key (account INTEGER PRIMARY KEY REFERENCES account (id), day INTEGER NOT NULL) STRICT",
        .. Rations.TakeOver(KEY, "day"),
    ];

    public override void Begin()
    {
        services.Get<ShopFeature>()?.Sell(new(m_KeyForSale));
        services.Schedule.Plan(GameEventKinds.VAULT_MULTIPLIER, Rhythms.Weekly(DayOfWeek.Friday, DayOfWeek.Sunday, FRIDAY_HOUR));
        services.Get<CalendarFeature>()?.Add(GameEventKinds.VAULT_MULTIPLIER, static _ => new() { Multiplier = FACTOR });
    }

    public override void AddTo(Commands commands) => commands.On<BreakPiggyBank, VaultOpenedData>((call, request) => Open(call.PlayerId, request.ItemId));

    public override void AddGameData(Account player, JsonObject gameData)
    {
        services.Get<Items.ItemsFeature>()?.BringDaily(player.Id, KEY, ItemIds.VAULT_KEY, ENOUGH_KEYS);
        gameData[VaultData.KEY] = ToData(Of(player.Id)).ToJson();
    }

    public override void CatchUp(CommandCall call) => call.Others.Add(Result.Of(new VaultResult { Vault = ToData(Of(call.PlayerId)) }));

    public override void Count(PlayedHand hand)
    {
        var times = services.Schedule.Now(GameEventKinds.VAULT_MULTIPLIER) is null ? 1 : FACTOR;
        foreach (var player in hand.Players)
        {
            long? part = hand.Saloon switch
            {
                SaloonTypes.CASH_GAME => hand.BigBlind / BLIND_PART,
                SaloonTypes.BLACKJACK => player.PutIn / PART_OF_BET,
                _ => null,
            };
            var vault = Of(player.Player);
            if (part is not { } gain || player.PutIn == 0 || vault.IsFull) continue;
            var filled = vault with { Value = Math.Min(vault.Ceiling, vault.Value + Math.Clamp(gain, 1, vault.Ceiling / MOST_PART) * times) };
            Save(player.Player, filled);
            hand.Add(player.Player, VaultUpdatedData.COMMAND, new VaultUpdatedData { value = filled.Value, number = services.Purse.Of(player.Player).Number });
        }
    }

    public override void Audit(int player, JsonObject ledger) => ledger["vault"] = Of(player).Value;

    /// <summary>Whether nothing more fits into the player's vault until they open it.</summary>
    public bool IsFull(int player) => Of(player).IsFull;

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "vault") return null;
        var level = Math.Clamp(order.Int("level", 1), 1, LAST_LEVEL);
        Save(order.Int("userId"), new(Math.Max(0, order.Long("value")), level));
        return [];
    }

    private VaultData ToData(Content vault) => new()
    {
        CurrentValue = vault.Value,
        MaxValue = vault.Ceiling,
        Level = vault.Level,
        IsLargest = vault.Level == LAST_LEVEL,
        ItemID = ItemIds.VAULT_KEY,
        ItemTag = ItemTags.VAULT_KEY,
        PackageID = services.Get<ShopFeature>() is null ? -1 : m_KeyForSale.PackageId,
    };

    private VaultOpenedData Open(int player, int key)
    {
        var vault = Of(player);
        if (vault.Value == 0 || key != ItemIds.VAULT_KEY || !services.Purse.TryTake(player, Prize.Item(key)))
            throw new Refusal(BreakPiggyBank.REFUSED, "The vault can't be opened right now. You still have your keys.", "REFUSED_VAULT");
        var chips = GeneralLeagueOverrideData.Raise(vault.Value, services.Get<LeaguesFeature>()?.PerksOf(player).vaultMultiplier ?? 1);
        services.Purse.Give(player, Prize.Chips(chips));
        var next = new Content(0, vault.IsFull ? Math.Min(LAST_LEVEL, vault.Level + 1) : vault.Level);
        Save(player, next);
        return new() { ReceivedChips = chips, Vault = ToData(next) };
    }

    private Content Of(int player) =>
        services.Database.Query($"SELECT value, level FROM vault WHERE account = {player}", static row =>
            new Content(row.GetInt64(0), row.GetInt32(1))).SingleOrDefault()
        ?? new(0, 1);

    private void Save(int player, Content vault) =>
        services.Database.Execute($"INSERT OR REPLACE INTO vault (account, value, level) VALUES ({player}, {vault.Value}, {vault.Level})");
}
