using System.Text.RegularExpressions;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Core;

public sealed partial class LocalisationTests : StageTest
{
    [Fact]
    public void A_table_may_quote_and_break_lines_and_leave_cells_empty()
    {
        var table = LocalisationTable.Read("\uFEFFKey,English,German\r\n,A heading\r\nA,\"One, \"\"two\"\"\nthree\",\r\nB,Bee,Biene");
        Assert.Equal("One, \"two\"\nthree", table.Find("A", "German"));
        Assert.Equal("Biene", table.Find("B", "German"));
        Assert.Equal("Bee", table.Find("B", "Klingon"));
        Assert.Null(table.Find("A heading", "English"));
        Assert.True(table.HasTexts("German"));
        Assert.Throws<FormatException>(() => LocalisationTable.Read("<html>busy</html>"));
        Assert.Throws<FormatException>(() => LocalisationTable.Read("Key,English"));
    }

    [Fact]
    public void A_language_without_texts_is_not_offered_and_a_missing_key_stands_for_itself()
    {
        var texts = LanguageManager.Instance;
        Assert.Equal(["English"], texts.OfferedLanguages);
        texts.UpdateLanguage("Klingon");
        texts.UpdateLanguage("Dutch");
        Assert.Equal("Dutch", SaveAndLoadProxy.Instance.Plain.Get(LanguageManager.LANGUAGE_SAVE_KEY, ""));
        Assert.Equal("English", texts.CurrentLanguage);
        Assert.Equal("Yes", LanguageManager.GetTranslation("YES"));
        Assert.Equal("NO_SUCH_TEXT", LanguageManager.GetTranslation("NO_SUCH_TEXT"));
        Expect(errors: 1);
    }

    [Fact]
    public void Code_and_table_name_the_same_keys()
    {
        var project = Path.GetDirectoryName(ArtFolder)!;
        var rows = File.ReadAllText(Path.Combine(project, "text", "localisation.csv"));
        var known = LocalisationTable.Read(rows).Keys.ToHashSet();
        var waiting = LocalisationTable.Read(rows.Split('\n')[0] + rows[rows.IndexOf("\n,Not shown yet", StringComparison.Ordinal)..]).Keys;
        var code = string.Concat(Directory.EnumerateFiles(Path.Combine(project, "src"), "*.cs", SearchOption.AllDirectories)
            .Where(file => !file.Contains("/obj/")).Select(File.ReadAllText));

        var asked = Translated().Matches(code).Select(found => found.Groups[1].Value).Distinct();
        Assert.Equal([], asked.Except(known));

        // The server names texts too. A literal that ends in _ stands for all keys that begin with it.
        var literals = Literal().Matches(code).Select(found => found.Groups[1].Value).ToHashSet();
        var unused = known.Except(waiting).Except(literals).Where(key => !literals.Any(text => text.EndsWith('_') && key.StartsWith(text)));
        Assert.Equal([], unused);
    }

    [GeneratedRegex("""(?:Text\.Key|GetTranslation|GetTranslationToUpper)\("([^"]+)"[,)]""")]
    private static partial Regex Translated();

    [GeneratedRegex("\"([A-Za-z0-9_]+)\"")]
    private static partial Regex Literal();
}
