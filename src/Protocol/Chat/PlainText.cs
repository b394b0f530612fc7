using System.Globalization;
using System.Text;

namespace Quillfern.Protocol.Chat;

/// <summary>The rule for texts that players write to each other: a single line without markup. Client and server both apply it.</summary>
public static class PlainText
{
    /// <summary>How many characters of a text are kept if it is too long.</summary>
    public const int MOST = 137;

    /// <summary>What replaces the end of a text that was too long.</summary>
    private const string CUT = "...";

    /// <summary>
    /// The characters that the client's fonts have: Latin, Greek, Cyrillic, Hebrew and punctuation. Any other character would be shown as a
    /// dot.
    /// </summary>
    private static readonly (char First, char Last)[] m_Known =
        [(' ', 'ſ'), ('Ơ', 'ơ'), ('Ư', 'ư'), ('Ș', 'ț'), ('Ά', 'ώ'), ('Ѐ', 'ԓ'), ('א', 'ת'), ('ẞ', 'ẞ'), ('Ạ', 'ỹ'), ('–', '—'), ('‘', '‚'), ('“', '„')];

    /// <summary>
    /// Whether a character is allowed. Among the forbidden ones are angle brackets, accents that belong to no letter, characters that
    /// change the direction of the text, and emojis.
    /// </summary>
    public static bool Takes(Rune letter) => letter.Value is not ('<' or '>') && letter.IsBmp && Rune.GetUnicodeCategory(letter) is not (
        UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark
        or UnicodeCategory.ModifierSymbol or UnicodeCategory.OtherSymbol or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    public static string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        // A letter and its accents become a single character if Unicode has one. Accents that are left over are dropped.
        foreach (var letter in Compose(text).EnumerateRunes())
            if (Takes(letter)) clean.Append(letter);
        return clean.ToString().Trim();
    }

    /// <summary>Whether the client's fonts have all characters of the text.</summary>
    public static bool CanBeRead(string text) => text.All(static letter => Array.Exists(m_Known, script => script.First <= letter && letter <= script.Last));

    /// <summary>Returns the clean text, shortened if it is too long.</summary>
    public static string Line(string text) => Clean(text) is var clean && clean.Length > MOST ? clean[..MOST] + CUT : clean;

    /// <summary>
    /// Joins letters with their accents. Broken surrogates are removed first, since <see cref="string.Normalize()"/> fails on them.
    /// </summary>
    private static string Compose(string text) => string.Concat(text.EnumerateRunes().Where(static letter => letter != Rune.ReplacementChar)).Normalize();
}
