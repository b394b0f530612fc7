using System.Text.RegularExpressions;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests;

/// <summary>Features build on some folders of the game. These folders may use each other, but no feature.</summary>
public sealed class BaseFolderTests
{
    private static readonly string[] m_Base = ["Calendar", "Hints", "Hud", "Lobby", "Social", "Tables"];

    private static readonly string m_Game = Path.Combine(Path.GetDirectoryName(StageTest.ArtFolder)!, "src", "Game");

    private static readonly string[] m_Features =
        [.. Directory.GetDirectories(m_Game).Select(static folder => Path.GetFileName(folder)).Except([.. m_Base, "bin", "obj"])];

    [Fact]
    public void What_features_build_on_uses_no_feature()
    {
        Assert.Equal([], m_Base.SelectMany(UsesIn));
        // The same search finds what a feature uses.
        Assert.Contains(UsesIn("Cups"), static use => use.EndsWith("uses Items", StringComparison.Ordinal));
    }

    private static IEnumerable<string> UsesIn(string folder) =>
        from file in Directory.GetFiles(Path.Combine(m_Game, folder), "*.cs", SearchOption.AllDirectories)
        from use in Regex.Matches(File.ReadAllText(file), $@"(?<![\w.])(?:Quillfern\.Game\.)?({string.Join('|', m_Features)})(?=[.;])")
        where use.Groups[1].Value != folder
        select $"{Path.GetFileName(file)} uses {use.Groups[1].Value}";
}
