using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Bailout;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>What a player needs for a seat, and what he is told when he hasn't got it.</summary>
public static class SeatChecks
{
    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>Whether he can sit down with so many chips. If not, he is told why.</summary>
    public static bool Pass(Tournament table, long buyIn)
    {
        if (table.Locked) ShowNotEnoughLevelPopup(table.Template.Level);
        else if (Wallet.Instance.Chips < buyIn) ShowNotEnoughChipsPopup(buyIn);
        else return true;
        return false;
    }

    private static void ShowNotEnoughLevelPopup(int required) => PopupManager.Instance.Show(new MessagePopupParams
    {
        Title = Text.Key("NOT_ENOUGH_LEVEL_TITLE"),
        Message = Text.Key(
            "NOT_ENOUGH_LEVEL_MESSAGE",
            ("CURRENTLEVEL", User.Level.ToString(CultureInfo.InvariantCulture)), ("REQUIREDLEVEL", required.ToString(CultureInfo.InvariantCulture))),
    });

    /// <summary>Who is nearly broke is offered some chips instead.</summary>
    private static void ShowNotEnoughChipsPopup(long required)
    {
        if (FreeCurrencyManager.Instance.CanShowBailout)
        {
            PopupManager.Instance.Show(new BailoutOffer(FreeCurrencyManager.Instance.BailoutLimit));
            return;
        }
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key(
                "NOT_ENOUGH_CHIPS_MESSAGE",
                ("CURRENTCHIPS", Amounts.StringFormatCurrencyWithoutSymbol(Wallet.Instance.Chips)),
                ("REQUIREDCHIPS", Amounts.StringFormatCurrencyWithoutSymbol(required))),
        });
    }
}
