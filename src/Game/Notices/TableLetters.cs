using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Notices;

/// <summary>Writes letters about what has happened at one of the player's tables while they play at another one.</summary>
internal sealed class TableLetters : PlayerManager<TableLetters>
{
    protected override void OnCreate() => Hear(GamesControllerEvents.OnTableNews, Announce);

    private static void Announce(BaseGame game, string brief)
    {
        var id = $"{brief} {game.GameId}";
        // The same may have happened at this table before.
        NotificationManager.Instance.RemoveNotification(id);
        NotificationManager.Instance.EnqueueNotification(new Notification
        {
            ID = id,
            Importance = ImportanceLevel.High,
            FireTime = TimeManager.Instance.ServerTime,
            Title = TableFacts.NameOf(game.Tournament),
            Message = Text.Key(brief),
        });
    }
}
