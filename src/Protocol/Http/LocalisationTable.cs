using System.Text;
using System.Text.RegularExpressions;

namespace Quillfern.Protocol.Http;

/// <summary>
/// All texts of the game, read from a comma-separated table with a row for each key and a column for each language, English first. Rows
/// without a key are headings for people who read the file.
/// </summary>
public sealed partial class LocalisationTable
{
    private readonly string[] m_Languages;
    private readonly Dictionary<string, string[]> m_Rows = [];
    private readonly HashSet<string> m_Offered = [];

    private LocalisationTable(string[] head) => m_Languages = head[1..];

    public IEnumerable<string> Keys => m_Rows.Keys;

    /// <summary>
    /// Reads a table. Some servers write placeholders as [{NAME}]; these become {[NAME]}. Throws a <see cref="FormatException"/> if the text
    /// isn't a valid table, or if it is empty.
    /// </summary>
    public static LocalisationTable Read(string text)
    {
        LocalisationTable? table = null;
        foreach (var row in Rows(OtherPlaceholder().Replace(text.TrimStart('\uFEFF'), "{[$1]}")))
        {
            if (table is null) table = row is ["Key", "English", ..] ? new LocalisationTable(row) : throw new FormatException("no head");
            else if (row[0] != "") table.Add(row);
        }
        return table is { m_Rows.Count: > 0 } ? table : throw new FormatException("no texts");
    }

    /// <summary>
    /// Returns a text, or null if there is no such key. If the text is missing in this language, the English one is returned.
    /// </summary>
    public string? Find(string key, string language)
    {
        if (!m_Rows.TryGetValue(key, out var texts)) return null;
        var text = texts.ElementAtOrDefault(Array.IndexOf(m_Languages, language));
        return string.IsNullOrEmpty(text) ? texts[0] : text;
    }

    /// <summary>Whether the key has a text in this language, so that <see cref="Find"/> doesn't return the English one.</summary>
    public bool Has(string key, string language) => Get(key, language).Length > 0;

    public bool HasTexts(string language) => m_Offered.Contains(language);

    /// <summary>
    /// Returns this table with the texts of a newer one in place of its own. A text stays if the newer table doesn't have it in its language.
    /// It also stays if the new text has other placeholders, because nothing would fill them.
    /// </summary>
    public LocalisationTable With(LocalisationTable newer)
    {
        var all = new LocalisationTable(["Key", .. m_Languages]);
        foreach (var key in m_Rows.Keys.Union(newer.m_Rows.Keys)) all.Add([key, .. m_Languages.Select(language => Newest(key, language))]);
        return all;

        string Newest(string key, string language) => newer.Get(key, language) is { Length: > 0 } text
            && (!m_Rows.TryGetValue(key, out var texts) || Placeholder().Matches(text).All(found => texts[0].Contains(found.Value, StringComparison.Ordinal)))
                ? text : Get(key, language);
    }

    /// <summary>Returns a text in exactly this language; an empty one if there is none.</summary>
    private string Get(string key, string language) => m_Rows.GetValueOrDefault(key)?.ElementAtOrDefault(Array.IndexOf(m_Languages, language)) ?? "";

    private void Add(string[] row)
    {
        if (row.Length < 2) throw new FormatException($"{row[0]} has no text.");
        m_Rows[row[0]] = row[1..];
        foreach (var (language, text) in m_Languages.Zip(row[1..]))
            if (text != "") m_Offered.Add(language);
    }

    private static IEnumerable<string[]> Rows(string text)
    {
        var cells = new List<string>();
        var cell = new StringBuilder();
        var isQuoted = false;
        for (var i = 0; i < text.Length; i++)
        {
            var sign = text[i];
            if (isQuoted && sign == '"' && i + 1 < text.Length && text[i + 1] == '"') cell.Append(text[++i]);
            else if (sign == '"') isQuoted = !isQuoted;
            else if (isQuoted || sign is not (',' or '\n' or '\r')) cell.Append(sign);
            else if (sign != '\r')
            {
                cells.Add(cell.ToString());
                cell.Clear();
                if (sign == ',') continue;
                yield return [.. cells];
                cells.Clear();
            }
        }
        if (cells.Count > 0 || cell.Length > 0) yield return [.. cells, cell.ToString()];
    }

    [GeneratedRegex(@"\{\[\w+\]\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"\[\{(\w+)\}\]")]
    private static partial Regex OtherPlaceholder();
}
