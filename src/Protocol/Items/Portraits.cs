using System.Globalization;

namespace Quillfern.Protocol.Items;

/// <summary>Addresses of players' portraits. A server can also send only the number of the portrait, which is an item.</summary>
public static class Portraits
{
    private const string ITEM = "item:";

    /// <summary>Returns the address. If it is empty, returns one that stands for the item; -1 for none.</summary>
    public static string AddressOf(string address, int item) =>
        address.Length == 0 && item >= 0 ? ITEM + item.ToString(CultureInfo.InvariantCulture) : address;

    /// <summary>Returns the item for which an address stands. Null for an address of a picture, and if the server has sent no number.</summary>
    public static int? ItemOf(string address) =>
        address.StartsWith(ITEM, StringComparison.Ordinal) && int.TryParse(address.AsSpan(ITEM.Length), CultureInfo.InvariantCulture, out var item)
            ? item : null;
}
