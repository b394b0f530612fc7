using System.Globalization;
using System.Text.RegularExpressions;
using Quillfern.Protocol.Http;
using Quillfern.Server.Http;

namespace Quillfern.Server.Accounts;

/// <summary>
/// The names of players who haven't chosen one: the word for a guest with a number, in the language of their first log-in.
/// </summary>
public static class GuestNames
{
    private static readonly Regex m_Any = new(
        $"^(?:{string.Join('|', Language.All.Select(static language => Of(@"\s*\d+", language.Code)).Distinct())})$",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <param name="language">The code of the language. English is used if there are no texts in it.</param>
    public static string Of(long player, string language) => Of(player.ToString(CultureInfo.InvariantCulture), language);

    /// <summary>Whether a name could be that of a guest, in any language.</summary>
    public static bool Has(string name) => m_Any.IsMatch(name);

    private static string Of(string number, string language) => PageWords.In(language)["GUEST_X"].Replace("{[ID]}", number, StringComparison.Ordinal);
}
