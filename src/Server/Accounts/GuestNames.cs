using System.Globalization;
using System.Text.RegularExpressions;
using Quillfern.Protocol.Http;
using Quillfern.Server.Http;

namespace Quillfern.Server.Accounts;

/// <summary>What players are called until they choose a name: a guest with a number, in the language in which they came.</summary>
public static class GuestNames
{
    private static readonly Regex m_Any = new(
        $"^(?:{string.Join('|', Language.All.Select(static language => Of(@"\s*\d+", language.Code)).Distinct())})$",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <param name="language">Its code. English stands in for one that has no texts.</param>
    public static string Of(long player, string language) => Of(player.ToString(CultureInfo.InvariantCulture), language);

    /// <summary>Whether a name could be some guest's, in whichever language.</summary>
    public static bool Has(string name) => m_Any.IsMatch(name);

    private static string Of(string number, string language) => PageWords.In(language)["GUEST_X"].Replace("{[ID]}", number, StringComparison.Ordinal);
}
