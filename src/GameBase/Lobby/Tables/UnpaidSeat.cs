using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>A seat whose chosen buy-in the player can't pay.</summary>
/// <param name="Range">The buy-ins that the table allows.</param>
/// <param name="SitDown">Lets the player sit down with another buy-in.</param>
/// <param name="IsKept">Returns whether the seat is still kept for the player. Null if they have none yet.</param>
public sealed record UnpaidSeat(Tournament Table, BuyInRange Range, long Chosen, Action<long> SitDown, Func<bool>? IsKept)
{
    /// <summary>The largest buy-in that the player can pay. 0 if even the smallest is too much.</summary>
    public long Affordable => Range.Within(Wallet.Instance.Chips);
}
