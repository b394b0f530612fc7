using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Accounts;

/// <summary>Chips for players who have none left.</summary>
public sealed class BailoutCommand(AccountStore accounts, TableStore tables, ServerClock clock)
{
    public const long AMOUNT = 5_000;
    private const long PAUSE_SECONDS = 10 * 60;

    public void AddTo(Dictionary<string, Command> commands) => commands["bailout/claim-bailout-chips"] = new(Claim);

    private Result Claim(CommandCall call)
    {
        call.TellsBank = true;
        var player = call.Player;
        var isPoor = player.Chips < AMOUNT && tables.ChipsOf(player.Id) < AMOUNT;
        var next = clock.Due(player.BailoutAt, PAUSE_SECONDS);
        var isPaid = isPoor && next <= clock.Seconds;
        if (isPaid)
        {
            accounts.BailOut(player.Id, AMOUNT);
            next = clock.Seconds + PAUSE_SECONDS;
        }
        return new("ClaimBailoutChips", new()
        {
            ["chipsReceived"] = isPaid ? AMOUNT : 0,
            ["nextClaimTime"] = next,
            ["nextClaimAmount"] = AMOUNT,
        });
    }
}
