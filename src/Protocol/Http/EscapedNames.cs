using System.Text.RegularExpressions;

namespace Quillfern.Protocol.Http;

/// <summary>Decodes names in which a server has replaced letters by escapes.</summary>
public static partial class EscapedNames
{
    /// <summary>
    /// Decodes the escapes that servers use for accented and Cyrillic letters in names. Other escapes, and those with capital hexadecimal
    /// digits, stay as they are.
    /// </summary>
    public static string ReformatName(string name) => NameEscape().Replace(name, found => CharacterOf(found) is var letter && IsOfNames(letter)
        ? letter.ToString()
        : found.Value);

    /// <summary>Decodes every escape. The result can contain anything, even markup, so show it as plain text.</summary>
    public static string DecodeEncodedNonAsciiCharacters(string value) =>
        AnyEscape().Replace(value, static found => CharacterOf(found).ToString());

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
}
