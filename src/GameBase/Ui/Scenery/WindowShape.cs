using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.GameBase.Ui;

/// <summary>Tells how to arrange controls in tall windows. There, groups of controls are enlarged to use the additional height.</summary>
public static class WindowShape
{
    /// <summary>The largest factor by which groups of controls are enlarged in tall windows.</summary>
    public const float TALL_SCALE = 1.28f;

    /// <summary>Windows with a lower ratio of width to height count as tall.</summary>
    private const float TALL = 1.6f;

    /// <summary>Windows with a lower ratio of width to height have room for a second row of controls below the first.</summary>
    private const float TWO_ROWS = 1.4f;

    /// <summary>Windows with a lower ratio of width to height have room for a letter between the table and the controls for raises and bets.</summary>
    private const float HIGH = 0.8f;

    public static bool IsTall => IsTallWith(Stage.Current.Screen.Canvas);

    /// <summary>Whether controls that are at the sides in wider windows have room in a row at the bottom.</summary>
    public static bool HasTwoRows => Stage.Current.Screen.Ratio < TWO_ROWS;

    /// <summary>Whether a letter at a table has room above the controls for raises and bets.</summary>
    public static bool HasRoomOverAmounts => Stage.Current.Screen.Ratio < HIGH;

    /// <summary>
    /// The factor by which groups of controls are enlarged. 1 if the window isn't tall. Even a group that is as high as
    /// <see cref="Screen.Design"/> still fits into the window.
    /// </summary>
    public static float Grown => IsTall ? Math.Min(Stage.Current.Screen.Canvas.Y / Screen.Design.Y, TALL_SCALE) : 1;

    public static bool IsTallWith(Vector2 canvas) => canvas.X < canvas.Y * TALL;
}
