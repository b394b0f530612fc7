using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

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

    /// <summary>Whether the player has a ticket that pays for a seat with this buy-in.</summary>
    public static bool HasTicket(Tournament table, long buyIn) => Features.Any(feature => feature.HasTicket(table, buyIn));

    /// <summary>
    /// Returns what keeps the player from a table, apart from a lack of chips. Null if nothing does, or only maintenance, which may already
    /// be over.
    /// </summary>
    /// <param name="gameId">The table at which somebody waits for the player. Empty for any table of the kind.</param>
    public static NoSeat? WhyNot(Tournament table, string gameId = "") =>
        gameId.Length > 0 && !SocialLayerManager.Instance.IsUserConnectedToZone && GamesController.Instance.Find(gameId) is null
            ? new(Text.Key("OFFLINE"), Text.Key("CONNECTION_ISSUES"), Text.Key("RE_ESTABLISHING_CONNECTION"))
            : WhyNoSeat(table, gameId);

    private static NoSeat? WhyNoSeat(Tournament table, string gameId)
    {
        if (gameId.Length > 0)
        {
            if (GamesController.Instance.Find(gameId) is not null)
                return new(Text.Key("YOU_PLAY_HERE"), Text.Key("YOU_PLAY_HERE"), Text.Key("ALREADY_AT_TABLE"));
            if (OnlineUsers.Instance.IsFull(gameId)) return new(Text.Key("TABLE_FULL"), Text.Key("TABLE_FULL"), Text.Key("sorry_game_table_is_full"));
        }
        if (!TournamentManager.IsOpenNow(table)) return new(Text.Key("GAME_EXPIRED"), Text.Key("GAME_EXPIRED"), Text.Key("game_expired"));
        if (!GamesController.Instance.HasRoomFor(table))
            return new(Text.Key("ENOUGH_TABLES"), Text.Key("MAX_POKER_TABLES_REACHED"), Text.Key("MAX_POKER_TABLES_REACHED_MESSAGE"));
        if (!table.Locked || HasTicket(table, table.MinBuyin)) return null;
        return new(
            Text.Key("LEVEL_X_REQUIRED", ("LEVEL", Amounts.Written(table.Template.Level))),
            Text.Key("NOT_ENOUGH_LEVEL_TITLE"),
            Text.Key("NOT_ENOUGH_LEVEL_MESSAGE", ("CURRENTLEVEL", Amounts.Written(User.Level)),
                ("REQUIREDLEVEL", Amounts.Written(table.Template.Level))),
            HasHelp: table.Template.UnlockPrice > 0);
    }

    /// <summary>
    /// Returns what keeps the player from a seat with this buy-in. Null if nothing does, or only maintenance, which may already be over.
    /// </summary>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static NoSeat? WhyNot(Tournament table, long buyIn, string gameId = "") => WhyNot(table, gameId) ?? WhyNoChips(table, buyIn);

    private static NoSeat? WhyNoChips(Tournament table, long buyIn) => Wallet.Instance.Chips >= buyIn || HasTicket(table, buyIn) ? null : new(
        Text.Key("X_CHIPS", ("AMOUNT", Amounts.Written(buyIn))),
        Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
        Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Amounts.Written(Wallet.Instance.Chips)), ("REQUIREDCHIPS", Amounts.Written(buyIn))),
        HasHelp: true);

    /// <summary>
    /// Checks a join. If the player has just left another table, only the server can know whether their chips are already back, so the
    /// chips aren't checked. The server also decides about the seat beside a friend if the social connection has broken since the press.
    /// </summary>
    internal static NoSeat? WhyNot(TournamentRequest request) => WhyNoSeat(request.Tournament, request.GameID)
        ?? (GamesController.Instance.AwaitsChips ? null : WhyNoChips(request.Tournament, request.Buyin));

    /// <summary>
    /// Returns the way to a seat at a table, for a button. The way is closed if the player can't have a seat there, unless they lack only
    /// chips or can buy access to the table.
    /// </summary>
    /// <param name="go">Leads to a seat at the table.</param>
    /// <inheritdoc cref="WhyNot(Tournament, string)"/>
    public static Destination WayTo(Tournament table, Action go, string gameId = "") =>
        new(go, WhyNot(table, gameId) is { HasHelp: false } why ? why.Reason : (Text?)null);

    /// <summary>Returns whether the player could sit down at a table if they had the chips. If not, shows a message with the reason.</summary>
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
        if (Wallet.Instance.Chips >= buyIn || HasTicket(table, buyIn))
        {
            sitDown(buyIn);
            return;
        }
        var seat = new UnpaidSeat(table, range, buyIn, sitDown, isKept);
        if (!Features.Any(feature => feature.HelpToSeat(seat))) ShowWhatIsMissing(seat);
    }

    /// <summary>Shows a player whom no feature can help what they are missing, and offers them a smaller buy-in if they can pay it.</summary>
    private static void ShowWhatIsMissing(UnpaidSeat seat)
    {
        var (owned, within) = (Wallet.Instance.Chips, seat.Affordable);
        if (within == 0)
        {
            PopupManager.Instance.Show(new MessagePopupParams
            {
                Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
                Message = Text.Key("NOT_ENOUGH_CHIPS_MESSAGE", ("CURRENTCHIPS", Amounts.Written(owned)),
                    ("REQUIREDCHIPS", Amounts.Written(seat.Range.Least))),
            });
            return;
        }
        // This popup opens over the one with the choice, so that the purse stays in sight when the player returns to the choice.
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key("BUY_IN_BEYOND_PURSE", ("CHOSEN", Amounts.Written(seat.Chosen)), ("MISSING", Amounts.Written(seat.Chosen - owned)),
                ("WITHIN", Amounts.Written(within))),
            YesText = Text.Key("TAKE_X", ("AMOUNT", Amounts.Written(within))),
            NoText = Text.Key("CHOOSE_AGAIN"),
            YesAction = () => seat.SitDown(within),
            IsAboutTable = true,
            ShowsPurse = true,
        });
    }
}
