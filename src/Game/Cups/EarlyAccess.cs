using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

/// <summary>Sells a table with cups to a player whose level is too low for it.</summary>
/// <param name="table">The kind of table.</param>
/// <param name="friend">The seat that a friend keeps for the player. Null for none.</param>
/// <param name="bought">Called when the table is open to the player.</param>
internal sealed class EarlyAccess(Tournament table, KeptSeat? friend, Action bought)
{
    /// <summary>Raised when the player can't have a seat at the table now, so that the question makes no sense.</summary>
    private readonly Event m_Closed = new();

    private DestinationButton? m_Button;

    /// <summary>Called when the player has agreed to the price.</summary>
    public Action? Buying { get; init; }

    /// <summary>Whether the player's level is too low, but they can unlock the table with board money.</summary>
    public static bool IsFor(Tournament table) => table is { Locked: true, Template.UnlockPrice: > 0 } && CupTickets.For(table, table.MinBuyin) is null;

    public DestinationButton MakeButton(Vector2 size, Vector2 place) => m_Button =
        new("ui/btn_orange", Amounts.Written(table.Template.UnlockPrice), Way, 44)
        {
            Name = "BuyUnlockButton",
            OpenIcon = "icons/board_money",
            Follows = [.. friend is null ? [] : FriendStatus.Changes, TournamentManager.Instance.Changed],
            Size = size,
            Position = place,
        };

    /// <summary>Returns the way to a seat, and closes the question if there is none.</summary>
    private Destination Way()
    {
        var way = CupOffers.WayTo(table, friend, AskToBuy);
        if (way.Closed is not null) m_Closed.Raise();
        return way;
    }

    private void AskToBuy()
    {
        var price = table.Template.UnlockPrice;
        if (UserManager.Instance.Information.HalvestraMoney < price)
        {
            if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.HalvestraMoney, price))) return;
            PopupManager.Instance.ShowMessage(Text.Key("NOT_ENOUGH_HMONEY_TITLE"), Text.Key("THIS_COSTS_X", ("AMOUNT", Amounts.Written(price))));
            return;
        }
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("UNLOCK_TOURNAMENT_TITLE"),
            Message = Text.Key("UNLOCK_TOURNAMENT_MESSAGE", ("NAME", TableFacts.NameOf(table)), ("AMOUNT", Amounts.Written(price)),
                ("BUYIN", Amounts.Written(table.MinBuyin))),
            YesAction = () =>
            {
                if (table.Locked && Way().Closed is null) _ = m_Button!.Locked(Buy);
            },
            ClosesWith = m_Closed,
        });
    }

    private async Task Buy()
    {
        var button = m_Button!;
        Buying?.Invoke();
        if (await TournamentManager.Instance.BuyUnlock(table))
        {
            bought();
            PopupManager.Instance.IgnoreLatePress();
        }
        else if (!button.IsDestroyed) button.TweenShake();
    }
}
