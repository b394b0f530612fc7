using System.Text;

namespace Quillfern.Engine.Ui;

/// <summary>
/// What a label shows. A plain string never acts as markup, whoever wrote it; <see cref="Marked"/> is for texts of the game's own, into
/// which anything foreign is put by way of <see cref="Escape"/> or as a parameter.
/// </summary>
public readonly record struct Text
{
    private const char ESCAPED_BRACKET = '\uE03C';

    private readonly string? m_Value;
    private readonly (string Name, Text Value)[]? m_Parameters;
    private readonly bool m_IsKey;
    private readonly Func<string>? m_Write;

    private Text(Func<string> write, bool isMarked) => (m_Write, IsMarked) = (write, isMarked);

    private Text(string? value, bool isMarked, bool isKey = false, (string, Text)[]? parameters = null) =>
        (m_Value, IsMarked, m_IsKey, m_Parameters) = (value, isMarked, isKey, parameters);

    /// <summary>Whether tags in <see cref="Value"/> count.</summary>
    public bool IsMarked { get; }

    public Text InCapitals => this with { IsInCapitals = true };
    private bool IsInCapitals { get; init; }

    /// <summary>The text in the language of the moment.</summary>
    public string Value => IsInCapitals ? Written.ToUpperInvariant() : Written;
    private string Written => m_Write is not null ? m_Write() : m_IsKey ? Fill(Texts.Find(m_Value ?? "") ?? m_Value ?? "") : m_Value ?? "";

    public bool IsEmpty => m_Write is null && string.IsNullOrEmpty(m_Value);

    public static implicit operator Text(string plain) => new(plain, false);

    /// <summary>Text with tags: color, size, b, br, smallcaps, s, u, sprite and link.</summary>
    public static Text Marked(string? markup) => new(markup, true);

    /// <summary>A text of the table, which follows the language. {[NAME]} in it becomes the parameter of this name.</summary>
    public static Text Key(string key, params (string Name, Text Value)[] parameters) => new(key, true, true, parameters);

    /// <summary>A text that is no key but follows the language all the same, as a date does.</summary>
    public static Text By(Func<string> write) => new(write, false);

    /// <summary>A text with tags that is no key but follows the language all the same.</summary>
    public static Text MarkedBy(Func<string> write) => new(write, true);

    /// <summary>Makes foreign text harmless inside of markup.</summary>
    public static string Escape(string? plain) => plain?.Replace('<', ESCAPED_BRACKET) ?? "";

    internal static string Unescape(string text) => text.Replace(ESCAPED_BRACKET, '<');

    private string Fill(string template)
    {
        if (m_Parameters is not { Length: > 0 }) return template;
        // Read from left to right only once, so that a value can't bring further placeholders.
        var filled = new StringBuilder();
        var at = 0;
        while (template.IndexOf("{[", at, StringComparison.Ordinal) is var open and >= 0)
        {
            var close = template.IndexOf("]}", open, StringComparison.Ordinal);
            if (close < 0) break;
            filled.Append(template, at, open - at).Append(Parameter(template[(open + 2)..close]) ?? template[open..(close + 2)]);
            at = close + 2;
        }
        return filled.Append(template, at, template.Length - at).ToString();
    }

    private string? Parameter(string name)
    {
        foreach (var (known, value) in m_Parameters ?? [])
            if (known.Equals(name, StringComparison.OrdinalIgnoreCase)) return value.IsMarked ? value.Value : Escape(value.Value);
        return null;
    }

    public override string ToString() => Value;
}

/// <summary>Where labels find the texts of the chosen language, and the pictures that stand inside of texts.</summary>
public static class Texts
{
    /// <summary>Gives the text of a key, or null when the table has none. The game sets it.</summary>
    public static Func<string, string?> Find { get; set; } = static _ => null;

    /// <summary>The picture of a name in a sprite tag. The game sets it.</summary>
    public static Func<string, string> PictureOf { get; set; } = static name => "icons/" + name;

    /// <summary>Another number after each change of language, for what no label shows.</summary>
    public static int Version { get; private set; }

    /// <summary>To be called after a change of language: every label in the live tree shows its text anew.</summary>
    public static void LanguageChanged()
    {
        Version++;
        foreach (var label in Stage.Current.Root.Find<Label>()) label.Refresh();
    }
}
