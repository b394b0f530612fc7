using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>
/// Offers the tables where cups are played. Players whose level is too low for a table can buy access to some of these tables.
/// </summary>
public sealed class CupsFeature(Services services) : Feature
{
    public override string Name => "tournaments";

    public override IReadOnlyList<string> Storage =>
    [
        .. TournamentStore.Storage,
        "CREATE TABLE unlocked (account INTEGER NOT NULL REFERENCES account (id), location INTEGER NOT NULL, "
            + "PRIMARY KEY (account, location)) STRICT, WITHOUT ROWID",
        CupRings.STORAGE,
        TournamentStore.LATER_STORAGE,
        TournamentStore.HIGHER_STACKS,
    ];

    public CupRings Rings { get; } = new(services);

    public override void Begin() => Offer([.. SitNGoKind.All, new SpinAndPlayKind { Ticket = ItemIds.SPIN_AND_PLAY_TICKET, Ring = ItemIds.RINGS + 2 }]);

    /// <summary>Offers kinds of tables in the lobby. If a kind has a ring or ticket to win, players can earn it from now on.</summary>
    public void Offer(IReadOnlyList<TournamentKind> kinds)
    {
        services.Floor.Catalogue.Offer(kinds);
        foreach (var kind in kinds.Where(static kind => kind.Collected is not null))
        {
            Rings.Kinds.Add(kind);
            services.Get<MissionsFeature>()?.Chests[kind.Achievement] = player => Rings.Collect(player, kind);
        }
    }

    /// <summary>Lets the lobby recommend only cups that cost at most a tenth of the player's chips.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[CupSettings.SPARE_CUP_BUY_INS] = "10";
        dataPairs[CupSettings.SPARE_WHEEL_BUY_INS] = "10";
        dataPairs[CupSettings.SPARE_LEVEL_BUY_INS] = "10";
    }

    public override void AddGameData(Account player, JsonObject gameData) => RingsOf(player.Id).AddTo(gameData);

    public override void CatchUp(CommandCall call) => call.Others.Add(Result.Of(RingsOf(call.PlayerId)));

    /// <summary>Returns how many of the player's tickets are reserved for cups that are still waiting for players.</summary>
    /// <param name="except">A table that isn't counted, null for none.</param>
    public int CountPromised(int player, int ticket, Table? except) => services.Floor.Tables.OfType<TournamentTable>()
        .Count(table => table != except && !table.HasBegun && table.Kind.Ticket == ticket && table.Seats.IsPaidFor(player));

    /// <summary>Returns the locations to which the player has bought access.</summary>
    public IReadOnlyList<int> UnlockedBy(int player) =>
        services.Database.Query($"SELECT location FROM unlocked WHERE account = {player}", static row => row.GetInt32(0));

    public override void AddTo(Commands commands)
    {
        commands.On<GetRegionData, RegionData>((call, _) =>
        {
            var region = services.Floor.Catalogue.Describe();
            region.Unlocked = UnlockedBy(call.Player.Id);
            return region;
        });
        commands.On<BuyUnlock, UnlockBought>((call, request) =>
        {
            call.TellsBank = true;
            return Unlock(call.Player.Id, request) ? new() { Result = true, UnlockedLocations = [request.LocationId] } : new();
        });
    }

    public override void Audit(int player, JsonObject ledger) => ledger["rings"] = new JsonObject(RingsOf(player).Rings
        .Where(static way => way.Progress > 0).Select(static way => KeyValuePair.Create($"{way.AchievementId}", (JsonNode?)way.Progress)));

    /// <summary>Carries out the order "cups" of a test, which counts cups as won although the player hasn't played them.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "cups") return null;
        for (var i = 0; i < order.Int("won"); i++) Rings.Count(order.Int("userId"), order.Int("ring"));
        return [];
    }

    private RingProgressResult RingsOf(int player) =>
        new() { Rings = [.. Rings.Kinds.DistinctBy(static kind => kind.Collected).Select(kind => Rings.ProgressOf(player, kind))] };

    private bool Unlock(int player, BuyUnlock request)
    {
        if (services.Floor.Catalogue.Find(request.LocationId) is not TournamentKind { UnlockPrice: > 0 } kind
            || kind.UnlockPrice != request.UnlockPrice) return false;
        if (services.Accounts.Get(player).Level >= kind.Level || UnlockedBy(player).Contains(kind.SaloonId)) return false;
        if (!services.Purse.TryTake(player, Prize.BoardMoney(kind.UnlockPrice))) return false;
        services.Database.Execute($"INSERT INTO unlocked (account, location) VALUES ({player}, {kind.SaloonId})");
        return true;
    }
}
