using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>How a picture fills the box of its image.</summary>
public enum Scaling
{
    /// <summary>The whole picture is inside the box and keeps its proportions.</summary>
    Inside,
    /// <summary>
    /// The picture covers the whole box and keeps its proportions. What reaches beyond the box is only cut off if a parent clips.
    /// </summary>
    Cover,
    Stretched,
}

/// <summary>
/// Shows a picture. Without a set size, the image has the picture's natural size. If only the width or the height is set, the other follows
/// from the picture's proportions.
/// </summary>
public class Image : Fitting
{
    private Picture? m_Picture;

    public Image(Picture? picture = null) => m_Picture = picture;
    public Image(string picture, float width = 0) : this(Stage.Current.Host.Pictures[picture]) => Size = new Vector2(width, 0);

    /// <summary>The picture that is shown. Null for none.</summary>
    public Picture? Picture
    {
        get => m_Picture;
        set
        {
            if (m_Picture == value) return;
            m_Picture = value;
            LayoutChanged();
        }
    }

    public Colour Tint { get; set; } = Colour.White;
    public Scaling Scaling { get; set; }

    /// <summary>Whether the picture adds light to what is under it, instead of covering that.</summary>
    public bool Light { get; set; }

    /// <summary>Whether the picture is drawn. If not, it keeps its place, and its children are still shown.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>How much of the picture is drawn, 0 to 1.</summary>
    public float Fill { get; set; } = 1;
    public FillForm FillForm { get; set; }

    public override Vector2 PreferredSize
    {
        get
        {
            var own = Picture?.Size ?? Vector2.Zero;
            if (own.X <= 0 || own.Y <= 0 || FitsWidth == FitsHeight) return own;
            return FitsHeight ? own * (Extent.X / own.X) : own * (Extent.Y / own.Y);
        }
    }

    /// <summary>Shows a drawing by name.</summary>
    public void Show(string picture) => Picture = Stage.Current.Host.Pictures[picture];

    protected internal override void Arrange() => FitTo(PreferredSize);

    protected internal override void Draw(Painter painter)
    {
        if ((Picture?.Shown ?? Picture) is not { } picture || !Visible || Fill <= 0) return;
        var box = PictureBox(picture);
        painter.Light = Light;
        if (Fill >= 1) painter.Draw(picture, box, Tint);
        else PartialPicture.Draw(painter, picture, box, Tint, FillForm, Fill);
        painter.Light = false;
    }

    private Box PictureBox(Picture picture)
    {
        var box = Box;
        if (Scaling == Scaling.Stretched || picture.Size.X <= 0 || picture.Size.Y <= 0) return box;
        var (across, up) = (box.Width / picture.Size.X, box.Height / picture.Size.Y);
        var size = picture.Size * (Scaling == Scaling.Inside ? Math.Min(across, up) : Math.Max(across, up));
        return new Box(box.Centre - size / 2, size);
    }
}
