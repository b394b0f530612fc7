using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>Windows higher than 16 : 10 have room above and below, which groups fill by being larger.</summary>
public static class WindowShape
{
    /// <summary>Width through height below which a window counts as tall.</summary>
    public const float TALL = 1.6f;

    /// <summary>How much larger groups are in it.</summary>
    public const float TALL_SCALE = 1.28f;

    public static bool IsTall => Stage.Current.Screen.Ratio < TALL;

    /// <summary>How much larger groups are than in the design.</summary>
    public static float Grown => IsTall ? TALL_SCALE : 1;
}
