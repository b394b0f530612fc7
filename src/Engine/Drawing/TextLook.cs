namespace Quillfern.Engine.Drawing;

public enum FontFace
{
    ExtraBold,
    Bold,
    SemiBold,
    Narrow,
}

/// <summary>
/// The look of letters. The drop shadow is drawn first, then the outline, then the fill. Lengths are shares of the type size.
/// <see cref="Pen"/> is the width of a round stroke along the edges of the letters, which makes them bolder and softens their corners.
/// </summary>
public sealed record TextLook(string Name, Colour Top, Colour Bottom)
{
    public FontFace Face { get; init; } = FontFace.ExtraBold;
    public Colour Outline { get; init; } = Colour.Clear;
    public float OutlineWidth { get; init; }
    public Colour Drop { get; init; } = Colour.Clear;
    public float DropDown { get; init; }
    public float Pen { get; init; }
    public float Spacing { get; init; }

    public static readonly TextLook Title = new("Title", "#FFFBEE", "#FFDF9C")
    { Outline = "#4A2412", OutlineWidth = 0.17f, Drop = "#2A1208", DropDown = 0.085f, Pen = 0.035f, Spacing = 0.03f };

    public static readonly TextLook Hero = new("Hero", "#FFF6D2", "#FFB53E")
    { Outline = "#5A1F0C", OutlineWidth = 0.19f, Drop = "#2E0E06", DropDown = 0.10f, Pen = 0.045f, Spacing = 0.02f };

    public static readonly TextLook Button = new("Button", "#FFFFFF", "#FFF3DA")
    { Outline = "#00000098", OutlineWidth = 0.12f, Drop = "#00000098", DropDown = 0.06f, Pen = 0.02f, Spacing = 0.03f };

    public static readonly TextLook Gold = new("Gold", "#FFF0B8", "#F9BE4E")
    { Outline = "#1A0E08", OutlineWidth = 0.10f, Pen = 0.01f, Spacing = 0.01f };

    /// <summary>For text that stands directly on the scene.</summary>
    public static readonly TextLook Light = new("Light", "#FFF8E8", "#FFF8E8") { Outline = "#0B1526", OutlineWidth = 0.09f };

    /// <summary>For numbers in progress bars. The wide outline separates them from the light filling.</summary>
    public static readonly TextLook OnBar = Light with { Name = "OnBar", OutlineWidth = 0.2f };

    public static readonly TextLook Plain = new("Plain", "#FFF8E8", "#FFF8E8");
    public static readonly TextLook Soft = new("Soft", "#C9D9EE", "#C9D9EE") { Face = FontFace.Bold };

    /// <summary>For text on paper.</summary>
    public static readonly TextLook Dark = new("Dark", "#4A2A18", "#4A2A18") { Face = FontFace.Bold };
    public static readonly TextLook DarkBold = new("DarkBold", "#4A2A18", "#4A2A18");
    public static readonly TextLook Read = new("Read", "#4A2A18", "#4A2A18") { Face = FontFace.SemiBold };
    public static readonly TextLook Faint = new("Faint", "#7A5230", "#7A5230") { Face = FontFace.Bold };
}
