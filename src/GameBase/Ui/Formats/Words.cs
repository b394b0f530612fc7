using System.Globalization;
using System.Text.RegularExpressions;

namespace Quillfern.GameBase.Ui;

/// <summary>Cleans and checks what players type.</summary>
public static partial class Words
{
    public static string ReplaceMultipleSpacesAndTabs(string text, string newValue) =>
        ManyBlanks().Replace(text.Replace("\t", newValue), _ => newValue);

    public static string RemoveAllSpacesAndTabs(string text) => text.Replace("\t", "").Replace(" ", "");

    public static string ReplaceLineBreaks(string text, string newValue) => text.Replace("<br>", newValue).Replace("<BR>", newValue);

    public static string Truncate(string value, int maxChars) => value.Length > maxChars ? value[..maxChars] + "..." : value;

    /// <summary>Returns the typed character, or 0 for emoji, other symbols and accents without a letter.</summary>
    public static char OnValidateInput(char addedChar) => char.GetUnicodeCategory(addedChar) switch
    {
        UnicodeCategory.NonSpacingMark or UnicodeCategory.Surrogate or UnicodeCategory.ModifierSymbol or UnicodeCategory.OtherSymbol => '\0',
        _ => addedChar,
    };

    [GeneratedRegex(" {2,}")]
    private static partial Regex ManyBlanks();
}
