using System.Numerics;

namespace Quillfern.Game.Hud.Places;

/// <summary>Where things stand around the lobby's cards.</summary>
public enum HudPlace
{
    Wheel,
    Bank,
    Cart,
    Tent,
    Dog,
    Notices,
    Door,
    LetterBox,

    /// <summary>The three along the lower edge.</summary>
    Club,
    Board,
    Blackjack,

    /// <summary>Beside the menu, from right to left.</summary>
    Friends,

    /// <summary>Under the purse.</summary>
    League,
}

/// <summary>In windows of 16 : 9 and of 21 : 9, from the middle of their edge. Between the two they move apart.</summary>
internal readonly record struct HudSpot(Vector2 Near, Vector2 Far)
{
    private static readonly Dictionary<HudPlace, HudSpot> m_All = new()
    {
        [HudPlace.Wheel] = new(new(100, -102), new(140, -88)),
        [HudPlace.Bank] = new(new(96, 108), new(130, 106)),
        [HudPlace.Cart] = new(new(262, -92), new(500, -66)),
        [HudPlace.Tent] = new(new(258, 112), new(330, 90)),
        [HudPlace.Dog] = new(new(-92, -92), new(-356, -96)),
        [HudPlace.Notices] = new(new(-252, -86), new(-500, -50)),
        [HudPlace.Door] = new(new(-150, 108), new(-176, 104)),
    };

    /// <summary>Null for places that aren't in the meadow.</summary>
    public static HudSpot? Of(HudPlace place) => m_All.TryGetValue(place, out var spot) ? spot : null;
}
