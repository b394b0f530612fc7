using System.Globalization;
using System.Net.Mail;
using System.Text.RegularExpressions;

namespace Quillfern.Game.Ui;

/// <summary>Decodes names in which the servers have replaced letters by escapes, and checks what players type.</summary>
public static partial class Words
{
    /// <summary>
    /// Decodes the escapes that the servers use for accented and Cyrillic letters in names. Other escapes, and those with capital
    /// hexadecimal digits, stay as they are.
    /// </summary>
    public static string ReformatName(string name) => NameEscape().Replace(name, found => CharacterOf(found) is var letter && IsOfNames(letter)
        ? letter.ToString()
        : found.Value);

    /// <summary>Decodes every escape. The result can contain anything, even markup, so show it as plain text.</summary>
    public static string DecodeEncodedNonAsciiCharacters(string value) =>
        AnyEscape().Replace(value, static found => CharacterOf(found).ToString());

    public static string ReplaceMultipleSpacesAndTabs(string text, string newValue) =>
        ManyBlanks().Replace(text.Replace("\t", newValue), _ => newValue);

    public static string RemoveAllSpacesAndTabs(string text) => text.Replace("\t", "").Replace(" ", "");

    public static string ReplaceLineBreaks(string text, string newValue) => text.Replace("<br>", newValue).Replace("<BR>", newValue);

    public static string Truncate(string value, int maxChars) => value.Length > maxChars ? value[..maxChars] + "..." : value;

    /// <summary>Whether the text is an e-mail address and nothing else.</summary>
    public static bool IsValidEmail(string email) => MailAddress.TryCreate(email, out var address) && address.Address == email;

    /// <summary>Returns the typed character, or 0 for emoji, other symbols and accents without a letter.</summary>
    public static char OnValidateInput(char addedChar) => char.GetUnicodeCategory(addedChar) switch
    {
        UnicodeCategory.NonSpacingMark or UnicodeCategory.Surrogate or UnicodeCategory.ModifierSymbol or UnicodeCategory.OtherSymbol => '\0',
        _ => addedChar,
    };

    private static char CharacterOf(Match escape) => (char)Convert.ToUInt16(escape.Groups[1].Value, 16);

    private static bool IsOfNames(char letter) => letter switch
    {
        '\u00D0' or '\u00D7' or '\u00DE' or '\u00F7' or '\u00FE' => false,
        >= '\u00C0' and <= '\u00FF' or >= '\u0400' and <= '\u045F' or >= '\u048A' and <= '\u04FF' or '\u20BD' => true,
        _ => false,
    };

    [GeneratedRegex(@"\\u([0-9a-f]{4})")]
    private static partial Regex NameEscape();

    [GeneratedRegex(@"\\u([0-9a-fA-F]{4})")]
    private static partial Regex AnyEscape();

    [GeneratedRegex(" {2,}")]
    private static partial Regex ManyBlanks();
}
