using System.Globalization;
using System.Numerics;

namespace Quillfern.Engine.Drawing;

/// <summary>A box with y up. <see cref="Corner"/> is the lower left corner.</summary>
public readonly record struct Box(Vector2 Corner, Vector2 Size)
{
    public Box(float left, float bottom, float width, float height) : this(new Vector2(left, bottom), new Vector2(width, height)) { }

    public float Left => Corner.X;
    public float Bottom => Corner.Y;
    public float Right => Corner.X + Size.X;
    public float Top => Corner.Y + Size.Y;
    public float Width => Size.X;
    public float Height => Size.Y;
    public Vector2 Centre => Corner + Size / 2;

    public bool Contains(Vector2 point) => point.X >= Left && point.X <= Right && point.Y >= Bottom && point.Y <= Top;

    /// <summary>Returns the smallest upright box in another space that contains this one.</summary>
    public Box In(in Matrix3x2 space)
    {
        var (across, up) = (new Vector2(space.M11, space.M12) * Width, new Vector2(space.M21, space.M22) * Height);
        var corner = Vector2.Transform(Corner, space) + Vector2.Min(across, Vector2.Zero) + Vector2.Min(up, Vector2.Zero);
        return new Box(corner, Vector2.Abs(across) + Vector2.Abs(up));
    }

    public Box Grown(float by) => new(Corner - new Vector2(by), Size + new Vector2(2 * by));
}

/// <summary>Distances from the four edges of a box.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }
    public Edges(float sides, float ends) : this(sides, ends, sides, ends) { }
    public static implicit operator Edges(float all) => new(all);
}

/// <summary>Points of a parent's box for <see cref="Node.Anchor"/>.</summary>
public static class Anchors
{
    public static readonly Vector2 TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1);
    public static readonly Vector2 Left = new(0, 0.5f), Centre = new(0.5f, 0.5f), Right = new(1, 0.5f);
    public static readonly Vector2 BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0);
}

/// <summary>A colour. Red, green and blue are not multiplied with the opacity.</summary>
public readonly record struct Colour(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Colour White = new(255, 255, 255);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(255, 255, 255, 0);

    /// <summary>Reads #RGB, #RRGGBB or #RRGGBBAA. The # may be missing.</summary>
    public static bool TryParse(string? text, out Colour colour)
    {
        var digits = (text ?? "").AsSpan().Trim().TrimStart('#');
        colour = White;
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return false;
        switch (digits.Length)
        {
            case 3:
                colour = new Colour((byte)((value >> 8) * 17), (byte)((value >> 4 & 15) * 17), (byte)((value & 15) * 17));
                return true;
            case 6:
                colour = new Colour((byte)(value >> 16), (byte)(value >> 8), (byte)value);
                return true;
            case 8:
                colour = new Colour((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Converts colours written in code, such as <c>#FFB53E</c>.</summary>
    public static implicit operator Colour(string text) =>
        TryParse(text, out var colour) ? colour : throw new FormatException($"{text} is no colour.");

    public Colour Fade(float by) => this with { A = (byte)Math.Clamp(A * by, 0, 255) };

    public static Colour operator *(Colour a, Colour b) =>
        new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255), (byte)(a.A * b.A / 255));

    public static Colour Mix(Colour from, Colour to, float part)
    {
        part = Math.Clamp(part, 0, 1);
        return new Colour(One(from.R, to.R), One(from.G, to.G), One(from.B, to.B), One(from.A, to.A));
        byte One(byte a, byte b) => (byte)MathF.Round(a + (b - a) * part);
    }
}

/// <summary>A layer of the screen. Nodes of a higher layer are drawn over all nodes of a lower one.</summary>
public readonly record struct Layer(int Height, string Name = "");
