namespace Quillfern.Game.Ui;

/// <summary>The looks of a painted button.</summary>
public enum ButtonVisual
{
    Red,
    RedSmall,
    Orange,
    OrangeSmall,
    Green,
    GreenSmall,
    Blue,
    BlueSmall,
    Grey,
    GreySmall,
    Naked,
    NakedSmall,
}

public static class ButtonVisuals
{
    /// <summary>The picture of a look: <c>ui/btn_orange_small</c>.</summary>
    public static string Picture(this ButtonVisual visual)
    {
        var name = visual.ToString();
        return "ui/btn_" + (name.EndsWith("Small", StringComparison.Ordinal) ? name[..^5] + "_small" : name).ToLowerInvariant();
    }
}
