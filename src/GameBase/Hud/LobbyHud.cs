using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud;

/// <summary>The upper edge of the lobby, with the player's portrait, what they own, and the menu.</summary>
public sealed class LobbyHud : Node
{
    private readonly Node m_Left = new() { Anchor = Anchors.TopLeft };
    private readonly Node m_Right = new() { Anchor = Anchors.TopRight };

    /// <param name="places">All buttons around the lobby's cards. Only those in the upper corners are added here.</param>
    public LobbyHud(IEnumerable<BaseHUDButton> places)
    {
        Stretch = 0;
        m_Left.Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        m_Right.Add(new MenuButton { Position = new Vector2(-60, -62) });
        foreach (var place in places)
        {
            if (!HudSpot.InLobby.TryGetValue(place.Place, out var spot) || spot.Anchor.Y < 1) continue;
            place.Position = spot.Near;
            (spot.Anchor == Anchors.TopLeft ? m_Left : m_Right).Add(place);
        }
        // The left corner is added first, so that the counters cover the upper ends of its tabs.
        Add(m_Left);
        Add(new PurseHud(
            new PopupChipCounter { Position = new Vector2(361, -62), More = static () => HUDEvents.OnChipsHUDButtonClicked.Raise() },
            new PopupMoneyCounter { Position = new Vector2(699, -62), More = static () => HUDEvents.OnHalvestraMoneyHUDButtonClicked.Raise() }));
        Add(m_Right);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Left.Scale = m_Right.Scale = new Vector2(WindowShape.Grown);
}
