using System.Text.Json.Nodes;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Accounts;
using Quillfern.Server.Http;

namespace Quillfern.Server.Bailout;

/// <summary>Chips for players who have none left.</summary>
public sealed class BailoutFeature(Services services) : Feature
{
    public const long AMOUNT = 5_000;
    private const long PAUSE_SECONDS = 10 * 60;

    public override string Name => "bailout";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE bailout (account INTEGER PRIMARY KEY REFERENCES account (id), paid_at INTEGER NOT NULL) STRICT",
        "INSERT INTO bailout SELECT id, bailout_at FROM account WHERE bailout_at > 0",
    ];

    public override void AddTo(Commands commands) => commands.On<ClaimBailoutChips, BailoutChipsClaimed>(Claim);

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => new BailoutRules { IsEnabled = true, Amount = AMOUNT }.AddTo(gameConfig);

    public override void Tell(Account player, JsonObject gameData) => gameData["user"]!["bailoutNextClaimTime"] = NextFor(player.Id);

    private BailoutChipsClaimed Claim(CommandCall call, ClaimBailoutChips request)
    {
        call.TellsBank = true;
        var player = call.Player;
        var isPoor = player.Chips < AMOUNT && services.Floor.Store.ChipsOf(player.Id) < AMOUNT;
        var next = NextFor(player.Id);
        var isPaid = isPoor && services.Clock.HasCome(next);
        if (isPaid)
        {
            var now = services.Clock.Seconds;
            services.Purse.Give(player.Id, Prize.Chips(AMOUNT));
            services.Database.Execute($"INSERT OR REPLACE INTO bailout (account, paid_at) VALUES ({player.Id}, {now})");
            next = now + PAUSE_SECONDS;
        }
        return new() { ChipsReceived = isPaid ? AMOUNT : 0, NextClaimTime = next, NextClaimAmount = AMOUNT };
    }

    private long NextFor(int player) => services.Clock.Due(services.Database.Number($"SELECT paid_at FROM bailout WHERE account = {player}"), PAUSE_SECONDS);
}
