using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

public static class VaultEvents
{
    /// <summary>Raised when the contents or the look of the vault may have changed, or the number of the player's keys.</summary>
    public static readonly Event OnVaultChanged = new();

    /// <summary>
    /// Raised with the chips that a hand has added to the vault, if the table of that hand is on the screen and the vault isn't full now.
    /// </summary>
    public static readonly Event<long> OnVaultAmountUpdated = new();
}

/// <summary>Manages the player's vault. The tables report how many chips are in it; the server decides what the player gets.</summary>
public sealed class VaultManager : PlayerManager<VaultManager>
{
    private readonly Busy m_Opening = new();
    private bool m_HasReminded;

    /// <summary>
    /// The server numbers the player's chip balances, and raises the number when the vault is opened. This is the number of the balance that
    /// belongs to <see cref="VaultData"/>. Reports with a lower number are older.
    /// </summary>
    private long m_Number;

    /// <summary>The player's vault. Null until the server has sent it, and for players without a vault.</summary>
    public VaultData? VaultData { get; private set; }

    public long Keys => VaultData is { } vault ? InventoryManager.Instance.GetInventoryAmount(KeyOf(vault)) : 0;

    public bool IsKey(ItemData item) => VaultData is { } vault && KeyOf(vault) == item.ItemId;

    /// <summary>Whether the player has a key, and the vault contains enough to be worth one.</summary>
    public bool IsWorthOpening => Keys > 0 && VaultData is { IsWorthKey: true };

    public int MultiplierValue => MultiplierEvent?.Data.Multiplier ?? 1;

    /// <summary>Seconds for which everything added to the vault is still multiplied; 0 if nothing is.</summary>
    public long MultiplierTimeLeft => MultiplierEvent?.SecondsLeft ?? 0;

    /// <summary>The key that the merchant sells; null if he has none.</summary>
    public ShopProduct? VaultProduct => ShopManager.Instance.GetProductByPackageId(VaultData?.PackageID ?? -1);

    /// <summary>Whether developers see the vault's data in the bank.</summary>
    public bool ShowDebugWindow { get; set; }

    /// <summary>The amount in the vault when the player last looked. The next visit counts up from there.</summary>
    public long SeenValue { get; set; }

    private static GameEvent? MultiplierEvent => Running(GameEventKinds.VAULT_MULTIPLIER) is { Data.Multiplier: > 1 } one ? one : null;

    public VaultVisuals GetVisual() => VaultVisuals.Of(MultiplierValue, Running(GameEventKinds.VAULT_THEME)?.Data.Theme ?? "");

    /// <summary>Returns what the player would get for an amount, with the bonus of their league rank.</summary>
    public long GetLeaguePerkAmount(long value) =>
        GeneralLeagueOverrideData.Raise(value, LeaguePerks.Instance.OwnFactor(LeagueOverrideType.VaultBonus));

    /// <summary>
    /// Whether to remind the player of the vault now. They are reminded once after each start, if the vault is worth opening.
    /// </summary>
    public bool IsReminderDue => !m_HasReminded && IsWorthOpening;

    /// <summary>Called when the player can read the reminder.</summary>
    public void RecordReminder() => m_HasReminded = true;

    /// <summary>
    /// Spends a key and opens the vault. Returns null if that fails. In that case the player has been told why, or the vault is already
    /// being opened.
    /// </summary>
    public Task<Reward?> OpenVault() => m_Opening.Once(Open);

    private async Task<Reward?> Open()
    {
        if (VaultData is not { } vault) return null;
        var reply = await ExternalCommunicationManager.Instance.Ask(new BreakPiggyBank { ItemId = KeyOf(vault) });
        if (IsDestroyed || !reply.IsResult(out var opened)) return null;
        SeenValue = 0;
        // Some servers name the key and its package only at the log-in.
        if (KeyOf(opened.Vault) == -1) opened.Vault.ItemID = KeyOf(vault);
        if (opened.Vault.PackageID == -1) opened.Vault.PackageID = vault.PackageID;
        Apply(opened.Vault);
        return Reward.Of(Prize.Chips(opened.ReceivedChips), Text.Key("VAULT_REWARD"));
    }

    internal void Apply(VaultData? vault)
    {
        (VaultData, m_Number) = (vault, Wallet.Instance.Number);
        VaultEvents.OnVaultChanged.Raise();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<VaultResult>(CatchUp);
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(InventoryEvents.OnInventoryUpdated, Report);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Report);
        Hear(GameEventsEvents.OnGameEventUpdated, Handle);
        GamesController.Instance.Listen<VaultUpdatedData>(VaultUpdatedData.COMMAND, Fill);
    }

    private static int KeyOf(VaultData vault) => vault.ItemID != -1 ? vault.ItemID : ItemManager.Instance.GetItemData(vault.ItemTag)?.ItemId ?? -1;

    private static GameEvent? Running(string kind) =>
        GameEventsManager.Instance.GetEvents(kind).FirstOrDefault(static one => one.State == GameEventState.Active);

    private static void Report() => VaultEvents.OnVaultChanged.Raise();

    private static void Handle(GameEvent one)
    {
        if (one.Kind is GameEventKinds.VAULT_MULTIPLIER or GameEventKinds.VAULT_THEME) Report();
    }

    private void Apply(GameData data)
    {
        Apply(data.All.Has(VaultData.KEY) ? HttpRecord.Read<VaultData>(data.All.Member(VaultData.KEY)) : null);
        if (VaultData is { } vault) ShopManager.Instance.SetKeyIn(vault.PackageID, () => KeyOf(vault));
    }

    private void CatchUp(VaultResult result)
    {
        // A table may have reported a later hand before this answer arrived. The answer's balance has just been applied.
        var known = (m_Number, VaultData?.CurrentValue ?? 0);
        if (known.CompareTo((Wallet.Instance.Number, result.Vault?.CurrentValue ?? 0)) <= 0) Apply(result.Vault);
    }

    private void Fill(BaseGame game, VaultUpdatedData result)
    {
        // The player may have opened the vault since that hand. Servers without these numbers send 0.
        if (result.number != 0 && result.number < m_Number) return;
        if (VaultData is not { } vault || !new Headway(result.value).IsAheadOf(new(vault.CurrentValue))) return;
        var gain = result.value - vault.CurrentValue;
        (vault.CurrentValue, m_Number) = (result.value, Math.Max(m_Number, result.number));
        VaultEvents.OnVaultChanged.Raise();
        if (!vault.IsVaultFull && game == GamesController.Instance.Active) VaultEvents.OnVaultAmountUpdated.Raise(gain);
    }
}
