using Quillfern.Desktop.Text;
using Quillfern.Engine.Drawing;
using Quillfern.Protocol.Members;

namespace Quillfern.Desktop.Tests.Text;

public sealed class TypefaceTests
{
    [Theory]
    [InlineData("你好", "••")]
    [InlineData("Ada 🎲", "Ada •")]
    [InlineData("A\u0336d\u0336a", "Ada")]
    [InlineData("\tAda\n", " Ada ")]
    [InlineData("👍🏽", "•")]
    [InlineData("\u202EAda", "Ada")]
    public void Characters_missing_in_the_font_are_replaced(string text, string shown) => Assert.Equal(Letters(shown), Letters(text));

    [Fact]
    public void The_font_has_every_letter_that_is_allowed_in_names()
    {
        var letters = Enumerable.Range(' ', 0xD7FF - ' ')
            .Select(static letter => $"{(char)letter}")
            .Where(static letter => ChangeCharacter.CanBeName(letter + "A") || ChangeCharacter.CanBeName("A" + letter))
            .ToArray();
        Assert.InRange(letters.Length, 700, 1000);
        Assert.DoesNotContain(letters, static letter => letter != "•" && Letters(letter).SequenceEqual(Letters("•")));
    }

    [Fact]
    public void A_hebrew_name_does_not_turn_the_amount_after_it()
    {
        var letters = Letters("שלום 1,250");
        Assert.Equal(Letters("ם"), letters[..1]);
        Assert.Equal(Letters(" 1,250"), letters[4..]);
    }

    /// <summary>Returns the numbers of the glyphs that a text is drawn with, from left to right.</summary>
    private static ushort[] Letters(string text) => [.. Typefaces.Of(FontFace.Bold).Place(text).Glyphs.Select(static glyph => glyph.Id)];
}
