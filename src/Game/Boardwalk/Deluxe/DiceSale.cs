using Quillfern.Game.Calendar;
using Quillfern.Game.Shop;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>For a few days one pack of dice costs less, and lies where the usual one has lain.</summary>
internal static class DiceSale
{
    /// <summary>Null on most days.</summary>
    public static GameEvent? Running =>
        GameEventsManager.Instance.GetEvents(GameEventKinds.DICE_SALE).FirstOrDefault(static sale => sale.State == GameEventState.Active);

    public static ShopProduct? Pack => Running is { } sale ? ShopManager.Instance.GetProductByPackageId(sale.Data.Replacement) : null;

    /// <summary>The pack that is sold now where another one was.</summary>
    public static ShopProduct InPlaceOf(ShopProduct usual) => Running?.Data.Original == usual.PackageId && Pack is { } cheaper ? cheaper : usual;
}
