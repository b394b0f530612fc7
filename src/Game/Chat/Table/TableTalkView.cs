using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>Shows what is said at the tables, and adds the panel with which the player answers.</summary>
internal sealed class TableTalkView : PlayerManager<TableTalkView>
{
    /// <summary>Seconds after a message in which the talk opens again for a player who goes on writing.</summary>
    private const double GOES_ON = 5;

    /// <summary>The talk that opens again when the player goes on writing, and until when. Null if none does.</summary>
    private (Chat Talk, double Until)? m_Last;

    /// <summary>
    /// Opens or closes the <see cref="QuickChat"/> panel of the table on the screen. Closes the talk, which would cover the panel in tall
    /// windows.
    /// </summary>
    public static void ToggleQuickChat()
    {
        PopupManager.Instance.Hide<ChatPopup>();
        if (GamesController.Instance.Active?.View?.Find<QuickChat>().FirstOrDefault() is { } chat) chat.Toggle();
    }

    protected override void OnCreate()
    {
        TableTalk.Instance.Said += static (gameId, message) => Show(GamesController.Instance.Find(gameId)?.View, message);
        Hear(GamesControllerEvents.OnGameStarted, Begin);
        Hear(Stage.Current.Keyboard.Unwritten, GoOn);
    }

    /// <summary>
    /// Called when the talk has closed because the player has sent a message. If they go on writing, it opens again and gets their letters.
    /// </summary>
    public void AwaitMore(Chat talk) => m_Last = (talk, Stage.Current.Time.Real + GOES_ON);

    private void GoOn(string text)
    {
        // Space may be meant for something else.
        if (m_Last is not var (talk, until) || string.IsNullOrWhiteSpace(text)) return;
        if (Stage.Current.Time.Real > until || GamesController.Instance.Active?.GameId != $"{talk.ID}" || PopupManager.Instance.TopInSight is not null) return;
        // A player who closes the talk themselves has finished writing.
        m_Last = null;
        PopupManager.Instance.Show(new ChatOpening(talk));
        Stage.Current.Keyboard.AwaitField();
    }

    private static void Begin(BaseGame game)
    {
        if (!game.Tournament.IsTutorial) game.View?.Add(new QuickChat(game));
    }

    /// <summary>Shows a message at the seat of its sender.</summary>
    internal static void Show(TableView? table, Message message)
    {
        if (table?.Seats.FirstOrDefault(seat => seat.Player.UserID == message.Sender) is not { } seat) return;
        // The player's own cards lie to the right of their face, so the balloon appears on the left.
        if (seat.Find<PlayerChatView>().FirstOrDefault() is not { } balloon)
            seat.Add(balloon = new PlayerChatView(seat.X > 0 || seat.Player.IsClientUser ? -1 : 1));
        balloon.Show(message);
    }
}
