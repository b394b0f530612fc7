using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>The looks between which a button can change while it is shown.</summary>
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
    NotSet,
}

public static class ButtonVisuals
{
    /// <summary>The picture of a look: <c>ui/btn_orange_small</c>.</summary>
    public static string Picture(this ButtonVisual visual)
    {
        var name = visual.ToString();
        return "ui/btn_" + (name.EndsWith("Small", StringComparison.Ordinal) ? name[..^5] + "_small" : name).ToLowerInvariant();
    }

    /// <summary>Paints the button anew. <see cref="ButtonVisual.NotSet"/> leaves it as it is.</summary>
    public static void SetVisual(this Button button, ButtonVisual visual)
    {
        if (visual == ButtonVisual.NotSet) return;
        button.Paint(visual.Picture());
        button.Label.Look = visual is ButtonVisual.Naked or ButtonVisual.NakedSmall ? TextLook.DarkBold : TextLook.Button;
    }
}
