using System.Numerics;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A recessed field with content that scrolls, and a scroll bar. Where there is more to see, the content ends in a soft shade.
/// </summary>
public sealed class ScrollWell : Node
{
    private const float INSET = 4;
    private const float BAR_ROOM = 40;

    private static readonly Colour m_Paper = "#F3E0B8";

    private readonly ScrollShades m_Shades;

    public ScrollWell()
    {
        View = new ScrollView { Stretch = new Edges(INSET, INSET, BAR_ROOM, INSET) };
        Bar = new ScrollBar(View) { AnchorMin = Anchors.BottomRight, AnchorMax = Anchors.TopRight, X = -27, Size = new Vector2(14, -48) };
        Add(new Frame("ui/frame_well") { Stretch = 0 });
        Add(View);
        Add(m_Shades = new ScrollShades(View, m_Paper, "#8A5A2A44") { Stretch = new Edges(INSET) });
        Add(Bar);
    }

    /// <summary>The height at the lower edge that is kept free for nodes that don't scroll.</summary>
    public float Foot
    {
        set
        {
            View.Stretch = new Edges(INSET, INSET, BAR_ROOM, INSET + value);
            m_Shades.Stretch = new Edges(INSET, INSET, INSET, INSET + value);
        }
    }

    /// <summary>Whether the content is longer than the field. If not, it moves to the middle, since there is no scroll bar beside it.</summary>
    public bool IsOverfull
    {
        set => View.Stretch = value ? new Edges(INSET, INSET, BAR_ROOM, INSET) : new Edges((INSET + BAR_ROOM) / 2, INSET);
    }

    public ScrollView View { get; }
    public ScrollBar Bar { get; }
    public override Node Content => View.Content;
}
