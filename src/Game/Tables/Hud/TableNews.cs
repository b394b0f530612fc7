using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Notices;

namespace Quillfern.Game.Tables;

/// <summary>What has happened at one table. Who plays at others, too, gets a letter that names it: a window would lie over their cards.</summary>
internal static class TableNews
{
    /// <param name="brief">The letter, by its key.</param>
    /// <param name="open">Shows the window.</param>
    public static void Announce(BaseGame game, string brief, Action open)
    {
        if (GamesController.Instance.Games.All(other => other == game || other.IsFinished)) open();
        else NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = $"{brief} {game.GameId}",
            Importance = ImportanceLevel.High,
            FireTime = TimeManager.Instance.ServerTime,
            Title = TableFacts.NameOf(game.Tournament),
            Message = Text.Key(brief),
        });
    }
}
