using System.Globalization;
using Quillfern.Engine.Drawing;

namespace Quillfern.Engine.Ui;

/// <summary>How a part of a text differs from the look of its label.</summary>
internal readonly record struct TextStyle(
    float Scale, Colour? Colour = null, bool Bold = false, bool SmallCaps = false, bool Strike = false, bool Underline = false,
    string? Link = null)
{
    public static readonly TextStyle Normal = new(1);
}

/// <summary>A part of a text in one style, or a picture between the words.</summary>
internal readonly record struct TextSpan(string Text, TextStyle Style, Picture? Picture = null, bool IsTinted = false);

/// <summary>Reads the tags of a text, in upper or lower case. Anything that isn't a known tag is shown as it is written.</summary>
internal sealed class Markup
{
    private static readonly Dictionary<string, Colour> m_NamedColours = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = "#000",
        ["white"] = "#FFF",
        ["grey"] = "#808080",
        ["red"] = "#F00",
        ["green"] = "#008000",
        ["lime"] = "#0F0",
        ["blue"] = "#00F",
        ["yellow"] = "#FF0",
        ["orange"] = "#FFA500",
        ["purple"] = "#800080",
        ["magenta"] = "#F0F",
        ["teal"] = "#008080",
    };

    private readonly List<TextSpan> m_Spans = [];
    private readonly List<(string Tag, TextStyle Before)> m_Open = [];
    private readonly float m_Size;
    private TextStyle m_Style = TextStyle.Normal;

    private Markup(float size) => m_Size = size;

    /// <param name="size">The label's type size, to which sizes given in units relate.</param>
    public static List<TextSpan> Read(Text text, float size)
    {
        var value = text.Value;
        if (!text.IsMarked) return [new TextSpan(value, TextStyle.Normal)];
        var markup = new Markup(size);
        markup.Read(value);
        return markup.m_Spans;
    }

    private void Read(string text)
    {
        var from = 0;
        for (var at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at))
        {
            var end = text.IndexOf('>', at);
            if (end < 0) break;
            var plain = text[from..at];
            var spans = m_Spans.Count;
            var style = m_Style;
            if (!ReadTag(text[(at + 1)..end]))
            {
                at++;
                continue;
            }
            // The text before the tag keeps its own style. It comes before any picture or line break that the tag has added.
            if (plain.Length > 0) m_Spans.Insert(spans, new TextSpan(Text.Unescape(plain), style));
            from = at = end + 1;
        }
        if (from < text.Length) m_Spans.Add(new TextSpan(Text.Unescape(text[from..]), m_Style));
    }

    private bool ReadTag(string tag)
    {
        if (tag.StartsWith('/')) return Close(tag[1..].Trim().ToLowerInvariant());
        var split = tag.IndexOfAny(['=', ' ']);
        var name = (split < 0 ? tag : tag[..split]).ToLowerInvariant();
        var value = split >= 0 && tag[split] == '=' ? ValueAt(tag, split + 1) : "";
        switch (name)
        {
            case "br":
                m_Spans.Add(new TextSpan("\n", m_Style));
                return true;
            case "sprite":
                AddPicture(tag, value);
                return true;
            case "color" when ReadColour(value) is { } colour: return Open(name, m_Style with { Colour = colour });
            case "size" when ReadScale(value) is { } scale: return Open(name, m_Style with { Scale = scale });
            case "b": return Open(name, m_Style with { Bold = true });
            case "smallcaps": return Open(name, m_Style with { SmallCaps = true });
            case "s": return Open(name, m_Style with { Strike = true });
            case "u": return Open(name, m_Style with { Underline = true });
            case "link": return Open(name, m_Style with { Link = value });
            // Texts can't choose another font or italics, so these tags have no effect.
            case "font" or "i": return Open(name, m_Style);
            default: return false;
        }
    }

    /// <summary>Adds the picture of a tag written as &lt;sprite="name"&gt; or &lt;sprite name="name"&gt;.</summary>
    private void AddPicture(string tag, string name)
    {
        if (name.Length == 0 && tag.IndexOf("name=", StringComparison.OrdinalIgnoreCase) is var at and >= 0) name = ValueAt(tag, at + 5);
        var picture = Stage.Current.Host.Pictures[Texts.PictureOf(name.ToLowerInvariant())];
        m_Spans.Add(new TextSpan("", m_Style, picture, tag.Contains("tint=1", StringComparison.OrdinalIgnoreCase)));
    }

    private bool Open(string name, TextStyle style)
    {
        m_Open.Add((name, m_Style));
        m_Style = style;
        return true;
    }

    private bool Close(string name)
    {
        var at = m_Open.FindLastIndex(open => open.Tag == name);
        if (at < 0) return name is "color" or "size" or "b" or "smallcaps" or "s" or "u" or "link" or "font" or "i" or "br";
        var before = m_Open[at].Before;
        m_Style = name switch
        {
            "color" => m_Style with { Colour = before.Colour },
            "size" => m_Style with { Scale = before.Scale },
            "b" => m_Style with { Bold = before.Bold },
            "smallcaps" => m_Style with { SmallCaps = before.SmallCaps },
            "s" => m_Style with { Strike = before.Strike },
            "u" => m_Style with { Underline = before.Underline },
            "link" => m_Style with { Link = before.Link },
            _ => m_Style,
        };
        m_Open.RemoveAt(at);
        return true;
    }

    private static string ValueAt(string tag, int from)
    {
        var rest = tag.AsSpan(from).Trim();
        if (rest.Length > 0 && rest[0] is '"' or '\'')
        {
            var end = rest[1..].IndexOf(rest[0]);
            return (end < 0 ? rest[1..] : rest[1..(end + 1)]).ToString();
        }
        var space = rest.IndexOf(' ');
        return (space < 0 ? rest : rest[..space]).ToString();
    }

    private static Colour? ReadColour(string value) =>
        m_NamedColours.TryGetValue(value, out var named) ? named : Colour.TryParse(value, out var colour) ? colour : (Colour?)null;

    private float? ReadScale(string value)
    {
        var isPart = value.EndsWith('%');
        if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) return null;
        return number > 0 ? isPart ? number / 100 : number / m_Size : null;
    }
}
