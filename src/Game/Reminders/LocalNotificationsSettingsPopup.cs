using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Reminders;

/// <summary>
/// Lets the player choose what Pembrik reminds them of. The large switch turns all reminders on or off. It is on if at least one of the
/// small switches is on.
/// </summary>
public sealed class LocalNotificationsSettingsPopup : BasePopup
{
    private const float SWEEP = 0.03f;

    private readonly Dictionary<LocalNotificationsSetting, Toggle> m_Switches = [];
    private Label m_Count = new("", TextLook.Light, 26);
    private Image m_Glow = new(), m_Bell = new();
    private Toggle m_AllSwitch = new();

    /// <summary>Whether the popup is moving a switch itself, because the player has pressed another one.</summary>
    private bool m_IsFollowing;

    private static IReadOnlyList<LocalNotificationsSetting> Settings => LocalNotificationsSetting.All;

    protected override Node Build()
    {
        m_Switches.Clear();
        m_Count = new Label("", TextLook.Light, 26) { Name = "Count", Pivot = Anchors.Left, Position = new Vector2(-410, -30), MaxWidth = 620 };
        m_Glow = new Image("fx/glow", 260) { X = -500, Light = true, Tint = "#FFC65A" };
        m_Bell = new Image("icons/bell", 108) { X = -500 };
        m_AllSwitch = new Toggle(Settings.Any(static setting => setting.Enabled), TurnAll, width: 164) { Name = "AllRemindersSwitch", X = 480 };
        var panel = new PopupPanel(Text.Key("REMINDERS"), Hide)
        {
            Size = new Vector2(1320, 880),
            Y = -20,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(1184, 150),
                    Y = 280,
                    Content =
                    {
                        m_Glow,
                        m_Bell,
                        new Label(Text.Key("MAY_REMIND_ME"), TextLook.Title, 38) { Pivot = Anchors.Left, Position = new Vector2(-410, 20), MaxWidth = 780 },
                        m_Count,
                        m_AllSwitch,
                    },
                },
            },
        };
        foreach (var (i, setting) in Settings.Index()) panel.Add(Row(setting, new Vector2(i % 2 == 0 ? -300 : 300, 148 - i / 2 * 93)));
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.LocalNotifications, force: true), 112)
        { Name = "HelpButton", Position = new Vector2(-638, 418) });
        ShowCount();
        return panel;
    }

    private Sheet Row(LocalNotificationsSetting setting, Vector2 place)
    {
        var toggle = m_Switches[setting] = new Toggle(setting.Enabled, on => Turn(setting, on), width: 120) { Name = setting.Key, X = 214 };
        return new Sheet(toggle)
        {
            Size = new Vector2(584, 84),
            Position = place,
            Content =
            {
                new Image(setting.Icon) { Size = new Vector2(54), X = -242 },
                new Label(setting.Name, TextLook.DarkBold, 28) { Pivot = Anchors.Left, X = -200, MaxWidth = 340 },
                toggle,
            },
        };
    }

    private void Turn(LocalNotificationsSetting setting, bool on)
    {
        setting.Enabled = on;
        if (m_IsFollowing) return;
        if (on) Ring();
        ShowCount();
        Move(m_AllSwitch, Settings.Any(static one => one.Enabled));
    }

    private void TurnAll(bool on)
    {
        if (m_IsFollowing) return;
        foreach (var setting in Settings) setting.Enabled = on;
        foreach (var (i, toggle) in m_Switches.Values.Index())
            toggle.DelayedAction(() => Move(toggle, on), i * SWEEP);
        if (on) Ring();
        ShowCount();
    }

    private void Move(Toggle toggle, bool on)
    {
        m_IsFollowing = true;
        toggle.IsOn = on;
        m_IsFollowing = false;
    }

    private void ShowCount()
    {
        var count = Settings.Count(static setting => setting.Enabled);
        m_Count.Text = count == 0 ? Text.Key("REMINDERS_ARE_OFF") : Text.Key("REMINDERS_ARE_ON", ("COUNT", $"{count}"), ("ALL", $"{Settings.Count}"));
        (m_Glow.Active, m_Bell.Grey) = (count > 0, count > 0 ? 0 : 0.8f);
    }

    private void Ring()
    {
        Tween.Kill(m_Bell);
        m_Bell.Rotation = 0;
        new Sequence().Append(m_Bell.TweenRotation(12, 0.1f, Ease.OutSine))
            .Append(m_Bell.TweenRotation(-12, 0.2f, Ease.InOutSine))
            .Append(m_Bell.TweenRotation(0, 0.2f, Ease.InOutSine)).Of(m_Bell);
    }
}
