/*
 * Pairs up the words of a line once, then parses a value when a caller asks for its name; default
 * texts take the same route. Values nest: a pitch splits at | into choices, a choice at > into
 * points, and a point at .. into the ends of a range, which a small reader turns into numbers.
 * Readers return null for text they can't read, and Range makes that a fault of the line. Callers
 * ask for all their names first and call Close last.
 */
using System.Globalization;

namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// The settings of a line: names and values in turn, as in <c>noise above 2000 fall 40ms</c>. The code asks for the names that it knows;
/// <see cref="Close"/> throws if the line contains any other name.
/// </summary>
internal sealed class Settings
{
    private readonly Line m_Line;
    private readonly Dictionary<string, string> m_Given = [];
    /// <summary>
    /// Has adds names here even if the line doesn't give them, so that Close can list them.
    /// </summary>
    private readonly SortedSet<string> m_Known = [];

    /// <summary>
    /// The index of the first name is 1 after a head word, and 0 if the line begins with a name, as
    /// in tempo 72 beats 3.
    /// </summary>
    public Settings(Line line, int first = 1)
    {
        m_Line = line;
        for (var i = first; i < line.Words.Length; i += 2)
        {
            if (i + 1 == line.Words.Length) throw line.Fault($"\"{line.Words[i]}\" has no value");
            if (!m_Given.TryAdd(line.Words[i], line.Words[i + 1])) throw line.Fault($"\"{line.Words[i]}\" is set twice");
        }
    }

    public bool Has(string name)
    {
        m_Known.Add(name);
        return m_Given.ContainsKey(name);
    }

    public string Text(string name, string otherwise) => Has(name) ? m_Given[name] : otherwise;

    public Amount Number(string name, string otherwise) => Range(name, Text(name, otherwise), Plain);
    public Amount Positive(string name, string otherwise) => Range(name, Text(name, otherwise), AboveZero);
    public Amount Time(string name, string otherwise) => Range(name, Text(name, otherwise), Seconds);
    public Course NumberCourse(string name, string otherwise) => Points(name, Text(name, otherwise), Plain);
    public Course TimeCourse(string name, string otherwise) => Points(name, Text(name, otherwise), Seconds);

    public Pitch? Pitch(string name) => Has(name) ? Pitch(name, "") : null;

    /// <summary>
    /// One x at the start counts for all choices: x1|1.5 has two relative ones. These are read as
    /// plain numbers, so xA4 is refused.
    /// </summary>
    public Pitch Pitch(string name, string otherwise)
    {
        var text = Text(name, otherwise);
        var isRelative = text.StartsWith('x');
        var choices = text[(isRelative ? 1 : 0)..].Split('|');
        return new Pitch(Array.ConvertAll(choices, choice => Points(name, choice, isRelative ? Plain : Frequency)), isRelative);
    }

    public void Close()
    {
        foreach (var name in m_Given.Keys)
            if (!m_Known.Contains(name))
                throw m_Line.Fault($"\"{m_Line.Head}\" knows no \"{name}\", only {string.Join(", ", m_Known)}");
    }

    private Course Points(string name, string text, Func<string, double?> read) =>
        new([.. text.Split('>').Select(point => Range(name, point, read))]);

    /// <summary>
    /// In 30..50ms, 30 alone is no time, so it takes over the ms and becomes 30ms.
    /// </summary>
    private Amount Range(string name, string text, Func<string, double?> read)
    {
        var ends = text.Split("..");
        // The unit may be left out at the first number: 30..50ms.
        if (ends.Length == 2 && read(ends[0]) is null) ends[0] += ends[1].TrimStart([.. "0123456789."]);
        // A single value is both ends of its range. A falling range such as 50..30ms is refused.
        if (ends.Length <= 2 && read(ends[0]) is { } least && read(ends[^1]) is { } most && least <= most) return new(least, most);
        throw m_Line.Fault($"\"{text}\" is no value for \"{name}\"{Hint(read)}");
    }

    /// <summary>
    /// Delegates of the same static method are equal, so the reader itself selects the hint.
    /// </summary>
    private static string Hint(Func<string, double?> read) =>
        read == Seconds ? ": write a time like 40ms, 1.2s or 30..50ms"
        : read == Frequency ? ": write hertz like 440, or a tone like A4"
        : read == AboveZero ? ": write a number above 0"
        : ": write a number like 0.5, or 0.4..0.6";

    private static double? Plain(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint | NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static double? AboveZero(string text) => Plain(text) is { } number and > 0 ? number : null;

    /// <summary>
    /// Only 0 needs no unit.
    /// </summary>
    private static double? Seconds(string text) =>
        text == "0" ? 0
        : text.EndsWith("ms", StringComparison.Ordinal) ? Plain(text[..^2]) / 1000
        : text.EndsWith('s') ? Plain(text[..^1])
        : null;

    internal static double? Frequency(string text)
    {
        if (AboveZero(text) is { } hertz) return hertz;
        if (text.Length is not (2 or 3) || !char.IsAsciiLetterUpper(text[0]) || !char.IsAsciiDigit(text[^1])) return null;
        // The position of each name in the text is its distance from C in half tones.
        var halfTones = "C D EF G A B".IndexOf(text[0]);
        if (halfTones < 0 || text.Length == 3 && text[1] is not ('#' or 'b')) return null;
        if (text.Length == 3) halfTones += text[1] == '#' ? 1 : -1;
        // A is 9 half tones above C, so A4 gives 440, and C4 gives 440 * 2^(-9/12), about 261.6.
        return 440 * Math.Pow(2, text[^1] - '4' + (halfTones - 9) / 12.0);
    }
}
