using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Bailout;

/// <summary>Helps players who can't pay for a seat.</summary>
internal static class SeatHelp
{
    /// <summary>
    /// Offers a gift to a player who is nearly broke, otherwise their chips in the tower, chips from the merchant or a smaller buy-in.
    /// Returns false if there is nothing to offer.
    /// </summary>
    public static bool Offer(UnpaidSeat seat)
    {
        var canBuy = ShopManager.Instance.CanBuy(ShopProductCurrencyType.Chips, seat.Range.Least - Wallet.Instance.Chips);
        // A player who would lose their seat can't wait for the next gift. But if they can't buy chips either, waiting is all they can do.
        if (FreeCurrencyManager.Instance.HelpOut(canWait: seat.IsKept is null || !canBuy)) return true;
        var within = seat.Affordable;
        return within == 0 && LeadToTower(seat.Range.Least) || ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, seat.Chosen)
        {
            // The player doesn't sit down with what they pay for a cup.
            IsBuyIn = !seat.Table.IsKnockout,
            IsWanted = seat.IsKept ?? (static () => true),
            Instead = within > 0 ? (Text.Key("TAKE_X", ("AMOUNT", Amounts.Written(within))), () => seat.SitDown(within))
                : !canBuy && GamesController.Instance.LostTable is { } lost ? (Text.Key("LEAVE_THE_TABLE"), lost.RequestLeave)
                : null,
        });
    }

    /// <summary>
    /// Leads the player to their chips in the tower, if these are enough for a seat together with their purse, or are the reason why the
    /// player gets no gift. Returns false if neither is the case, or if the player can't go to the tower.
    /// </summary>
    private static bool LeadToTower(long needed)
    {
        var (owned, inTower, limit) = (Wallet.Instance.Chips, FreeCurrencyManager.ChipsInTower, FreeCurrencyManager.Instance.BailoutLimit);
        var isReason = owned < limit && inTower >= limit;
        if (inTower == 0 || !isReason && owned + inTower < needed || Destinations.To(MissionGroupType.Tower.Destination) is not { } way) return false;
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key("CHIPS_IN_TOWER", ("AMOUNT", Amounts.Written(inTower))),
            ButtonText = Text.Key("TO_THE_TOWER"),
            ButtonAction = way.Go,
            ShowCloseButton = true,
        });
        return true;
    }
}
