using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>Manages the player's wheels. The server decides where a wheel stops, and has paid the prize before the wheel turns.</summary>
public sealed class SpinningWheelManager : PlayerManager<SpinningWheelManager>
{
    /// <summary>
    /// The storage key for the free turn after which the golden wheel was last turned, in server seconds. The player may take later free turns
    /// on another device, so it isn't enough to store that the golden wheel is used up.
    /// </summary>
    private const string CONVERSION_WHEEL_BOUGHT = "DAILY_CONVERSION_WHEEL_BOUGHT_SAVE_KEY";

    private readonly Busy m_Spinning = new();
    private SpinningWheelConfigs m_Wheels = new();
    private long m_LastSpinAt, m_NextSpinAt;

    public SpinningWheelItem? DailySpinningWheelItem { get; private set; }

    /// <summary>The golden wheel, which follows the free turn. Null if the merchant sells no turns for it.</summary>
    public SpinningWheelItem? ConversionSpinningWheelItem { get => field is { Product: not null } ? field : null; private set; }

    /// <summary>
    /// The wheel in the village: the daily one if its free turn is due, otherwise the golden one. Null if the golden wheel has been turned since
    /// the last free turn, or isn't offered.
    /// </summary>
    public SpinningWheelItem? WheelOfToday => IsDailySpinnerActive ? DailySpinningWheelItem
        : SaveAndLoadProxy.Instance.LoadLong(CONVERSION_WHEEL_BOUGHT) == m_LastSpinAt ? null : ConversionSpinningWheelItem;

    /// <summary>Whether the player has a daily wheel at all.</summary>
    public bool IsDailySpinnerAvailable =>
        DailySpinningWheelItem is not null && FeatureRollOut.IsFeatureEnabledForUser(DataPairManager.Instance.GetInt(WheelSettings.PERCENTAGE, -1));

    /// <summary>Whether the player can take their free turn now.</summary>
    public bool IsDailySpinnerActive => !HasDoneFirstSpin || GetDailySpinCooldownTimeLeft() <= 0;

    public bool HasDoneFirstSpin => m_LastSpinAt != 0;

    public long GetDailySpinCooldownTimeLeft() => TimeManager.Instance.SecondsUntil(m_NextSpinAt);

    /// <summary>Returns the wheel that a token turns; null if the wheel isn't known.</summary>
    public SpinningWheelItem? GetSpinningWheelItem(ItemData token) =>
        ConversionSpinningWheelItem is { } golden && golden.TokenId == token.ItemId ? golden
        : m_Wheels.Configurations.FirstOrDefault(wheel => wheel.Id == token.SpinningWheelConfigId && wheel.Slices.Count > 0) is { } wheel
            ? new(wheel, token.ItemId) { Theme = m_Wheels.Themes.FirstOrDefault(theme => theme.Id == wheel.ThemeId) } : null;

    /// <summary>
    /// Requests a turn. Returns null if that fails, after the player has been told why. While another request is on its way, nothing
    /// happens.
    /// </summary>
    public Task<SpinDone?> Spin(SpinningWheelItem wheel) => m_Spinning.Once(() => Turn(wheel));

    private async Task<SpinDone?> Turn(SpinningWheelItem wheel)
    {
        var (hasToldWhy, spin) = wheel.IsDaily ? await SpinDaily() : await SpinFor(wheel);
        if (IsDestroyed) return null;
        if (spin is { SpinPerformed: true } && wheel.IsConversion) SaveAndLoadProxy.Instance.SaveLong(CONVERSION_WHEEL_BOUGHT, m_LastSpinAt);
        WheelEvents.OnWheelsChanged.Raise();
        if (spin is { SpinPerformed: true, Reward: not null }) return spin;
        if (hasToldWhy) return null;
        // The token may have been spent on another device.
        _ = InventoryManager.Instance.Refresh();
        PopupManager.Instance.ShowMessage(Text.Key("WHEEL_FAILED"), Text.Key("WHEEL_FAILED_TEXT"));
        return null;
    }

