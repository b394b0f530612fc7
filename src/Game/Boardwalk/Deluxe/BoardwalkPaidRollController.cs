using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Requests rolls with deluxe dice. As with free rolls, the board is locked until a roll has been shown.</summary>
public sealed class BoardwalkPaidRollController : PlayerManager<BoardwalkPaidRollController>
{
    /// <summary>Asks the server what a kind of deluxe dice can win now, and where its piece stands. Returns null if that fails.</summary>
    public async Task<BoardwalkPaidRollConfigData?> GetPaidRollConfig(int die)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetPaidRollConfigs());
        if (IsDestroyed) return null;
        var config = reply.IsResult(out var data) ? data.ConfigList.FirstOrDefault(config => config.ItemId == die) : null;
        if (config is null && !reply.IsExplained) Regret("PAID_DICE_ROLL_FAILED_TEXT");
        return config;
    }

    /// <summary>
    /// Locks the board and rolls, which uses up one of the deluxe dice. If that fails, unlocks the board and returns null.
    /// </summary>
    /// <param name="isAuto">Whether the dice roll again and again until the player stops them.</param>
    public async Task<BoardwalkPaidRollResponseData?> Throw(BoardwalkPaidRollConfigData config, bool isAuto)
    {
        BoardwalkManager.Instance.Lock(true);
        var reply = await ExternalCommunicationManager.Instance.Ask(new ThrowPaidDice { ItemId = config.ItemId, AutoRoll = isAuto });
        if (IsDestroyed) return null;
        if (reply.IsResult(out var thrown) && thrown is { Success: true, Rolls.Count: > 0 }) return thrown;
        BoardwalkManager.Instance.EndRoll();
        if (reply.IsExplained) return null;
        // The die may have been used up on another device.
        await InventoryManager.Instance.Refresh();
        if (!IsDestroyed)
            Regret(InventoryManager.Instance.GetInventoryAmount(config.ItemId) > 0 ? "PAID_DICE_ROLL_FAILED_TEXT" : "PAID_DICE_ROLL_FAILED_NOT_ENOUGH_TEXT");
        return null;
    }

    private static void Regret(string message) =>
        PopupManager.Instance.ShowMessage(Text.Key("DICE_ROLL_FAILED"), Text.Key(message));
}
