using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A sheet of paper that is a single button. Its content is added as children.</summary>
public sealed class Sheet(Action press) : Pressable
{
    private Picture m_Paper = Stage.Current.Host.Pictures["ui/frame_sheet"];

    /// <summary>Creates a row that changes its switch wherever it is pressed. The keyboard then reaches only the row.</summary>
    public Sheet(Toggle toggle) : this(() => toggle.IsOn = !toggle.IsOn) => (Means, IsSwitch, toggle.IsPartOfRow) = (() => toggle.Meaning, true, true);

    /// <summary>Whether the sheet is highlighted, because it shows the player themselves or what they have chosen.</summary>
    public bool IsLit { set => m_Paper = Stage.Current.Host.Pictures[value ? "ui/frame_lit" : "ui/frame_sheet"]; }

    /// <summary>Whether a press changes a switch, and sounds like one.</summary>
    public bool IsSwitch { get; }

    /// <inheritdoc cref="Pressable.Meaning"/>
    public Func<object>? Means { get; init; }

    public override object? Meaning => Means?.Invoke();

    protected override void OnPress() => press();

    protected override void Draw(Painter painter)
    {
        painter.DrawNine(m_Paper, Box, Down > 0.5f ? "#F3E6C8" : Colour.White);
        if (!IsHovered || !IsReady) return;
        painter.Light = true;
        painter.DrawNine(m_Paper, Box, Colour.White.Fade(0.06f));
        painter.Light = false;
    }
}
