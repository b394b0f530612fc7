using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Tests.Core;

public sealed partial class LocalisationTests : StageTest
{
    private string? m_Asked;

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
    public void Placeholders_are_filled_in_both_of_their_forms()
    {
        var table = LocalisationTable.Read("Key,English\nA,Win [{AMOUNT}] of {[TOTAL]} hands [{}]");
        var texts = Texts.Find;
        Texts.Find = key => table.Find(key, "English");
        var filled = Text.Key("A", ("AMOUNT", "3"), ("TOTAL", "5")).Value;
        Texts.Find = texts;
        Assert.Equal("Win 3 of 5 hands [{}]", filled);
    }

    [Fact]
    public void The_player_chooses_among_eight_languages_and_a_missing_key_stands_for_itself()
    {
        var texts = LanguageManager.Instance;
        Assert.Equal(["English", "French", "Portuguese", "Spanish", "German", "Italian", "Dutch", "Russian"], texts.OfferedLanguages);
        texts.UpdateLanguage("Klingon");
        Assert.Equal("Yes", LanguageManager.GetTranslation("YES"));
        texts.UpdateLanguage("Dutch");
        Assert.Equal("Dutch", SaveAndLoadProxy.Instance.Plain.Get(LanguageManager.LANGUAGE_SAVE_KEY, ""));
        Assert.Equal("Ja", LanguageManager.GetTranslation("YES"));
        Assert.Equal("NO_SUCH_TEXT", LanguageManager.GetTranslation("NO_SUCH_TEXT"));
        Expect(errors: 1);
    }

    [Theory]
    [InlineData("Key,English,German\nYES,Aye,Jawohl", "Jawohl")]
    [InlineData("Key,English\nYES,Aye", "Ja")]
    [InlineData("Key,English,German\nNO,Nay,Nimmer", "Ja")]
    [InlineData("Key,English,German\nYES,Aye,Jawohl {[RANK]}", "Ja")]
    [InlineData("Key,English,German\nYES,Aye,Jawohl [{RANK}]", "Ja")]
    [InlineData("<html>We are busy</html>", "Ja")]
    [InlineData("", "Ja")]
    public void The_servers_texts_take_the_place_of_our_own_and_the_log_in_begins_in_any_case(string answer, string yes)
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        _ = Task.Run(() => Serve(server, answer));
        var begun = 0;
        GameEvents.OnStartLogin.Add(Count);
        SaveAndLoadProxy.Instance.Plain.Set(LanguageManager.LANGUAGE_SAVE_KEY, "German");
        ExternalCommunicationManager.Instance.Init(new BaseConfig(), new ConnectionBoxes());

        LanguageManager.Instance.LoadLocalization($"http://{server.LocalEndpoint}/localisation.csv", 12, "Local");
        Until(() => begun > 0);
        GameEvents.OnStartLogin.Remove(Count);
        Assert.StartsWith("GET /localisation.csv?v=Local12 ", m_Asked);
        Assert.Equal(yes, LanguageManager.GetTranslation("YES"));
        Assert.Equal(1, begun);

