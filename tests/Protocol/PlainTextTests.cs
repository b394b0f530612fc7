/*
 * Checks the cleaning of text written by players and the cutting of long lines. Letters of
 * different scripts stay, while angle brackets, direction marks, emoji, lone surrogates and line
 * breaks go.
 */
using Quillfern.Protocol.Chat;

namespace Quillfern.Protocol.Tests;

public class PlainTextTests
{
    /// <summary>
    /// Accents are joined to their letter first, so e with U+0301 becomes é, and marks that are
    /// left over are dropped. Removed characters leave no space behind, hence twolines.
    /// </summary>
    [Theory]
    [InlineData("Well played!", "Well played!")]
    [InlineData("<size=300%>big", "size=300%big")]
    [InlineData("<sprite name=\"chips\">", "sprite name=\"chips\"")]
    [InlineData("abc\u202Ecba\u2066\u200F", "abccba")]
    [InlineData("Hi \U0001F600 there\uD83D", "Hi  there")]
    [InlineData("e\u0301te\u0301", "été")]
    [InlineData("Z\u0335\u0321\u0349a\u0310\u0316\u0300lgo", "Zalgo")]
    [InlineData("\t two\r\nlines ", "twolines")]
    [InlineData("שלום, Привет, Γειά", "שלום, Привет, Γειά")]
    public void Keeps_letters_and_removes_characters_that_move_other_text(string written, string read) => Assert.Equal(read, PlainText.Clean(written));

    [Fact]
    public void A_line_has_its_length()
    {
        Assert.Equal(new string('a', 137), PlainText.Line(new string('a', 137)));
        // The dots are added to the 137 letters, which makes 140.
        Assert.Equal(new string('a', 137) + "...", PlainText.Line(new string('a', 5_000)));
    }
}
