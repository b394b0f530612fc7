using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class WordsTests : StageTest
{
    [Fact]
    public void Blanks_and_breaks()
    {
        Assert.Equal("a_b_c d", Words.ReplaceMultipleSpacesAndTabs("a  b\tc d", "_"));
        Assert.Equal("abc", Words.RemoveAllSpacesAndTabs("a  b\t c"));
        Assert.Equal("a b c<Br>d", Words.ReplaceLineBreaks("a<br>b<BR>c<Br>d", " "));
        Assert.Equal("Thistle...", Words.Truncate("Thistledown", 7));
        Assert.Equal("Thistle", Words.Truncate("Thistle", 7));
    }

    [Fact]
    public void Input_fields_refuse_emoji_and_loose_accents()
    {
        Assert.All("éß€+ 7я", sign => Assert.Equal(sign, Words.OnValidateInput(sign)));
        Assert.All("😀☃\u0301", sign => Assert.Equal('\0', Words.OnValidateInput(sign)));
    }

    [Fact]
    public void Keys_of_hands_and_places()
    {
        Assert.Equal("HANDRANKS_TWO_PAIR", LanguageKeys.GetHandTypeLanguageKey("handranks_twopair"));
        Assert.Equal("", LanguageKeys.GetHandTypeLanguageKey("Twopairs"));
        Assert.Equal(["", "FIRST", "NINTH", ""], new[] { 0, 1, 9, 10 }.Select(LanguageKeys.GetOrdinalNumberLanguageKey));
        Assert.Equal(["", "I", "III", ""], new[] { -1, 0, 2, 3 }.Select(LanguageKeys.ConvertToRoman));
    }
}
