using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// Tells the player what has happened at one table. If other tables are open, they get a notice that names the table, since a popup would
/// cover their cards there, or the result of a cup. Players who are away there get the popup, which waits until they are back.
/// </summary>
public static class TableNews
{
    /// <param name="brief">The text key of the notice.</param>
    /// <param name="open">Opens the popup.</param>
    public static void Announce(BaseGame game, string brief, Action open)
    {
        if (GamesController.Instance.Games.All(other => other == game || other.Table.Seats.User is { IsAway: true })) open();
        else GamesControllerEvents.OnTableNews.Raise(game, brief);
    }

    /// <summary>
    /// Like <see cref="Announce"/>, for a seat that the player has lost. If it was their last one, the popup waits for the lobby, since the
    /// table is about to disappear.
    /// </summary>
    public static void AnnounceLoss(BaseGame game, string brief, Action open) =>
        Announce(game, brief, GamesController.Instance.Games.All(other => other == game) ? () => PopupManager.Instance.EnqueuePopup(open) : open);
}
