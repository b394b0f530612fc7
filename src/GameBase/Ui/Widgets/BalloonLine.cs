using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>One of several choices in a speech balloon, with an icon and a name. It is highlighted while the pointer is over it.</summary>
public sealed class BalloonLine : Pressable
{
    private const float HEIGHT = 70, INDENT = 90;

    private readonly Action m_Press;
    private readonly Picture m_Lit = Stage.Current.Host.Pictures["ui/frame_lit"];

    public BalloonLine(string icon, Text text, float width, Action press)
    {
        (m_Press, Size) = (press, new Vector2(width, HEIGHT));
        Add(new Image(icon, 50) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 50 });
        Add(new Label(text, TextLook.DarkBold, 27) { Anchor = Anchors.Left, X = INDENT, MaxWidth = width - INDENT - 16 });
    }

    protected override void OnPress() => m_Press();

    protected override void Draw(Painter painter)
    {
        if (IsHovered) painter.DrawNine(m_Lit, Box, Colour.White);
    }
}
