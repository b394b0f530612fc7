using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Shop;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

public static class VaultEvents
{
    /// <summary>The vault holds another amount or looks different, or its keys have changed.</summary>
    public static readonly Event OnVaultChanged = new();

    /// <summary>A hand at the table on the screen has put so much into it.</summary>
    public static readonly Event<long> OnVaultAmountUpdated = new();
}

/// <summary>Knows what is in the player's vault. The tables tell how it fills; the server decides what comes out.</summary>
public sealed class VaultManager : PlayerManager<VaultManager>
{
    private const double SECONDS_OF_REMINDER = 5;

    private readonly Busy m_Opening = new();
    private double? m_RemindedAt;

    /// <summary>The number of the balance that the last opening has brought.</summary>
    private long m_OpenedAt;

    /// <summary>Null until the server has told of it, and where it has none.</summary>
    public VaultData? VaultData { get; private set; }

    public long Keys => VaultData is { } vault ? InventoryManager.Instance.GetInventoryAmount(vault.ItemID) : 0;

    public int MultiplierValue => MultiplierEvent?.Data.Multiplier ?? 1;

    /// <summary>In seconds; 0 when everything counts once.</summary>
    public long MultiplierTimeLeft => MultiplierEvent?.SecondsLeft ?? 0;

    /// <summary>What the merchant wants for a key; null when he has none.</summary>
    public ShopProduct? VaultProduct => ShopManager.Instance.GetProductByPackageId(VaultData?.PackageID ?? -1);

    /// <summary>Developers see in the bank what the game knows of the vault.</summary>
    public bool ShowDebugWindow { get; set; }

    /// <summary>How much was in the vault when the player last looked. Then he sees what has come since.</summary>
    public long SeenValue { get; set; }

    private static GameEvent? MultiplierEvent => Running(GameEventKinds.VAULT_MULTIPLIER) is { Data.Multiplier: > 1 } one ? one : null;

    public VaultVisuals GetVisual() => VaultVisuals.Of(MultiplierValue, Running(GameEventKinds.VAULT_THEME)?.Data.Theme ?? "");

    /// <summary>What the player would get now, with what his league adds.</summary>
    public long GetLeaguePerkAmount(long value)
    {
        var percent = LeaguePerks.Instance.OwnValue(LeagueOverrideType.VaultBonus);
        return GeneralLeagueOverrideData.Raise(value, 1 + percent / 100f);
    }

    /// <summary>Whoever has a key and something to open with it is told of that once after each start.</summary>
    public bool TryRemind()
    {
        if (m_RemindedAt is not null || Keys == 0 || VaultData is not { IsWorthKey: true }) return false;
        m_RemindedAt = Stage.Current.Time.Real;
        return true;
    }

    /// <summary>The vault's reminder is being told: others wait with what they have to say.</summary>
    public bool IsReminding => Stage.Current.Time.Real - m_RemindedAt < SECONDS_OF_REMINDER;

    /// <summary>
    /// Spends a key. Null when it stayed shut: then the key is still there, and the player has been told why, or the vault is being opened already.
    /// </summary>
    public Task<Reward?> OpenVault() => m_Opening.Once(Open);

    private async Task<Reward?> Open()
    {
        if (VaultData is not { } vault) return null;
        var reply = await ExternalCommunicationManager.Instance.Ask(new BreakPiggyBank { ItemId = vault.ItemID });
        if (IsDestroyed || !reply.IsResult(out var opened)) return null;
        (SeenValue, m_OpenedAt) = (0, Wallet.Instance.Number);
        Apply(opened.Vault);
        return Reward.Of(Prize.Chips(opened.ReceivedChips), Text.Key("VAULT_REWARD"));
    }

    internal void Apply(VaultData? vault)
    {
        VaultData = vault;
        VaultEvents.OnVaultChanged.Raise();
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<VaultTold>(told => Apply(told.Vault));
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(InventoryEvents.OnInventoryUpdated, Report);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Report);
        Hear(GameEventsEvents.OnGameEventUpdated, Handle);
        GamesController.Instance.Listen<VaultUpdatedData>(VaultUpdatedData.COMMAND, Fill);
    }

    private static GameEvent? Running(string kind) =>
        GameEventsManager.Instance.GetEvents(kind).FirstOrDefault(static one => one.State == GameEventState.Active);

    private static void Report() => VaultEvents.OnVaultChanged.Raise();

    private static void Handle(GameEvent one)
    {
        if (one.Kind is GameEventKinds.VAULT_MULTIPLIER or GameEventKinds.VAULT_THEME) Report();
    }

    private void Apply(GameData data) => Apply(data.All.Has(VaultData.KEY) ? HttpRecord.Read<VaultData>(data.All.Member(VaultData.KEY)) : null);

    private void Fill(BaseGame game, VaultUpdatedData told)
    {
        // The last vault, which has been opened since that hand.
        if (told.number < m_OpenedAt) return;
        if (VaultData is not { } vault || !new Headway(told.value).IsAheadOf(new(vault.CurrentValue))) return;
        var gain = told.value - vault.CurrentValue;
        vault.CurrentValue = told.value;
        VaultEvents.OnVaultChanged.Raise();
        if (game == GamesController.Instance.Active) VaultEvents.OnVaultAmountUpdated.Raise(gain);
    }
}
