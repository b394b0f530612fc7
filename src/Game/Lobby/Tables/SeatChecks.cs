using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Bailout;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>What a player needs for a seat, and what he is told when he hasn't got it.</summary>
public static class SeatChecks
{
    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>What keeps the player from a seat for so much: a level or chips. Null when nothing does.</summary>
    public static Text? MissingFor(Tournament table, long buyIn) =>
        table.Locked ? Text.Key("LEVEL_X", ("LEVEL", Written(table.Template.Level)))
        : Wallet.Instance.Chips < buyIn ? Text.Key("X_CHIPS", ("AMOUNT", Written(buyIn)))
        : (Text?)null;

    /// <summary>Whether the player's level is high enough for a table. If it isn't, he is told so before he has chosen anything.</summary>
    public static bool IsOpenTo(Tournament table)
    {
        if (table.Locked) ShowNotEnoughLevelPopup(table.Template.Level);
        return !table.Locked;
    }

    /// <summary>Sits down with so many chips, if the player can. If not, he is told why, and what he can do instead.</summary>
    /// <param name="isKept">Whether the seat is still there, where one waits for him.</param>
    public static void SitDown(Tournament table, BuyInRange range, long buyIn, Action<long> sitDown, Func<bool>? isKept = null)
    {
        if (!IsOpenTo(table)) return;
        if (Wallet.Instance.Chips < buyIn) ShowNotEnoughChipsPopup(range, buyIn, sitDown, isKept ?? (static () => true));
        else sitDown(buyIn);
    }

    private static string Written(long amount) => Amounts.StringFormatCurrencyWithoutSymbol(amount);

    private static void ShowNotEnoughLevelPopup(int required) => PopupManager.Instance.Show(new MessagePopupParams
    {
        Title = Text.Key("NOT_ENOUGH_LEVEL_TITLE"),
        Message = Text.Key(
            "NOT_ENOUGH_LEVEL_MESSAGE",
            ("CURRENTLEVEL", User.Level.ToString(CultureInfo.InvariantCulture)), ("REQUIREDLEVEL", required.ToString(CultureInfo.InvariantCulture))),
    });

    /// <summary>Who is nearly broke is offered some chips, everybody else what the merchant has, and a smaller buy-in if he has enough for the table.</summary>
    private static void ShowNotEnoughChipsPopup(BuyInRange range, long chosen, Action<long> sitDown, Func<bool> isKept)
    {
        if (FreeCurrencyManager.Instance.CanShowBailout)
        {
            PopupManager.Instance.Show(new BailoutOffer(FreeCurrencyManager.Instance.BailoutLimit));
            return;
        }
        var owned = Wallet.Instance.Chips;
        var within = range.Within(owned);
        if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, chosen)
        {
            IsBuyIn = true,
            IsWanted = isKept,
            Instead = within > 0 ? (Text.Key("TAKE_X", ("AMOUNT", Written(within))), () => sitDown(within)) : null,
        })) return;
        if (within > 0)
        {
            // Over the popup that he has chosen in, so that his purse stays in sight when he goes back to it.
            PopupManager.Instance.ActivePopupManager.Show(new DecisionPopupParams
            {
                Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
                Message = Text.Key("BUY_IN_BEYOND_PURSE", ("CHOSEN", Written(chosen)), ("MISSING", Written(chosen - owned)), ("WITHIN", Written(within))),
                YesText = Text.Key("TAKE_X", ("AMOUNT", Written(within))),
                NoText = Text.Key("CHOOSE_AGAIN"),
                YesAction = () => sitDown(within),
                ShowsPurse = true,
            });
            return;
        }
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Written(owned)), ("REQUIREDCHIPS", Written(range.Least))),
        });
    }
}
