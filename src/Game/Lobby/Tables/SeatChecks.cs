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

/// <summary>Why a player can't have a seat: a few words for the button, and a longer text for a player who presses it anyway.</summary>
/// <param name="HasHelp">Whether the player is offered help, with chips or with unlocking the table. The button can be pressed
/// then.</param>
public sealed record NoSeat(Text Reason, Text Title, Text Message, bool HasHelp = false);

/// <summary>
/// The rules for whether a player can have a seat. Buttons that lead to a table check these rules, some of them before they can be pressed.
/// When the player joins, the rules are checked again.
/// </summary>
public static class SeatChecks
{
    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>
    /// Returns what keeps the player from a table, apart from a lack of chips. Null if nothing does, or only maintenance, which may already
    /// be over.
    /// </summary>
    /// <param name="gameId">The table at which somebody waits for the player. Empty for any table of the kind.</param>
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

    /// <summary>Returns what keeps the player from a seat with this buy-in. Null if nothing does.</summary>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static NoSeat? WhyNot(Tournament table, long buyIn, string gameId = "") => WhyNot(table, gameId)
        ?? (Wallet.Instance.Chips >= buyIn || CupTickets.For(table, buyIn) is not null ? null : new(
            Text.Key("X_CHIPS", ("AMOUNT", Amounts.Written(buyIn))),
            Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Amounts.Written(Wallet.Instance.Chips)),
                ("REQUIREDCHIPS", Amounts.Written(buyIn))),
            HasHelp: true));

    /// <summary>
    /// Checks a join. If the player has just left another table, only the server can know whether their chips are already back, so the
    /// chips aren't checked.
    /// </summary>
    internal static NoSeat? WhyNot(TournamentRequest request) =>
        WhyNot(request.Tournament, GamesController.Instance.AwaitsChips ? 0 : request.Buyin, request.GameID);

    /// <param name="go">Leads to a seat at the table.</param>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static Destination WayTo(Tournament table, Action go, string gameId = "") =>
        new(go, WhyNot(table, gameId) is { HasHelp: false } why ? why.Reason : (Text?)null);

    /// <summary>Returns whether the player could sit down at a table if they had the chips. If not, this explains why.</summary>
    public static bool IsOpenTo(Tournament table, string gameId = "")
    {
        if (WhyNot(table, gameId) is not { } why) return true;
        PopupManager.Instance.ShowMessage(why.Title, why.Message);
        return false;
    }

    /// <summary>Lets the player sit down with these chips if they can. If not, this explains why, and what they can do instead.</summary>
    /// <param name="isKept">Returns whether the player's seat is still there. Null if they have none yet.</param>
    public static void SitDown(Tournament table, BuyInRange range, long buyIn, Action<long> sitDown, Func<bool>? isKept = null)
    {
        if (isKept is null && !IsOpenTo(table)) return;
        if (Wallet.Instance.Chips < buyIn && CupTickets.For(table, buyIn) is null) ShowNotEnoughChipsPopup(table, range, buyIn, sitDown, isKept);
        else sitDown(buyIn);
    }

    /// <summary>
    /// Leads the player to their chips in the tower, if these are enough for a seat together with their purse, or are the reason why the
    /// player gets no gift. Returns false if neither is the case, or if the player can't go to the tower.
    /// </summary>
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

    /// <summary>
    /// Offers help to a player who can't pay the chosen buy-in: a gift if they are nearly broke, otherwise their chips in the tower, chips
    /// from the merchant or a smaller buy-in.
    /// </summary>
    private static void ShowNotEnoughChipsPopup(Tournament table, BuyInRange range, long chosen, Action<long> sitDown, Func<bool>? isKept)
    {
        // A player who would lose their seat can't wait for the next gift. But if they can't buy chips either, waiting is all they can do.
        if (FreeCurrencyManager.Instance.HelpOut(canWait: isKept is null || ShopManager.Instance.IsTooDear(ShopProductCurrencyType.Chips))) return;
        var owned = Wallet.Instance.Chips;
        var within = range.Within(owned);
        if (within == 0 && LeadToTower(owned, range.Least)) return;
        if (ShopManager.Instance.HelpOut(new OutOfCurrency(ShopProductCurrencyType.Chips, chosen)
        {
            // The player doesn't sit down with what they pay for a cup.
            IsBuyIn = !table.IsKnockout,
            IsWanted = isKept ?? (static () => true),
            Instead = within > 0 ? (Text.Key("TAKE_X", ("AMOUNT", Amounts.Written(within))), () => sitDown(within)) : null,
        })) return;
        if (within > 0)
        {
            // This popup opens over the one with the choice, so that the purse stays in sight when the player returns to the choice.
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
