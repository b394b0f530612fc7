using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Tables;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>Shows what is said at the tables, and adds the panel with which the player answers.</summary>
internal sealed class TableTalkView : PlayerManager<TableTalkView>
{
    /// <summary>Opens or closes the <see cref="QuickChat"/> panel of the table on the screen.</summary>
    public static void ToggleQuickChat()
    {
        if (GamesController.Instance.Active?.View?.Find<QuickChat>().FirstOrDefault() is { } chat) chat.Toggle();
    }

    protected override void OnCreate()
    {
        TableTalk.Instance.Said += static (gameId, message) => Show(GamesController.Instance.Find(gameId)?.View, message);
        Hear(GamesControllerEvents.OnGameStarted, Begin);
    }

    private static void Begin(BaseGame game)
    {
        if (!game.Tournament.IsTutorial) game.View?.Add(new QuickChat(game));
    }

    /// <summary>Shows a message at the seat of its sender.</summary>
    internal static void Show(Node? table, Message message)
    {
        if (table?.Find<PokerPlayerView>().FirstOrDefault(seat => seat.Player.UserID == message.Sender) is not { } seat) return;
        // The player's own cards lie to the right of their face, so the balloon appears on the left.
        if (seat.Find<PlayerChatView>().FirstOrDefault() is not { } balloon)
            seat.Add(balloon = new PlayerChatView(seat.X > 0 || seat.Player.IsClientUser ? -1 : 1));
        balloon.Show(message);
    }
}