    internal void Apply(BonusSpinInfo info)
    {
        (m_LastSpinAt, m_NextSpinAt) = (info.LastSpinAt, info.NextDailySpinStart);
        // The golden wheel compares its slices with those of the daily wheel, so that one comes first.
        DailySpinningWheelItem = info.SpinningWheel is { Type: SpinningWheelData.DAILY, Config: { Slices.Count: > 0 } config }
            ? new(config) { Theme = info.SpinningWheel.Theme } : null;
        ConversionSpinningWheelItem = info.ConversionWheel is { Type: SpinningWheelData.CONVERSION, PackageId: > 0, Config: { Slices.Count: > 0 } golden }
            && TokenOf(golden) is > 0 and var token
            ? new(golden, token, info.ConversionWheel.PackageId) { Theme = info.ConversionWheel.Theme }
            : null;
        WheelEvents.OnWheelsChanged.Raise();
    }

    protected override void OnCreate() => Hear(ItemEvents.OnAllItemsLoaded, Load);

    private static int TokenOf(SpinningWheelConfigData wheel) =>
        ItemManager.Instance.ItemList.FirstOrDefault(token => token.Type == ItemTypes.SPIN_TOKEN && token.SpinningWheelConfigId == wheel.Id)?.ItemId ?? 0;

    private static (bool IsExplained, SpinDone? Spin) Of<T>(Reply<T> reply) where T : SpinDone => (reply.IsExplained, reply.Value);

    private async Task<(bool IsExplained, SpinDone? Spin)> SpinDaily()
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new DoSpin());
        if (reply.IsResult(out var spin) && spin.LastSpinAt != 0) (m_LastSpinAt, m_NextSpinAt) = (spin.LastSpinAt, spin.NextDailySpinStart);
        // The wheels are fetched again, since a new day may have begun or the player may have turned the golden wheel. Some servers don't say
        // in a refusal when the next turn is due.
        if (spin is { SpinPerformed: true } or { LastSpinAt: 0 }) _ = Fetch();
        return Of(reply);
    }

    private static async Task<(bool IsExplained, SpinDone? Spin)> SpinFor(SpinningWheelItem wheel)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ConsumeSpinToken { ItemId = wheel.TokenId });
        // Without a token, nothing is left to do at the golden wheel.
        if (wheel.IsConversion && reply.Error?.MessageCode == UseItem.REFUSED) PopupManager.Instance.Hide<SpinningWheelPopup>();
        return Of(reply);
    }

    private async Task Fetch()
    {
        var info = await ExternalCommunicationManager.Instance.Ask(new GetBonusSpinInfo());
        if (!IsDestroyed && info.IsResult(out var data)) Apply(data);
    }

    /// <summary>Opens the daily wheel, unless the player has used the free turn in the meantime.</summary>
    private void OpenWhenFree()
    {
        if (IsDailySpinnerAvailable && IsDailySpinnerActive) PopupManager.Instance.Show(DailySpinningWheelItem!);
    }

    /// <summary>Fetches the wheels after the log-in. If the daily wheel is free, it opens before deals and announcements.</summary>
    private async void Load()
    {
        using var hold = PopupManager.Instance.HoldQueue(Arrival.Wheel);
        var tokens = ItemManager.Instance.ItemList.Where(static item => item.Type == ItemTypes.SPIN_TOKEN).Select(static item => item.SpinningWheelConfigId);
        var configurations = ExternalCommunicationManager.Instance.Ask(new GetSpinningWheelConfigs { Ids = [.. tokens] });
        await Fetch();
        if (IsDestroyed) return;
        PopupManager.Instance.EnqueuePopup(OpenWhenFree, Arrival.Wheel);
        if ((await configurations).IsResult(out var wheels) && !IsDestroyed) m_Wheels = wheels;
    }
}
