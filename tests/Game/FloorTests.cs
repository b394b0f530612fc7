using System.Text.RegularExpressions;

namespace Quillfern.Game.Tests;

/// <summary>
/// Features stand on floors, the lowest first: what all build on, what many share, and the rest. A feature uses only what stands below it or
/// beside it, and never in a circle. The game's lowest floor is a project of its own, so the compiler guards it. Sample data of the gallery
/// may use anything.
/// </summary>
public sealed partial class FloorTests
{
    /// <summary>
    /// The folders of the two lower floors on each side, and the files beside the folders. All others stand on the highest.
    /// </summary>
    private static readonly Dictionary<string, (string[] Ground, string[] Middle)> m_Floors = new()
    {
        ["Game"] = (
            [],
            [
                "Accounts", "Adverts", "Boosters", "Bridges", "ChipStatus", "FreeBonus", "Friends", "Items", "Leagues", "Members", "Missions", "Notices",
                "Poker", "Profiles", "Purchases", "Reminders", "Shop",
            ]),
        ["Server"] = (
            [
                "Accounts", "Calendar", "Core", "Feature", "FeatureSet", "Http", "Lobby", "Refusal", "ServerOptions", "ServerSettings", "Sockets", "StartFault",
                "Storage", "Tables", "Villagers",
            ],
            ["Boosters", "Friends", "Items", "Leagues", "Members", "Missions", "Notices", "Poker", "Purchases", "Shop", "Social"]),
    };

    [Theory]
    [InlineData("Game")]
    [InlineData("Server")]
    public void No_feature_uses_a_floor_above_its_own_or_itself_in_a_circle(string side)
    {
        var folders = Read(side);
        var (ground, middle) = m_Floors[side];
        Assert.Equal([], ground.Concat(middle).Except(folders.Keys));
        var uses = folders.Keys.SelectMany(folder => UsesOf(folder, folders, side)).ToArray();
        // Otherwise, the search would have found nothing at all.
        Assert.Contains(uses, static use => use is { Folder: "Missions", Used: "Items" });
        Assert.Equal([], uses.Where(use => FloorOf(use.Used) > FloorOf(use.Folder)).Select(static use => $"{use}"));

        // Whatever uses nothing that is left can't be in a circle, and is taken away.
        var left = uses.ToList();
        while (left.RemoveAll(use => !left.Exists(other => other.Folder == use.Used)) > 0) { }
        Assert.Equal([], left.Select(static use => $"{use}"));

        int FloorOf(string folder) => ground.Contains(folder) ? 0 : middle.Contains(folder) ? 1 : 2;
    }

    private sealed record Use(string Folder, string File, string Used)
    {
        public override string ToString() => $"{File} uses {Used}";
    }

    /// <summary>Reads the code of a side, by folder and file name. A file beside the folders counts as a folder of its own.</summary>
    private static Dictionary<string, Dictionary<string, string>> Read(string side)
    {
        var source = Path.Combine(Path.GetDirectoryName(StageTest.ArtFolder)!, "src", side);
        return Directory.GetFiles(source, "*.cs", SearchOption.AllDirectories)
            .Where(static file => !file.EndsWith("Exhibits.cs", StringComparison.Ordinal))
            .GroupBy(file => Path.GetFileNameWithoutExtension(Path.GetRelativePath(source, file).Split(Path.DirectorySeparatorChar)[0]))
            .Where(static folder => folder.Key is not ("bin" or "obj" or "Gallery" or "Cheats" or "Testing"))
            .ToDictionary(
                static folder => folder.Key,
                folder => folder.ToDictionary(file => Path.GetRelativePath(source, file), static file => Comments().Replace(File.ReadAllText(file), "")));
    }

    /// <summary>Finds the folders that a folder uses: by their namespaces, or by types and namespaces in them.</summary>
    private static IEnumerable<Use> UsesOf(string folder, Dictionary<string, Dictionary<string, string>> folders, string side)
    {
        var names = folders.ToDictionary(static one => one.Key, static one => one.Value.Values
            .SelectMany(static code => Declarations().Matches(code)).Select(static found => found.Groups[1].Value).ToHashSet());
        var pattern = new Regex($@"using (?:static )?(?:\w+ = )?Quillfern\.{side}\.(\w+)|(?<![\w."">])(?:\w+\.)?({string.Join('|', folders.Keys)})\.([A-Z]\w*)");
        return from file in folders[folder]
               from found in pattern.Matches(file.Value)
               let used = found.Groups[1].Success ? found.Groups[1].Value : found.Groups[2].Value
               where used != folder && folders.ContainsKey(used) && (found.Groups[1].Success || names[used].Contains(found.Groups[3].Value))
               select new Use(folder, file.Key, used);
    }

    [GeneratedRegex("//.*")]
    private static partial Regex Comments();

    [GeneratedRegex(@"\b(?:class|record|record struct|struct|interface|enum) ([A-Z]\w*)|^namespace Quillfern\.\w+\.\w+\.(\w+)", RegexOptions.Multiline)]
    private static partial Regex Declarations();
}
