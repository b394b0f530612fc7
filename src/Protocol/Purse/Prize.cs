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

    /// <summary>The whole sum of chips, board money or points, or the number of the item.</summary>
    public long Value;

    /// <summary>
    /// The number of items or random gifts. 1 for everything else, even if a server sends another number. Always written, since clients read a
    /// missing amount of an item as 0.
    /// </summary>
    public int Amount = 1;

    public Prize() { }
    public Prize(string type, long value, int amount = 1) => (Type, Value, Amount) = (type, value, IsCounted(type) ? amount : 1);

    public static Prize Chips(long value) => new(CHIPS, value);
    public static Prize BoardMoney(long value) => new(BOARD_MONEY, value);
    public static Prize Experience(long value) => new(EXPERIENCE, value);
    public static Prize Item(int id, int amount = 1) => new(ITEM, id, amount);

    /// <summary>Returns the prize that a player gets who wins this one several times.</summary>
    public Prize Times(int factor) => IsCounted(Type) ? new(Type, Value, Amount * factor) : new(Type, Value * factor);

    private static bool IsCounted(string type) => type is ITEM or RANDOM;

    protected override void Fields(JsonKeys keys)
    {
        // Thousands of prizes share a few types. A type that is also a constant of the program is in memory only once.
        Type = keys.Text("type", Type) is var type ? string.IsInterned(type) ?? type : "";
        Value = keys.Long("value", Value);
        // A single item may come with the amount 0. In chests, some servers have the number of items in a member of its own.
        var amount = Math.Max(1, Math.Max(keys.Int("amount", Amount), keys.All.Int("itemAmount")));
        Amount = IsCounted(Type) ? amount : 1;
    }
}
