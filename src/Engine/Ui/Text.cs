using System.Text;

namespace Quillfern.Engine.Ui;

/// <summary>
/// A text for a label. A plain string never acts as markup, whoever wrote it. <see cref="Marked"/> is only for the game's own texts; texts
/// from elsewhere are inserted there as a parameter, or through <see cref="Escape"/>.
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

    /// <summary>Whether tags in <see cref="Value"/> have an effect.</summary>
    public bool IsMarked { get; }

    public Text InCapitals => this with { IsInCapitals = true };
    private bool IsInCapitals { get; init; }

    /// <summary>The text in the current language.</summary>
    public string Value => IsInCapitals ? Written.ToUpperInvariant() : Written;
    private string Written => m_Write is not null ? m_Write() : m_IsKey ? Fill(Texts.Find(m_Value ?? "") ?? m_Value ?? "") : m_Value ?? "";

    public bool IsEmpty => m_Write is null && string.IsNullOrEmpty(m_Value);

    public static implicit operator Text(string plain) => new(plain, false);

    /// <summary>Creates a text with tags: color, size, b, br, smallcaps, s, u, sprite and link.</summary>
    public static Text Marked(string? markup) => new(markup, true);

    /// <summary>
    /// Creates a text from a key of the text table, which follows the language. Each {[NAME]} in it is replaced by the parameter of that
    /// name.
    /// </summary>
    public static Text Key(string key, params (string Name, Text Value)[] parameters) => new(key, true, true, parameters);

    /// <summary>
    /// Creates a text that has no key but must follow the language, such as a date. <paramref name="write"/> is called whenever the text is
    /// read.
    /// </summary>
    public static Text By(Func<string> write) => new(write, false);

    /// <summary>Does the same as <see cref="By"/>, for a text with tags.</summary>
    public static Text MarkedBy(Func<string> write) => new(write, true);

    /// <summary>Prepares a text from elsewhere, such as a player's name, for use inside markup: its tags have no effect there.</summary>
    public static string Escape(string? plain) => plain?.Replace('<', ESCAPED_BRACKET) ?? "";

    internal static string Unescape(string text) => text.Replace(ESCAPED_BRACKET, '<');

    private string Fill(string template)
    {
        if (m_Parameters is not { Length: > 0 }) return template;
        // Each part of the template is read only once, so that placeholders in a parameter's value are not replaced.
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

/// <summary>Gives labels the texts of the chosen language, and the pictures that appear inside texts.</summary>
public static class Texts
{
    /// <summary>Returns the text of a key, or null if the table has none. Set by the game.</summary>
    public static Func<string, string?> Find { get; set; } = static _ => null;

    /// <summary>Returns the name of the picture for a sprite tag. Set by the game.</summary>
    public static Func<string, string> PictureOf { get; set; } = static name => "icons/" + name;

    /// <summary>Grows with each change of language, so that texts outside labels can be updated, too.</summary>
    public static int Version { get; private set; }

    /// <summary>Makes every label in the live tree show its text again. Must be called after a change of language.</summary>
    public static void LanguageChanged()
    {
        Version++;
        foreach (var label in Stage.Current.Root.Find<Label>()) label.Refresh();
    }
}
