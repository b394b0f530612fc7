using Quillfern.Game.Shop;
using Quillfern.GameBase.Calendar;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>A sale that lasts some days: a cheaper pack of dice takes the place of the usual one.</summary>
internal static class DiceSale
{
    /// <summary>The current sale. Null while there is none.</summary>
    public static GameEvent? Running =>
        GameEventsManager.Instance.GetEvents(GameEventKinds.DICE_SALE).FirstOrDefault(static sale => sale.State == GameEventState.Active);

    public static ShopProduct? Pack => Running is { } sale ? ShopManager.Instance.GetProductByPackageId(sale.Data.Replacement) : null;

    /// <summary>Returns the pack that is sold now in place of the usual one; without a sale, the usual one itself.</summary>
    public static ShopProduct InPlaceOf(ShopProduct usual) => Running?.Data.Original == usual.PackageId && Pack is { } cheaper ? cheaper : usual;
}
