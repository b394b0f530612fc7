using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// Tells how to use windows that are higher than 16 : 10. Groups of controls grow there, to fill the room above and below.
/// </summary>
public static class WindowShape
{
    /// <summary>The largest scale of groups in tall windows.</summary>
    public const float TALL_SCALE = 1.28f;

    /// <summary>Windows with a lower ratio of width to height count as tall.</summary>
    private const float TALL = 1.6f;

    /// <summary>Windows with a lower ratio of width to height have room for a second row below the first.</summary>
    private const float TWO_ROWS = 1.4f;

    public static bool IsTall => IsTallWith(Stage.Current.Screen.Canvas);

    /// <summary>Whether the window has room below for what stands at the sides in wider windows.</summary>
    public static bool HasTwoRows => Stage.Current.Screen.Ratio < TWO_ROWS;

    /// <summary>
    /// The scale of groups, compared with the design. Even a group that is as high as the design still fits into the window.
    /// </summary>
    public static float Grown => IsTall ? Math.Min(Stage.Current.Screen.Canvas.Y / Screen.Design.Y, TALL_SCALE) : 1;

    public static bool IsTallWith(Vector2 canvas) => canvas.X < canvas.Y * TALL;
}
