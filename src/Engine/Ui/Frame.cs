using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>A picture with borders that keep their size, as a frame around its children.</summary>
public class Frame(string picture) : Node
{
    public Picture Picture { get; set; } = Stage.Current.Host.Pictures[picture];
    public Colour Tint { get; set; } = Colour.White;

    protected internal override void Draw(Painter painter) => painter.DrawNine(Picture, Box, Tint);
}

/// <summary>A box with a gradient from top to bottom.</summary>
public sealed class Shade(Colour top, Colour? bottom = null) : Node
{
    public Colour Top { get; set; } = top;
    public Colour Bottom { get; set; } = bottom ?? top;

    protected internal override void Draw(Painter painter) => painter.Fill(Box, Top, Bottom);
}
