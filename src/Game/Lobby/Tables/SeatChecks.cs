using Quillfern.Engine.Ui;
using Quillfern.Game.Bailout;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Cups;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Shop;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>Why a seat can't be had: in a few words for a button, and for who has asked all the same.</summary>
/// <param name="HasHelp">Whoever asks is helped: with chips, or with the table itself. So he may ask.</param>
public sealed record NoSeat(Text Reason, Text Title, Text Message, bool HasHelp = false);

/// <summary>
/// What a player needs for a seat: there is no other rule for it. Whatever leads to a table asks here before it can be pressed, and the join
/// itself asks again.
/// </summary>
public static class SeatChecks
{
    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>What keeps the player from a table, however many chips he has. Null when nothing does.</summary>
    /// <param name="gameId">Where somebody waits for him; empty for any table of the kind.</param>
    public static NoSeat? WhyNot(Tournament table, string gameId = "")
    {
        if (gameId.Length > 0)
        {
            if (GamesController.Instance.Find(gameId) is not null)
                return new(Text.Key("YOU_PLAY_HERE"), Text.Key("YOU_PLAY_HERE"), Text.Key("ALREADY_AT_TABLE"));
            if (!SocialLayerManager.Instance.IsUserConnectedToZone)
                return new(Text.Key("OFFLINE"), Text.Key("CONNECTION_ISSUES"), Text.Key("RE_ESTABLISHING_CONNECTION"));
            if (OnlineUsers.Instance.IsFull(gameId)) return new(Text.Key("TABLE_FULL"), Text.Key("TABLE_FULL"), Text.Key("sorry_game_table_is_full"));
        }
        if (!TournamentManager.IsOpenNow(table)) return new(Text.Key("GAME_EXPIRED"), Text.Key("GAME_EXPIRED"), Text.Key("game_expired"));
        if (!GamesController.Instance.HasRoomFor(table))
            return new(Text.Key("ENOUGH_TABLES"), Text.Key("MAX_POKER_TABLES_REACHED"), Text.Key("MAX_POKER_TABLES_REACHED_MESSAGE"));
        if (!table.Locked || CupTickets.For(table, table.MinBuyin) is not null) return null;
        return new(
            Text.Key("OPENS_AT_LEVEL_X", ("LEVEL", Amounts.Written(table.Template.Level))),
            Text.Key("NOT_ENOUGH_LEVEL_TITLE"),
            Text.Key("NOT_ENOUGH_LEVEL_MESSAGE", ("CURRENTLEVEL", Amounts.Written(User.Level)),
                ("REQUIREDLEVEL", Amounts.Written(table.Template.Level))),
            HasHelp: table.Template.UnlockPrice > 0);
    }

    /// <summary>What keeps the player from a seat for so much.</summary>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static NoSeat? WhyNot(Tournament table, long buyIn, string gameId = "") => WhyNot(table, gameId)
        ?? (Wallet.Instance.Chips >= buyIn || CupTickets.For(table, buyIn) is not null ? null : new(
            Text.Key("X_CHIPS", ("AMOUNT", Amounts.Written(buyIn))),
            Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Amounts.Written(Wallet.Instance.Chips)),
                ("REQUIREDCHIPS", Amounts.Written(buyIn))),
            HasHelp: true));

    /// <summary>Asked by the join itself. What is still on its way home from another table only the server knows.</summary>
    internal static NoSeat? WhyNot(TournamentRequest request) =>
        WhyNot(request.Tournament, GamesController.Instance.AwaitsChips ? 0 : request.Buyin, request.GameID);

    /// <param name="go">Leads to a seat there.</param>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static Destination WayTo(Tournament table, Action go, string gameId = "") =>
        new(go, WhyNot(table, gameId) is { HasHelp: false } why ? why.Reason : (Text?)null);

    /// <summary>Whether the player can sit down at a table, if he has the chips. If not, he is told why before he has chosen anything.</summary>
    public static bool IsOpenTo(Tournament table, string gameId = "")
    {
        if (WhyNot(table, gameId) is not { } why) return true;
        PopupManager.Instance.ShowMessage(why.Title, why.Message);
        return false;
    }

    /// <summary>Sits down with so many chips, if the player can. If not, he is told why, and what he can do instead.</summary>
    /// <param name="isKept">Whether the seat is still there, where the player has one already.</param>
    public static void SitDown(Tournament table, BuyInRange range, long buyIn, Action<long> sitDown, Func<bool>? isKept = null)
    {
        if (isKept is null && !IsOpenTo(table)) return;
        if (Wallet.Instance.Chips < buyIn && CupTickets.For(table, buyIn) is null) ShowNotEnoughChipsPopup(range, buyIn, sitDown, isKept);
        else sitDown(buyIn);
    }

    /// <summary>Shows the player their chips in the tower, if these are enough for a seat or the reason why the house doesn't help out.</summary>
    private static bool LeadToTower(long owned, long needed)
    {
        var (inTower, limit) = (FreeCurrencyManager.ChipsInTower, FreeCurrencyManager.Instance.BailoutLimit);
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

    /// <summary>Who is nearly broke is offered some chips, everybody else what the merchant has, and a smaller buy-in if he has enough for the table.</summary>
    private static void ShowNotEnoughChipsPopup(BuyInRange range, long chosen, Action<long> sitDown, Func<bool>? isKept)
    {
        // Who has a seat to lose can't wait.
        if (isKept is null ? FreeCurrencyManager.Instance.CanShowBailout : FreeCurrencyManager.Instance.IsBailoutOpen)
        {
            PopupManager.Instance.Show(new BailoutOffer(FreeCurrencyManager.Instance.BailoutLimit));
            return;
        }
        var owned = Wallet.Instance.Chips;
        var within = range.Within(owned);
        if (within == 0 && LeadToTower(owned, range.Least)) return;
        if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, chosen)
        {
            IsBuyIn = true,
            IsWanted = isKept ?? (static () => true),
            Instead = within > 0 ? (Text.Key("TAKE_X", ("AMOUNT", Amounts.Written(within))), () => sitDown(within)) : null,
        })) return;
        if (within > 0)
        {
            // Over the popup that he has chosen in, so that his purse stays in sight when he goes back to it.
            PopupManager.Instance.ActivePopupManager.Show(new DecisionPopupParams
            {
                Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
                Message = Text.Key("BUY_IN_BEYOND_PURSE", ("CHOSEN", Amounts.Written(chosen)), ("MISSING", Amounts.Written(chosen - owned)),
                    ("WITHIN", Amounts.Written(within))),
                YesText = Text.Key("TAKE_X", ("AMOUNT", Amounts.Written(within))),
                NoText = Text.Key("CHOOSE_AGAIN"),
                YesAction = () => sitDown(within),
                ShowsPurse = true,
            });
            return;
        }
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Amounts.Written(owned)),
                ("REQUIREDCHIPS", Amounts.Written(range.Least))),
        });
    }
}
