using System.Text.RegularExpressions;

namespace Quillfern.Answers;

/// <summary>
/// Tries many unusual values at once. Where the player notices something, the group is halved until the value that causes it is found.
/// </summary>
internal sealed class Search(Tour tour)
{
    private const int MOST = 24;

    /// <summary>What the player also notices while the server sends nothing unusual.</summary>
    private readonly HashSet<Noticed> m_Usual = [.. tour.Play([]), .. tour.Play([])];

    /// <summary>What has been compared with a tour on which nothing unusual was sent.</summary>
    private readonly HashSet<Noticed> m_Compared = [];

    /// <summary>
    /// Groups all values of the members whose names match a regular expression, so that none hides another: each record has one in a group at
    /// most.
    /// </summary>
    public static IReadOnlyList<IReadOnlyList<Variation>> Group(Editor editor, string names)
    {
        var groups = new List<List<Variation>>();
        foreach (var (member, kind) in editor.Members.Where(one => Regex.IsMatch(one.Key, names)))
            foreach (var value in Variation.Of(kind))
            {
                var group = groups.Find(group => group.Count < MOST && !group.Exists(other => AreRelated(other.Member, member)));
                if (group is null) groups.Add(group = []);
                group.Add(new(member, value));
            }
        return groups;
    }

    /// <summary>Prints each value that the player notices, with what it causes.</summary>
    /// <param name="places">The places where the player has noticed something; null for all.</param>
    /// <returns>What was noticed.</returns>
    public IReadOnlyCollection<Noticed> Try(IReadOnlyList<Variation> group, IReadOnlySet<string>? places = null)
    {
        var noticed = tour.Play(group, places).Except(m_Usual).ToHashSet();
        foreach (var one in group)
            foreach (var seen in noticed.Where(seen => seen.What.Contains(one.Word, StringComparison.Ordinal)).ToArray())
            {
                noticed.Remove(seen);
                Print(seen with { What = seen.What.Replace(one.Word, "WORD") }, one);
            }
        if (noticed.Count == 0) return noticed;
        var isCutShort = noticed.Any(static seen => seen.Place == Tour.END);
        places = isCutShort ? null : noticed.Select(static seen => seen.Place).ToHashSet();
        if (group.Count > 1)
        {
            var half = group.Count / 2;
            var first = Try([.. group.Take(half)], places);
            // What ends the tour hides everything else.
            if (isCutShort || !noticed.IsSubsetOf(first)) Try([.. group.Skip(half)], places);
            return noticed;
        }
        if (!noticed.All(m_Compared.Contains)) m_Usual.UnionWith(tour.Play([], places));
        m_Compared.UnionWith(noticed);
        noticed.ExceptWith(m_Usual);
        foreach (var seen in noticed) Print(seen, group[0]);
        return noticed;
    }

    private static void Print(Noticed seen, Variation cause) => Console.WriteLine($"{cause}\t{seen.What}\t{seen.Place}");

    private static bool AreRelated(string one, string other) => IsIn(one, Holder(other)) || IsIn(other, Holder(one));

    private static bool IsIn(string member, string record) => member.StartsWith($"{record}/", StringComparison.Ordinal);

    private static string Holder(string member) => member[..member.LastIndexOf('/')];
}
