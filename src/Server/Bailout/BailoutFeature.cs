using System.Text.Json.Nodes;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tower;

namespace Quillfern.Server.Bailout;

/// <summary>Chips for players who have hardly any left.</summary>
public sealed class BailoutFeature(Services services) : Feature
{
    public const long AMOUNT = 5_000;
    private const long PAUSE_SECONDS = 10 * 60;
    private const string RATION = "bailout";

    /// <summary>A cheap table for players who can't pay for any other cash table.</summary>
    public static readonly CashKind SmallTable = new(1000, 1, 25, 50, 1_000, 5_500, 0, AMOUNT, 6, 1) { IsForFewChips = true };

    public override string Name => "bailout";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE bailout (account INTEGER PRIMARY KEY REFERENCES account (id), paid_at INTEGER NOT NULL) STRICT",
        "INSERT INTO bailout SELECT id, bailout_at FROM account WHERE bailout_at > 0",
        .. Rations.TakeOver(RATION, "paid_at"),
    ];

    public override void Begin() => services.Floor.Catalogue.Offer([SmallTable]);

    public override void AddTo(Commands commands) => commands.On<ClaimBailoutChips, BailoutChipsClaimed>(Claim);

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        new BailoutRules { IsEnabled = true, Amount = AMOUNT }.AddTo(gameConfig);
        dataPairs[BailoutSettings.SMALL_TABLE] = $"{SmallTable.Template}";
    }

    public override void AddGameData(Account player, JsonObject gameData) => new NextBailout { ClaimTime = NextFor(player.Id) }.AddTo(gameData);

    private BailoutChipsClaimed Claim(CommandCall call, ClaimBailoutChips request)
    {
        call.TellsBank = true;
        var player = call.Player;
        var isPoor = player.Chips < AMOUNT && player.ChipsAtTables < AMOUNT
            && (services.Get<TowerFeature>()?.ChipsOf(player.Id) ?? 0) < AMOUNT;
        var isPaid = isPoor && services.Rations.TryTake(player.Id, RATION, PAUSE_SECONDS);
        if (isPaid) services.Purse.Give(player.Id, Prize.Chips(AMOUNT));
        return new() { ChipsReceived = isPaid ? AMOUNT : 0, NextClaimTime = NextFor(player.Id), NextClaimAmount = AMOUNT };
    }

    private long NextFor(int player) => services.Rations.NextOf(player, RATION, PAUSE_SECONDS);
}
