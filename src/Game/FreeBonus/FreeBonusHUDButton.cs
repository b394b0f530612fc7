using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.FreeBonus;

/// <summary>
/// A tab below the counter of a currency, shown while the player can claim a free amount of that currency. Beginners find it in the shop.
/// </summary>
public sealed class FreeBonusHUDButton : BaseHUDButton
{
    private const int MINIMUM_LEVEL = 3;

    private readonly FreeBonusChannel m_Channel;

    public FreeBonusHUDButton(FreeBonusChannel channel)
    {
        (m_Channel, Name, Size) = (channel, $"Free{channel}", new Vector2(146, 50));
        Face.Add(new Frame("ui/tag")
        { Size = Size, Tint = "#F2C264", Content = { new Label(Text.Key("FREE"), TextLook.DarkBold, 23) { MaxWidth = 126, Y = -6 } } });
        // Subscribed while the tab is still hidden, since the next bonus becomes ready without the player doing anything.
        Hear(FreeBonusEvents.OnStatusUpdated, Refresh);
        HearAny(UserEvents.OnLevelChanged, Refresh);
        Refresh();
    }

    protected override void OnClick() => PopupManager.Instance.Show<FreeChipsPopup>();

    private void Refresh()
    {
        if (UserManager.Instance.Information.Level >= MINIMUM_LEVEL && FreeBonusManager.Instance.CanClaimFreeBonus(m_Channel)) Show();
        else Hide();
    }
}
