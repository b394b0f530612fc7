using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Tournaments;
using Quillfern.Server.Http;

namespace Quillfern.Server.Tournaments;

/// <summary>Tables where a cup is played for, and the keys to those that can be bought.</summary>
public sealed class TournamentFeature(Services services) : Feature
{
    public override string Name => "tournaments";

    public override IReadOnlyList<string> Storage =>
    [
        .. TournamentStore.Storage,
        "CREATE TABLE unlocked (account INTEGER NOT NULL REFERENCES account (id), location INTEGER NOT NULL, PRIMARY KEY (account, location)) STRICT, WITHOUT ROWID",
    ];

    public override void Begin() => services.Floor.Catalogue.Offer([.. SitNGoKind.All, new SpinAndPlayKind()]);

    /// <summary>The locations that a player has bought.</summary>
    public IReadOnlyList<int> UnlockedBy(int player) => services.Database.Query($"SELECT location FROM unlocked WHERE account = {player}", static row => row.GetInt32(0));

    public override void AddTo(Commands commands)
    {
        commands.On<GetRegionData, RegionData>((call, _) =>
        {
            var region = services.Floor.Catalogue.Tell();
            region.Unlocked = UnlockedBy(call.Player.Id);
            return region;
        });
        commands.On<BuyUnlock, UnlockBought>((call, request) =>
        {
            call.TellsBank = true;
            return Unlock(call.Player.Id, request) ? new() { Result = true, UnlockedLocations = [request.LocationId] } : new();
        });
    }

    private bool Unlock(int player, BuyUnlock request)
    {
        if (services.Floor.Catalogue.Find(request.LocationId) is not TournamentKind { UnlockPrice: > 0 } kind || kind.UnlockPrice != request.UnlockPrice) return false;
        if (services.Accounts.Get(player).Level >= kind.Level || UnlockedBy(player).Contains(kind.SaloonId)) return false;
        if (!services.Purse.TryTake(player, Prize.BoardMoney(kind.UnlockPrice))) return false;
        services.Database.Execute($"INSERT INTO unlocked (account, location) VALUES ({player}, {kind.SaloonId})");
        return true;
    }
}
