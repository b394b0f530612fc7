using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>Fetches the kinds of deluxe dice, and requests rolls. As with free rolls, the board is locked until a roll has been shown.</summary>
public sealed class BoardwalkPaidRollController : PlayerManager<BoardwalkPaidRollController>
{
    /// <summary>All kinds that the server has described. Null until it has been asked.</summary>
    private IReadOnlyList<BoardwalkPaidRollConfigData>? m_Configs;

    /// <summary>Returns the kind of these dice. Null if the server hasn't described it yet.</summary>
    public BoardwalkPaidRollConfigData? Find(int die) =>
        m_Configs?.FirstOrDefault(config => config.ConfigId == ItemManager.Instance.GetItemData(die)?.PaidRollConfigId);

    /// <summary>Whether these dice can be rolled as far as is known. Those that the server has left out can't, since each roll would fail.</summary>
    public bool MayExist(int die) => m_Configs is null || Find(die) is not null;

    /// <summary>
    /// Returns what a kind of deluxe dice can win. If the server hasn't said so since the player logged in, it is asked again. Returns null
    /// if that fails, too.
    /// </summary>
    public async Task<BoardwalkPaidRollConfigData?> GetPaidRollConfig(int die)
    {
        if (Find(die) is { } known) return known;
        var isExplained = await Fetch(Delivery.Awaited);
        if (IsDestroyed) return null;
        var config = Find(die);
        if (config is null && !isExplained) Regret("PAID_DICE_ROLL_FAILED_TEXT");
        return config;
    }

    /// <summary>
    /// Locks the board and rolls, which uses up one of the deluxe dice. If that fails, unlocks the board and returns null.
    /// </summary>
    /// <param name="isAuto">Whether the dice roll again and again until the player stops them.</param>
    public async Task<BoardwalkPaidRollResponseData?> Throw(int die, bool isAuto)
    {
        BoardwalkManager.Instance.Lock(true);
        var reply = await ExternalCommunicationManager.Instance.Ask(new ThrowPaidDice { ItemId = die, AutoRoll = isAuto });
        if (IsDestroyed) return null;
        if (reply.IsResult(out var thrown) && thrown is { Success: true, Rolls.Count: > 0 }) return thrown;
        BoardwalkManager.Instance.EndRoll();
        if (reply.IsExplained) return null;
        // The die may have been used up on another device.
        await InventoryManager.Instance.Refresh();
        if (!IsDestroyed)
            Regret(InventoryManager.Instance.GetInventoryAmount(die) > 0 ? "PAID_DICE_ROLL_FAILED_TEXT" : "PAID_DICE_ROLL_FAILED_NOT_ENOUGH_TEXT");
        return null;
    }

    protected override void OnCreate() => Hear(ItemEvents.OnAllItemsLoaded, Load);

    private async void Load()
    {
        if (PaidRollIntroduction.IsOffered) await Fetch(Delivery.Kept);
    }

    /// <returns>Whether the player already knows why this has failed.</returns>
    private async Task<bool> Fetch(Delivery delivery)
    {
        var pieces = BoardwalkManager.Instance.BoardwalkData?.PaidRollPlaces.Keys.ToArray() ?? [];
        var dice = ItemManager.Instance.GetAllItemsByType(ItemTypes.PAID_ROLL).Select(static die => die.PaidRollConfigId);
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetPaidRollConfigs { Configs = [.. pieces.Union(dice)] }, delivery: delivery);
        if (!IsDestroyed && reply.IsResult(out var data)) m_Configs = data.ConfigList;
        return reply.IsExplained;
    }

    private static void Regret(string message) =>
        PopupManager.Instance.ShowMessage(Text.Key("DICE_ROLL_FAILED"), Text.Key(message));
}
