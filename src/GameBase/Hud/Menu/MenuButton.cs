using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>The button that opens the menu. Its badge shows whether an entry of the menu asks for attention.</summary>
public sealed class MenuButton : Node
{
    private readonly HudBadge m_Alert = HudBadge.Waiting(new Vector2(30, 28));

    public MenuButton()
    {
        m_Alert.Name = "MenuAlert";
        Add(new RoundButton("ui/btn_round_blue", "icons/menu", Open) { Name = "MenuButton" });
        Add(m_Alert);
    }

    public void Open() => HamburgerPopup.Open(this);

    protected override void OnEnable()
    {
        foreach (var happening in HamburgerEntry.Followed) HearAny(happening, Call);
        HearAny(GamesControllerEvents.OnGameActivated, Call);
        Hear(PopupEvents.OnPopupOpened, CallWith);
        Hear(PopupEvents.OnPopupClosed, CallWith);
        Call();
    }

    private void CallWith(BasePopup popup)
    {
        if (popup is HamburgerPopup) Call();
    }

    /// <summary>
    /// Updates the badge. It is hidden during lessons, since it would distract the player, and while the menu is open, since the entries
    /// then show their own badges.
    /// </summary>
    private void Call()
    {
        m_Alert.Calls = false;
        if (PopupManager.Instance.TableOnScreen is { IsTutorial: true } || PopupManager.Instance.IsPopupOpen<HamburgerPopup>()) return;
        HamburgerEntry[] calling = [.. HamburgerEntry.Groups.SelectMany(static group => group).Where(static entry => entry.Asks.Length > 0)];
        if (Array.Exists(calling, static entry => entry.Count is null)) m_Alert.Calls = true;
        else m_Alert.Count = calling.Sum(static entry => entry.Count!());
    }
}
