using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Menu;

/// <summary>Opens the menu, and calls while something in it waits for the player.</summary>
public sealed class MenuButton : Node
{
    private readonly Frame m_Alert = new("ui/badge")
    { Name = "MenuAlert", Size = new Vector2(44), Position = new Vector2(30, 28), Content = { new Label("!", TextLook.Light, 24) { Y = 1 } } };

    public MenuButton()
    {
        Add(new RoundButton("ui/btn_round_blue", "icons/menu", PopupManager.Instance.Show<HamburgerPopup>) { Name = "MenuButton" });
        Add(m_Alert);
    }

    protected override void OnEnable()
    {
        Hear(HUDEvents.OnMenuChanged, Call);
        Hear(GamesControllerEvents.OnGameActivated, CallAt);
        Hear(PopupEvents.OnPopupOpened, CallWith);
        Hear(PopupEvents.OnPopupClosed, CallWith);
        Call();
    }

    private void CallAt(BaseGame table) => Call();

    private void CallWith(BasePopup popup)
    {
        if (popup is HamburgerPopup) Call();
    }

    /// <summary>A lesson isn't disturbed, and the open menu tells itself what waits.</summary>
    private void Call() => m_Alert.Active = PopupManager.Instance.TableOnScreen is not { IsTutorial: true }
        && !PopupManager.Instance.IsPopupOpen<HamburgerPopup>()
        && HamburgerEntry.Groups.Any(static group => Array.Exists(group, static entry => entry.Badge?.Invoke() is { Length: > 0 }));
}
