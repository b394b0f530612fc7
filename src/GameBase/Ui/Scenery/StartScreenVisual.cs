using System.Numerics;
using Quillfern.Protocol.Calendar;

namespace Quillfern.GameBase.Ui;

/// <summary>The look of the first screens.</summary>
/// <param name="Theme">The name that the server uses for this look.</param>
/// <param name="Background">The picture that fills the window.</param>
/// <param name="Overlay">The picture in the lower left corner. It is mirrored in the right corner.</param>
/// <param name="Corner">
/// The point of the overlay that is exactly in the corner of the window, as a share of its width and height (0 to 1).
/// </param>
public sealed record StartScreenVisual(string Theme, string Background, string Overlay, Vector2 Corner)
{
    /// <summary>The look for an empty or unknown theme.</summary>
    public static readonly StartScreenVisual Default = new("", "scenes/village", "scenes/village_ferns", new Vector2(60 / 470f, 40 / 340f));

    private static readonly StartScreenVisual m_SnowyVillage = new("", "scenes/village_winter", "vault/winter_corner", Vector2.Zero);

    public static IReadOnlyList<StartScreenVisual> All { get; } =
    [
        Default,
        new(StartScreens.GARDEN, "scenes/garden", "scenes/garden_pot", Vector2.Zero),
        new(StartScreens.WINTER, "scenes/garden_winter", "vault/winter_corner", Vector2.Zero),
    ];

    /// <summary>Whether snow lies in the village and in the garden while the first screens have this look.</summary>
    public bool IsSnowy => Theme == StartScreens.WINTER;

    /// <summary>The picture of the garden in which the tables stand at the same time.</summary>
    public string Garden => IsSnowy ? "scenes/garden_winter" : "scenes/garden";

    /// <summary>The look of the lobby at the same time.</summary>
    public StartScreenVisual InLobby => IsSnowy ? m_SnowyVillage : Default;

    /// <summary>Whether the background is the village, with lamps that are lit and a sky for clouds.</summary>
    public bool IsVillage => this == Default || this == m_SnowyVillage;

    public static StartScreenVisual Of(string theme) =>
        All.FirstOrDefault(visual => visual.Theme.Equals(theme, StringComparison.OrdinalIgnoreCase)) ?? Default;
}
