using System.Globalization;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Writes amounts of chips, money and points, in the same way in every language. Long amounts are shortened by cutting digits off, never by
/// rounding up, so that nobody is shown more than they have.
/// </summary>
public static class Amounts
{
    private const int THREE_DIGITS_AND_POINT = 4;
    private const int SIX_CHARACTERS = 6;

    /// <summary>Amounts below this fit into their label.</summary>
    private const long LONG = 100_000_000;

    private static readonly CultureInfo m_Culture = CultureInfo.InvariantCulture;
    private static readonly Unit[] m_Units =
    [
        new(1_000_000_000_000, "T", "<smallcaps>t</smallcaps>", "TRILLION"),
        new(1_000_000_000, "B", "<smallcaps>b</smallcaps>", "BILLION"),
        new(1_000_000, "M", "<smallcaps>m</smallcaps>", "MILLION"),
        new(1_000, "K", "<smallcaps>k</smallcaps>", "THOUSAND"),
    ];

    private sealed record Unit(long Size, string Letter, string SmallLetter, string Word);

    /// <summary>Writes the amount in full: 1,234,567.</summary>
    public static string Written(long amount) => amount.ToString("n0", m_Culture);

    /// <summary>
    /// Shows the amount in full, or shortened if the label is too narrow. Otherwise, the label would cut off the last digits, and the
    /// player would read a smaller amount.
    /// </summary>
    public static void ShowAmount(this Label label, long amount)
    {
        label.Text = Written(amount);
        if (amount >= LONG && label.IsCut) label.Text = ShortFormatNumberRichText(amount);
    }

    /// <summary>Writes the amount rounded to a whole number. Halves are rounded away from zero.</summary>
    public static string Written(double amount) =>
        // Adding 0 turns the "-0" of a small negative amount into "0".
        (Math.Round(amount, MidpointRounding.AwayFromZero) + 0).ToString("n0", m_Culture);

    /// <summary>Writes three digits and a small capital letter: 1.23M. Amounts below <paramref name="cut"/> are written in full.</summary>
    public static Text FormatNumber(long number, long cut = 10_000)
    {
        if (number < cut) return Written(number);
        var (text, unit) = Shorten(number, THREE_DIGITS_AND_POINT);
        return Text.Marked(text + unit.SmallLetter);
    }

    /// <summary>Writes three digits and a word: 1.23 MILLION. Amounts below <paramref name="cut"/> are written in full.</summary>
    public static string FormatNumberLongSuffix(long number, long cut = 10_000)
    {
        if (number < cut) return Written(number);
        var (text, unit) = Shorten(number, THREE_DIGITS_AND_POINT);
        return $"{text} {unit.Word}";
    }

    /// <summary>
    /// Writes at most six characters and a letter: 1.2345M. Amounts below <paramref name="cut"/> are written in full, without separators.
    /// </summary>
    public static string ShortFormatNumber(long number, long cut = 1_000_000)
    {
        if (number < cut) return number.ToString(m_Culture);
        var (text, unit) = Shorten(number, SIX_CHARACTERS);
        return text + unit.Letter;
    }

    /// <summary>
    /// Writes at most six characters and a small capital letter. Amounts below <paramref name="cut"/> are written in full.
    /// </summary>
    public static Text ShortFormatNumberRichText(long number, long cut = 1_000_000)
    {
        if (number < cut) return Written(number);
        var (text, unit) = Shorten(number, SIX_CHARACTERS);
        return Text.Marked(text + unit.SmallLetter);
    }

    /// <summary>
    /// Writes a percentage as the language requires: 66% or 66 %. <paramref name="sign"/> goes before the number, as in +2%.
    /// </summary>
    public static Text Percent(long percent, string sign = "") => Text.Key("X_PERCENTAGE", ("AMOUNT", sign + percent.ToString(m_Culture)));

    private static (string Text, Unit Unit) Shorten(long number, int length)
    {
        var unit = Array.Find(m_Units, unit => number >= unit.Size) ?? m_Units[^1];
        var text = (number / (decimal)unit.Size).ToString(m_Culture);
        var point = text.IndexOf('.');
        // Digits before the point are never cut off, however large the amount is.
        return (point < 0 ? text : text[..Math.Clamp(length, point, text.Length)].TrimEnd('.'), unit);
    }
}
