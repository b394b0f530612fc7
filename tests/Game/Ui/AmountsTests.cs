using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class AmountsTests
{
    /// <summary>The last column is rich text; ^k stands for a small capital.</summary>
    [Theory]
    [InlineData(999, "999", "999", "999", "999")]
    [InlineData(1_500, "1,500", "1,500", "1.5K", "1.5^k")]
    [InlineData(9_999, "9,999", "9,999", "9.999K", "9.999^k")]
    [InlineData(10_000, "10^k", "10 THOUSAND", "10K", "10^k")]
    [InlineData(12_345, "12.3^k", "12.3 THOUSAND", "12.345K", "12.345^k")]
    [InlineData(100_500, "100^k", "100 THOUSAND", "100.5K", "100.5^k")]
    [InlineData(123_456, "123^k", "123 THOUSAND", "123.45K", "123.45^k")]
    [InlineData(999_999, "999^k", "999 THOUSAND", "999.99K", "999.99^k")]
    [InlineData(1_000_000, "1^m", "1 MILLION", "1M", "1^m")]
    [InlineData(1_234_567, "1.23^m", "1.23 MILLION", "1.2345M", "1.2345^m")]
    [InlineData(1_999_999, "1.99^m", "1.99 MILLION", "1.9999M", "1.9999^m")]
    [InlineData(1_234_567_890, "1.23^b", "1.23 BILLION", "1.2345B", "1.2345^b")]
    [InlineData(2_500_000_000_000, "2.5^t", "2.5 TRILLION", "2.5T", "2.5^t")]
    [InlineData(2_000_500_000_000_000, "2000^t", "2000 TRILLION", "2000.5T", "2000.5^t")]
    [InlineData(long.MaxValue, "9223372^t", "9223372 TRILLION", "9223372T", "9223372^t")]
    [InlineData(-12_345, "-12,345", "-12,345", "-12345", "-12,345")]
    public void Amounts_are_cut_and_never_rounded(long amount, string three, string word, string six, string sixRich) => EveryCulture.Run(() =>
    {
        Assert.Equal(Rich(three), Amounts.FormatNumber(amount).Value);
        Assert.Equal(word, Amounts.FormatNumberLongSuffix(amount));
        Assert.Equal(six, Amounts.ShortFormatNumber(amount, 1_000));
        Assert.Equal(Rich(sixRich), Amounts.ShortFormatNumberRichText(amount, 1_000).Value);
    });

    [Fact]
    public void Below_their_limit_amounts_are_written_in_full() => EveryCulture.Run(() =>
    {
        Assert.Equal("999,999", Amounts.ShortFormatNumberRichText(999_999).Value);
        Assert.Equal(Rich("1.5^m"), Amounts.ShortFormatNumberRichText(1_500_000).Value);
        Assert.Equal("9,007,199,254,740,993", Amounts.FormatNumber(9_007_199_254_740_993, long.MaxValue).Value);
        Assert.Equal("-9,223,372,036,854,775,808", Amounts.Written(long.MinValue));
    });

    [Theory]
    [InlineData(0.5, "1")]
    [InlineData(2.5, "3")]
    [InlineData(-2.5, "-3")]
    [InlineData(-0.4, "0")]
    [InlineData(1234567.49, "1,234,567")]
    public void Halves_are_rounded_away_from_zero(double amount, string text) =>
        EveryCulture.Run(() => Assert.Equal(text, Amounts.Written(amount)));

    private static string Rich(string text) =>
        text.IndexOf('^') is var at and >= 0 ? $"{text[..at]}<smallcaps>{text[(at + 1)..]}</smallcaps>" : text;
}
