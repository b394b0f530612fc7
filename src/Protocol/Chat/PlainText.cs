using System.Globalization;
using System.Text;

namespace Quillfern.Protocol.Chat;

/// <summary>The rule for texts that players write to each other: one line, without markup. Client and server both apply it.</summary>
public static class PlainText
{
    /// <summary>The highest number of letters in a line.</summary>
    public const int MOST = 137;

    /// <summary>The end of a line that was too long.</summary>
    private const string CUT = "...";

    /// <summary>
    /// Whether a letter is allowed. Angle brackets, marks without a letter of their own, signs that change the direction of the text, and
    /// pictures aren't.
    /// </summary>
    public static bool Takes(Rune letter) => letter.Value is not ('<' or '>') && letter.IsBmp && Rune.GetUnicodeCategory(letter) is not
        (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.ModifierSymbol
        or UnicodeCategory.OtherSymbol or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned or UnicodeCategory.LineSeparator
        or UnicodeCategory.ParagraphSeparator);

    public static string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        // A letter and its marks become a single sign if there is one. Marks that are left over are dropped.
        foreach (var letter in Compose(text).EnumerateRunes())
            if (Takes(letter)) clean.Append(letter);
        return clean.ToString().Trim();
    }

    /// <summary>Returns the clean text, cut to the length of a line.</summary>
    public static string Line(string text) => Clean(text) is var clean && clean.Length > MOST ? clean[..MOST] + CUT : clean;

    /// <summary>
    /// Joins letters and their marks. Broken surrogates are dropped before, since <see cref="string.Normalize()"/> fails on them.
    /// </summary>
    private static string Compose(string text) => string.Concat(text.EnumerateRunes().Where(static letter => letter != Rune.ReplacementChar)).Normalize();
}
