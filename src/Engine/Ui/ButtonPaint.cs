using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>The pictures that belong to one painted button, found by the names of the drawings.</summary>
internal readonly record struct ButtonPaint(Picture Up, Picture Down, Picture Grey, TextLook Look)
{
    public static ButtonPaint Of(string name)
    {
        var book = Stage.Current.Host.Pictures;
        var isPlain = name.Contains("_naked", StringComparison.Ordinal);
        return new ButtonPaint(book[name], Or(name + "_onpress"), Or(GreyName(name)), isPlain ? TextLook.DarkBold : TextLook.Button);

        Picture Or(string other) => book.Has(other) ? book[other] : book[name];
    }

    private static string GreyName(string name)
    {
        foreach (var colour in (ReadOnlySpan<string>)["_red", "_orange", "_green", "_blue", "_naked"])
            if (name.Contains(colour, StringComparison.Ordinal)) return name.Replace(colour, "_grey", StringComparison.Ordinal);
        return name;
    }
}
