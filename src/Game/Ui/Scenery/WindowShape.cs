using System.Numerics;
using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>Windows higher than 16 : 10 have room above and below, which groups fill by being larger.</summary>
public static class WindowShape
{
    /// <summary>How much larger groups are where there is room enough.</summary>
    public const float TALL_SCALE = 1.28f;

    /// <summary>Width through height below which a window counts as tall.</summary>
    private const float TALL = 1.6f;

    /// <summary>Width through height below which a row of things fits under others that take the whole width.</summary>
    private const float TWO_ROWS = 1.4f;

    public static bool IsTall => IsTallWith(Stage.Current.Screen.Canvas);

    /// <summary>What stands at the sides in other windows has room below.</summary>
    public static bool HasTwoRows => Stage.Current.Screen.Ratio < TWO_ROWS;

    /// <summary>How much larger groups are than in the design. A group as high as the design still fits.</summary>
    public static float Grown => IsTall ? Math.Min(Stage.Current.Screen.Canvas.Y / Screen.Design.Y, TALL_SCALE) : 1;

    public static bool IsTallWith(Vector2 canvas) => canvas.X < canvas.Y * TALL;
}
