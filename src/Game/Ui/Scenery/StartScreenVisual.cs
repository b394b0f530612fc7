using System.Numerics;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Ui;

/// <summary>
/// The look of the first screens: a picture that fills the window, and one for its lower corners, drawn for the left corner and mirrored
/// for the right. <paramref name="Corner"/> is the point of that drawing, 0 to 1, that lies in the corner of the window.
/// </summary>
public sealed record StartScreenVisual(string Theme, string Background, string Overlay, Vector2 Corner)
{
    /// <summary>The look for an empty or unknown theme.</summary>
    public static readonly StartScreenVisual Default = new("", "scenes/village", "scenes/village_ferns", new Vector2(60 / 470f, 40 / 340f));

    public static IReadOnlyList<StartScreenVisual> All { get; } =
        [Default, new(StartScreens.GARDEN, "scenes/garden", "scenes/garden_pot", Vector2.Zero)];

    public static StartScreenVisual Of(string theme) =>
        All.FirstOrDefault(visual => visual.Theme.Equals(theme, StringComparison.OrdinalIgnoreCase)) ?? Default;
}
