using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Vault;

/// <summary>
/// The bank in the village, which shows how full the player's vault is. When a hand adds chips to the vault, they fly here from the
/// player's seat.
/// </summary>
public sealed class VaultHUDButton : VillageButton
{
    private const float FLIGHT_SECONDS = 0.5f, SECONDS_BETWEEN = 0.08f;
    private const float GAIN_Y = -46, RISE = 20, STAYS_SECONDS = 1.5f;

    /// <summary>Gains up to the first amount are shown as one chip, up to the second as two, and larger ones as three.</summary>
    private const long SMALL = 7_500, MIDDLE = 25_000;

    /// <summary>The player's seat, measured from the middle of the screen.</summary>
    private static readonly Vector2 m_OwnSeat = new(0, -330);

    private readonly Label m_Gain = new("", TextLook.Gold, 30) { Name = "VaultGain", Alpha = 0, MaxWidth = 150, Layer = UiLayers.Hud };
    private readonly Label m_Times = new("", TextLook.Plain, 24);
    private readonly Frame m_Badge;
    private readonly Image m_Adornment;
    private readonly bool m_IsAtTable;

    /// <param name="width">The width of the bank, which is smaller beside a table.</param>
    public VaultHUDButton(float width, bool isAtTable = false) : base(Thing("bank", width), Open)
    {
        m_IsAtTable = isAtTable;
        Name = "VaultButton";
        // In the lobby, the tent stands so close that it would be behind a badge at the corner.
        m_Badge = new Frame("ui/badge")
        { Active = false, Size = new Vector2(54, 42), Position = new Vector2(isAtTable ? width * 0.4f : 0, width * 0.78f), Content = { m_Times } };
        Face.Insert(1, m_Adornment = new Image { Pivot = new Vector2(0.5f, 18 / 240f), Size = new Vector2(width, 0) });
        Add(m_Badge);
        Add(m_Gain);
        Tip = new() { Y = 140 };
        // Subscribed while the button is still hidden, since the server may send the vault later.
        Hear(VaultEvents.OnVaultChanged, Refresh);
        Refresh();
    }

    /// <summary>Reminds the player of their key. If there are missions to claim, these are more urgent, and the reminder waits.</summary>
    protected override void OnStart()
    {
        if (MissionCollectionManager.Instance.Claimables == 0 && VaultManager.Instance.IsReminderDue)
            Tip.Remind(
                Text.Key("VAULT_KEY_REMINDER"),
                isTrue: static () => VaultManager.Instance.IsWorthOpening,
                said: static () => VaultManager.Instance.RecordReminder());
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(VaultEvents.OnVaultAmountUpdated, Receive);
        Hear(TimeEvents.OnSecondPassed, ShowTimes);
        ShowTimes();
    }

    /// <summary>
    /// Whether the badge has room for the time that is left. In tall windows, the buttons beside a table stand so close together that the next
    /// one would hide the end of a long badge.
    /// </summary>
    private bool HasRoomForTime => !m_IsAtTable || !WindowShape.IsTall;

    private static void Open() => PopupManager.Instance.Show<VaultPopup>();

    private void Refresh()
    {
        if (VaultManager.Instance.VaultData is not { MaxValue: > 0 } vault)
        {
            Hide();
            return;
        }
        Show();
        m_Adornment.Picture = VaultManager.Instance.GetVisual().Adornment is { } name ? Stage.Current.Host.Pictures[name + "_bank"] : null;
        IsFree = vault.IsVaultFull;
        Calls = vault.IsVaultFull && VaultManager.Instance.Keys > 0;
        Plate = vault.IsVaultFull ? Text.Key("VAULT_FULL") : Amounts.Percent(100 * vault.CurrentValue / vault.MaxValue);
    }

    private void ShowTimes()
    {
        m_Badge.Active = VaultManager.Instance.MultiplierValue > 1;
        if (!m_Badge.Active) return;
        var times = $"{VaultManager.Instance.MultiplierValue}×";
        m_Times.Text = HasRoomForTime ? $"{times} · {Times.FormatTimeSeconds(VaultManager.Instance.MultiplierTimeLeft)}" : times;
        m_Badge.Size = new Vector2(m_Times.PreferredSize.X + 28, 42);
    }

    private void Receive(long gain)
    {
        string[] chips = ["chips/chip_03_1k", "chips/chip_04_5k", "chips/chip_05_20k"];
        var count = gain <= SMALL ? 1 : gain <= MIDDLE ? 2 : 3;
        var from = ToLocal(Stage.Current.Root.ToWorld(m_OwnSeat));
        for (var i = 0; i < count; i++)
        {
            var chip = new Image(chips[i], 44) { Position = from, Layer = UiLayers.Hud };
            Add(chip);
            chip.TweenPosition(new Vector2(0, 60), FLIGHT_SECONDS, Ease.InOutQuad).Delay(i * SECONDS_BETWEEN).OnComplete(chip.Destroy);
        }
        m_Gain.Text = "+" + Amounts.Written(gain);
        Tween.Kill(m_Gain);
        (m_Gain.Y, m_Gain.Alpha) = (GAIN_Y - RISE, 0);
        m_Gain.TweenAlpha(1, 0.15f).Delay(FLIGHT_SECONDS);
        m_Gain.TweenY(GAIN_Y, 0.33f, Ease.OutQuad).Delay(FLIGHT_SECONDS).OnComplete(() => m_Gain.TweenAlpha(0, 0.33f).Delay(STAYS_SECONDS));
    }
}
