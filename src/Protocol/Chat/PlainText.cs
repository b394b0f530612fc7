using System.Globalization;
using System.Text;

namespace Quillfern.Protocol.Chat;

/// <summary>What players may write to each other: letters that stand still, in one line. Both sides go by it.</summary>
public static class PlainText
{
    /// <summary>The most letters of a line.</summary>
    public const int MOST = 137;

    /// <summary>What is cut ends in these.</summary>
    private const string CUT = "...";

    /// <summary>
    /// No tags, no signs without a place of their own, nothing that turns the direction of what follows, and no pictures among the letters.
    /// </summary>
    public static bool Takes(Rune letter) => letter.Value is not ('<' or '>') && letter.IsBmp && Rune.GetUnicodeCategory(letter) is not
        (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.ModifierSymbol
        or UnicodeCategory.OtherSymbol or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned or UnicodeCategory.LineSeparator
        or UnicodeCategory.ParagraphSeparator);

    public static string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        // Letters with their marks become one sign where there is one.
        foreach (var letter in Compose(text).EnumerateRunes())
            if (Takes(letter)) clean.Append(letter);
        return clean.ToString().Trim();
    }

    /// <summary>Clean, and no longer than a line.</summary>
    public static string Line(string text) => Clean(text) is var clean && clean.Length > MOST ? clean[..MOST] + CUT : clean;

    /// <summary>Half a sign can't be composed.</summary>
    private static string Compose(string text) => string.Concat(text.EnumerateRunes().Where(static letter => letter != Rune.ReplacementChar)).Normalize();
}
