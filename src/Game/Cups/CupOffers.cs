using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

/// <summary>Leads to a seat at any table with a cup.</summary>
public static class CupOffers
{
    /// <summary>
    /// Offers a seat at a table. If the table has several buy-ins, the one with this price is chosen. If there is none, the player chooses
    /// another one.
    /// </summary>
    /// <param name="table">The kind of table.</param>
    /// <param name="buyIn">The chips that the seat costs.</param>
    /// <param name="friend">The seat that a friend keeps for the player. Null for none.</param>
    public static void Join(Tournament table, long buyIn, KeptSeat? friend = null)
    {
        if (table.Type != TournamentType.SpinAndPlay) PopupManager.Instance.Show(new CupOffer(table) { Friend = friend });
        else if (table.Template.SpinAndPlayConfigs.Index().FirstOrDefault(level => level.Item.Buyin == buyIn) is { Item: not null } level)
            PopupManager.Instance.Show(new SpinOffer(table, level.Index) { Friend = friend });
        else Show(table);
    }

    /// <summary>
    /// Tells players that the offered table has closed, if they wanted to sit down beside a friend or are at another table. Other players see it
    /// in the lobby.
    /// </summary>
    /// <param name="friend">The seat that a friend keeps for the player. Null for none.</param>
    /// <param name="last">The table that the player has just finished, and leaves when the offer closes. Null for none.</param>
    public static void TellClosed(KeptSeat? friend, BaseGame? last)
    {
        if (friend is not null || GamesController.Instance.Games.Any(game => game != last)) TellClosed();
    }

    /// <summary>Tells the player that the table has closed.</summary>
    public static void TellClosed() =>
        PopupManager.Instance.Show(new ErrorMessagePopupParams { Title = Text.Key("GAME_EXPIRED"), Message = Text.Key("game_expired") });

    /// <summary>Returns a destination that leads to a seat at a table, or to the seat that a friend keeps for the player.</summary>
    public static Destination WayTo(Tournament table, KeptSeat? friend, Action sitDown) =>
        friend is null ? SeatChecks.WayTo(table, sitDown) : FriendStatus.WayBeside(friend.Friend, table, friend.GameId, sitDown);

    /// <summary>Offers a seat at a table or, if an event's table takes its place now, at that one.</summary>
    /// <param name="last">The table that the player has just finished, and leaves when the offer closes. Null for none.</param>
    public static void Show(Tournament table, BaseGame? last = null) => ShowExactly(TournamentManager.Instance.GetGameEventTournament(table), last);

    /// <summary>Offers a seat at a table, even if an event's table takes its place in the lobby.</summary>
    /// <inheritdoc cref="Show"/>
    public static void ShowExactly(Tournament table, BaseGame? last = null)
    {
        if (table.Type == TournamentType.SpinAndPlay) PopupManager.Instance.Show(new SpinOffer(table, LevelFor(table), last));
        else PopupManager.Instance.Show(new CupOffer(table, last));
    }

    /// <summary>
    /// Returns the index of the buy-in that suits the player. If they have a ticket, this is the buy-in that the ticket pays for.
    /// </summary>
    public static int LevelFor(Tournament table) =>
        CupTickets.For(table, table.MinBuyin) is null ? TournamentManager.Instance.GetSpinAndPlayRecommendedJackpotID(table) : 0;
}
