using System.Text;
using System.Text.Json.Nodes;

namespace Quillfern.Desktop.Tests;

/// <summary>Licences want their text and the copyright notice handed out with the program.</summary>
public sealed class LicenceTests
{
    private static readonly string m_Game = AppContext.BaseDirectory, m_Licences = Path.Combine(m_Game, "licences");
    private static readonly string[] m_Texts = [.. Directory.GetFiles(m_Licences).Select(File.ReadAllText)];

    [Theory]
    [InlineData("Quillfern.Desktop.deps.json")]
    [InlineData("server/Quillfern.Server.deps.json")]
    public void Each_package_that_players_receive_has_its_licence_beside_the_game(string dependencies)
    {
        // A name counts only as a whole word between spaces, commas and line breaks, so one with a
        // full stop or bracket attached isn't found.
        var named = m_Texts.SelectMany(text => text.Split([' ', ',', '\n'])).ToHashSet();
        var targets = JsonNode.Parse(File.ReadAllText(Path.Combine(m_Game, dependencies)))!["targets"]!.AsObject();
        // Only libraries with runtime or native files reach the players. Their keys have the form
        // name/version, of which the name is kept.
        var packages = targets.SelectMany(target => target.Value!.AsObject())
            .Where(library => library.Value!["runtime"] != null || library.Value["native"] != null)
            .Select(library => library.Key.Split('/')[0]).Where(name => !name.StartsWith("Quillfern.")).ToList();

        // Assert.All passes on an empty list, so a changed file format could otherwise go
        // unnoticed.
        Assert.NotEmpty(packages);
        Assert.All(packages.Append("dotnet"), name => Assert.True(named.Contains(name) || Directory.Exists(Path.Combine(m_Licences, name)), name));
    }

    [Fact]
    public void Each_font_has_its_copyright_notice_beside_the_game()
    {
        // Font files contain their notice in this encoding.
        var notices = m_Texts.SelectMany(text => text.Split('\n')).Where(line => line.StartsWith("Copyright"))
            .Select(Encoding.BigEndianUnicode.GetBytes).ToList();
        var fonts = Directory.GetFiles(Path.Combine(m_Game, "fonts"));

        Assert.NotEmpty(fonts);
        // The notice has to match byte for byte, so even a different space in the licence text
        // makes this fail.
        Assert.All(fonts, font => Assert.Contains(notices, notice => File.ReadAllBytes(font).AsSpan().IndexOf(notice) >= 0));
    }
}
