using System.Globalization;

namespace Quillfern.Protocol.Items;

/// <summary>Addresses of players' portraits. Servers may also send the number of the portrait, which is an item.</summary>
public static class Portraits
{
    private const string ITEM = "item:", DRAWING = "art/";

    /// <summary>
    /// Returns the address of the portrait that a player wears. For an item, this is one that stands for it, even if the server has also sent
    /// the address of the player's photo.
    /// </summary>
    /// <param name="item">The portrait's item; -1 or 0 for none.</param>
    public static string AddressOf(string address, int item)
    {
        if (address.StartsWith(DRAWING, StringComparison.Ordinal)) return address;
        if (item > 0) return ITEM + item.ToString(CultureInfo.InvariantCulture);
        // Photos of players at tables may come without a scheme.
        return address.Contains('/') && !address.Contains("http", StringComparison.Ordinal) ? "https://" + address : address;
    }

    /// <summary>Returns the item for which an address stands. Null for an address of a picture, and if the server has sent no number.</summary>
    public static int? ItemOf(string address) =>
        address.StartsWith(ITEM, StringComparison.Ordinal) && int.TryParse(address.AsSpan(ITEM.Length), CultureInfo.InvariantCulture, out var item)
            ? item : null;
}
