namespace Quillfern.Cards;

public enum Suit : byte { Clubs, Diamonds, Hearts, Spades }

/// <summary>A playing card; <paramref name="Value"/> runs from 0 for two to 12 for ace.</summary>
public readonly record struct Card(Suit Suit, int Value)
{
    private const string VALUES = "23456789TJQKA";
    private const string SUITS = "cdhs";

    /// <summary>Reads cards written like "Th 2c", separated by blanks.</summary>
    public static Card[] ParseAll(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Parse)];

    public static Card Parse(string text)
    {
        var value = text.Length == 2 ? VALUES.IndexOf(text[0]) : -1;
        var suit = text.Length == 2 ? SUITS.IndexOf(text[1]) : -1;
        return value >= 0 && suit >= 0 ? new((Suit)suit, value) : throw new FormatException($"\"{text}\" is no card.");
    }

    public override string ToString() => $"{VALUES[Value]}{SUITS[(int)Suit]}";
}
