using System.Text.Json.Nodes;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.VillagePages;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.VillagePages;

/// <summary>Pages about the village for the player's browser, and a gift for the first look at one of them.</summary>
public sealed class VillagePagesFeature(Services services) : Feature
{
    private const long GIFT = 10_000;

    public override string Name => "village pages";

    public override IEnumerable<IPage> Pages => [new WeekPage(services), new PaperPage(services), new BestPage(services)];

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        // Some clients only have buttons for pages in social networks. There, these pages take their place.
        ReadOnlySpan<(string Key, string Path)> pages =
        [
            (VillagePageSettings.WEEK, WeekPage.PATH), (VillagePageSettings.PAPER, PaperPage.PATH), (VillagePageSettings.BEST, BestPage.PATH),
            (VillagePageSettings.FACEBOOK, WeekPage.PATH), (VillagePageSettings.INSTAGRAM, PaperPage.PATH), (VillagePageSettings.TWITTER, BestPage.PATH),
        ];
        foreach (var (key, path) in pages)
            dataPairs[key] = $"{services.Pages()}{path[1..]}?{PageWords.FOR_GAMES}";
    }

    public override void AddTo(Commands commands) => commands.On<ClaimFreeCurrency, FreeCurrencyClaimed>(Claim);

    public override void AddGameData(Account player, JsonObject gameData) =>
        new FirstLookGift { Amount = GIFT, IsClaimed = HasHad(player.Id) }.AddTo(gameData);

    private FreeCurrencyClaimed Claim(CommandCall call, ClaimFreeCurrency request)
    {
        var player = call.Player.Id;
        if (request.RewardKey != ClaimFreeCurrency.FIRST_LOOK || HasHad(player)) return new();
        services.Rations.Record(player, ClaimFreeCurrency.FIRST_LOOK, services.Clock.Seconds);
        services.Purse.Give(player, Prize.Chips(GIFT));
        return new() { Claimed = true, Amount = GIFT };
    }

    private bool HasHad(int player) => services.Rations.LastOf(player, ClaimFreeCurrency.FIRST_LOOK) > 0;
}
