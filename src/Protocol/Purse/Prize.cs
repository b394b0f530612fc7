using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Purse;

/// <summary>A number of chips, items or other things, as a prize, a payment or a price.</summary>
public sealed class Prize : HttpRecord
{
    public const string CHIPS = "chips";
    public const string BOARD_MONEY = "gold";
    public const string EXPERIENCE = "xp";
    public const string ITEM = "item";

    /// <summary>The type of a prize that is drawn at random when its chest is opened.</summary>
    public const string RANDOM = "random";

    public string Type = "";

    /// <summary>The amount of chips, board money or points, or the number of the item.</summary>
    public long Value;

    /// <summary>How many times the player gets the prize. Always written, since clients read a missing amount of an item as 0.</summary>
    public int Amount = 1;

    public Prize() { }
    public Prize(string type, long value, int amount = 1) => (Type, Value, Amount) = (type, value, amount);

    public static Prize Chips(long value) => new(CHIPS, value);
    public static Prize BoardMoney(long value) => new(BOARD_MONEY, value);
    public static Prize Experience(long value) => new(EXPERIENCE, value);
    public static Prize Item(int id, int amount = 1) => new(ITEM, id, amount);

    protected override void Fields(JsonKeys keys)
    {
        // Thousands of prizes share a few types. A type that is also a constant of the program is in memory only once.
        Type = keys.Text("type", Type) is var type ? string.IsInterned(type) ?? type : "";
        Value = keys.Long("value", Value);
        Amount = keys.Int("amount", Amount);
    }
}
