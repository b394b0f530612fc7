using Quillfern.Protocol.Community;

namespace Quillfern.Server.Community;

/// <summary>Finds clubs for players who look for one.</summary>
internal sealed class ClubSearch(Clubs clubs, Membership membership)
{
    private const int MOST = 50;

    /// <summary>
    /// For each lower-case letter with an accent, the same letter without it. .NET can't remove accents on the server, which runs without
    /// the data of cultures.
    /// </summary>
    private static readonly Dictionary<char, string> m_Plain = new (string Plain, string Letters)[]
    {
        ("a", "àáâãäåāăą"), ("ae", "æ"), ("c", "çćĉċč"), ("d", "ďđ"), ("e", "èéêëēĕėęě"), ("g", "ĝğġģ"), ("h", "ĥħ"), ("i", "ìíîïĩīĭįı"), ("j", "ĵ"),
        ("k", "ķ"), ("l", "ĺļľł"), ("n", "ñńņň"), ("o", "òóôõöøōŏő"), ("oe", "œ"), ("r", "ŕŗř"), ("s", "śŝşšș"), ("ss", "ß"), ("t", "ţťț"),
        ("u", "ùúûüũūŭůűų"), ("w", "ŵ"), ("y", "ýÿŷ"), ("z", "źżž"), ("е", "ё"),
    }
        .SelectMany(static row => row.Letters.Select(letter => (letter, row.Plain))).ToDictionary();

    /// <summary>Returns the clubs that match the player's search, the largest first.</summary>
    public CommunitySearchResponseData Find(int player, CommunitySearchRequestData wanted) => new()
    {
        Reason = wanted.OnlyEligibleTeams && membership.HasLeftTooMany(player) ? CommunityRefusal.LEFT_TOO_MANY : "",
        Communities =
        [
            .. clubs.Store.All.Where(club => Fits(club, player, wanted)).Select(clubs.Outline)
                .Where(found => found.MemberCount >= wanted.MinMemberCount && found.MemberCount <= wanted.MaxMemberCount)
                .OrderByDescending(static found => found.MemberCount).Take(MOST),
        ],
    };

    private bool Fits(Club club, int player, CommunitySearchRequestData wanted) =>
        Plain(club.Name).Contains(Plain(wanted.Name.Trim()), StringComparison.Ordinal)
        && (wanted.LocationId == ClubRules.World || wanted.LocationId == club.Location)
        && (!wanted.OnlyEligibleTeams || club.Type != CommunityType.Closed && membership.WhyNoClub(player, club.Id, club.Type).Length == 0);

    /// <summary>Returns a name in lower case and without accents.</summary>
    private static string Plain(string name) => string.Concat(name.ToLowerInvariant().Select(static letter => m_Plain.GetValueOrDefault(letter) ?? $"{letter}"));
}