        void Count() => begun++;
    }

    [Theory]
    [InlineData("Hi! OLA, Bo", true)]
    [InlineData("Olááá!", true)]
    [InlineData("Privet, приветик", true)]
    [InlineData("I like chocolate", false)]
    [InlineData("hello everybody", true, "SAY_HELLO")]
    [InlineData("Hola amigos", true, "SAY_HELLO")]
    public void A_greeting_counts_inside_a_longer_word_but_without_its_accents_only_as_a_word_of_its_own(string line, bool counts, string greeting = "howdy") =>
        Assert.Equal(counts, LanguageManager.Instance.ContainsTranslation(line, greeting));

    private async Task Serve(TcpListener server, string answer)
    {
        using var client = await server.AcceptTcpClientAsync();
        using var reader = new StreamReader(client.GetStream());
        m_Asked = await reader.ReadLineAsync();
        var length = Encoding.UTF8.GetByteCount(answer);
        await client.GetStream().WriteAsync(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {length}\r\nConnection: close\r\n\r\n{answer}"));
    }

    /// <summary>A new text needs all languages.</summary>
    [Fact]
    public void Each_text_is_there_in_every_language_with_the_same_placeholders_and_tags()
    {
        var texts = LocalisationTable.Read(TextTables.Join(typeof(LanguageManager).Assembly));
        foreach (var key in texts.Keys)
        {
            var english = texts.Find(key, "English")!;
            foreach (var language in Language.All.Skip(1))
            {
                Assert.True(texts.Has(key, language.Name), $"{key} has no text in {language.Name}.");
                Assert.Equal((key, Signs(english)), (key, Signs(texts.Find(key, language.Name)!)));
            }
        }

        static string Signs(string text) => string.Join(' ', Sign().Matches(text).Select(static found => found.Value).Order(StringComparer.Ordinal));
    }

    /// <summary>Without no-break spaces, a line could begin with one of the signs ! ? : ; » or end with «.</summary>
    [Fact]
    public void French_signs_are_set_off_by_no_break_spaces()
    {
        var texts = LocalisationTable.Read(TextTables.Join(typeof(LanguageManager).Assembly));
        Assert.Equal([], texts.Keys.Where(key => BadFrench().IsMatch(Tag().Replace(texts.Find(key, "French") ?? "", ""))));
    }

    [Fact]
    public void A_text_that_quotes_a_button_has_the_buttons_words_in_every_language()
    {
        var texts = LocalisationTable.Read(TextTables.Join(typeof(LanguageManager).Assembly));
        var keys = texts.Keys.ToLookup(key => texts.Find(key, "English"));
        foreach (var key in texts.Keys)
            foreach (var quoted in Quoted(key, "English").Where(keys.Contains))
                foreach (var language in Language.All)
                    Assert.True(
                        Quoted(key, language.Name).Intersect(keys[quoted].Select(button => texts.Find(button, language.Name))).Any(),
                        $"{key} quotes a button by other words than its own in {language.Name}.");

        IEnumerable<string> Quoted(string key, string language) =>
            Quotation().Matches(texts.Find(key, language)!).Select(static found => found.Groups[1].Value);
    }

    [Fact]
    public void Code_and_table_name_the_same_keys()
    {
        var project = Path.GetDirectoryName(ArtFolder)!;
        var tables = Directory.GetFiles(Path.Combine(project, "text"), "*.csv").Order().Select(File.ReadLines);
        var rows = string.Concat(tables.SelectMany(static (table, i) => table.Skip(i == 0 ? 0 : 1)).Select(static line => line + "\n"));
        var keys = rows.Split('\n').Skip(1).Select(static row => row.Split(',')[0]).Where(static key => key.Length > 0).ToArray();
        Assert.Equal(keys.Distinct(), keys);
        var known = LocalisationTable.Read(rows).Keys.ToHashSet();
        var code = string.Concat(Directory.EnumerateFiles(Path.Combine(project, "src"), "*.cs", SearchOption.AllDirectories)
            .Where(file => !file.Contains("/obj/") && !file.EndsWith("Exhibits.cs")).Select(File.ReadAllText));

        var asked = Translated().Matches(code).Select(found => found.Groups[1].Value).Distinct();
        Assert.Equal([], asked.Except(known));

        var contract = string.Concat(Directory.EnumerateFiles(Path.Combine(project, "docs"), "*.md", SearchOption.AllDirectories).Select(File.ReadAllText));
        // The server uses keys, too, and its contract names them. A literal that ends in _ stands for all keys with this beginning. Each
        // language has its name in capitals as a key.
        var literals = Literal().Matches(code + contract).Select(found => found.Groups[1].Value).ToHashSet();
        literals.UnionWith(LanguageManager.Instance.Languages.Select(language => language.ToUpperInvariant()));
        var unused = known.Except(literals).Where(key => !literals.Any(text => text.EndsWith('_') && key.StartsWith(text)));
        Assert.Equal([], unused);
    }

    [GeneratedRegex("""(?:Text\.Key|GetTranslation|GetTranslationToUpper)\("([^"]+)"[,)]""")]
    private static partial Regex Translated();

    [GeneratedRegex(@"\{\[\w+\]\}|<[^>]*>")]
    private static partial Regex Sign();

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex(@" [!?:;»]|[^\s!?:;.\u00A0][!?;»]|«[^\u00A0]|[^\d\s\u00A0]:(?!//)")]
    private static partial Regex BadFrench();

    [GeneratedRegex(@"[“„«‘]\u00A0?(.+?)\u00A0?[”“»’]")]
    private static partial Regex Quotation();

    [GeneratedRegex("[\"`]([A-Za-z0-9_]+)[\"`]")]
    private static partial Regex Literal();
}
