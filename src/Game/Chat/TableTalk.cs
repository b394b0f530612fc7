using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>Exchanges messages at the tables, each over the connection of its own table.</summary>
public sealed class TableTalk : PlayerManager<TableTalk>
{
    private readonly Dictionary<long, Speaker> m_Speakers = [];

    /// <summary>
    /// Raised with a table's id and a message that somebody has just said there. Also raised for villagers, whose messages are in no
    /// conversation.
    /// </summary>
    public event Action<string, Message>? Said;

    /// <summary>
    /// Returns the name and picture that a player had when they last spoke at a table, even if they have left the table. Null if they have
    /// never spoken.
    /// </summary>
    public Speaker? SpeakerOf(long userId) => m_Speakers.GetValueOrDefault(userId);

    /// <summary>Returns the name of the conversation's table, with a number if the player sits at several with the same name.</summary>
    public static Text NameOf(Chat chat)
    {
        if (GamesController.Instance.Find($"{chat.ID}") is not { } game) return Text.Key("TABLE_TALK");
        var name = TableFacts.NameOf(game.Tournament);
        BaseGame[] alike = [.. GamesController.Instance.Games.Where(open => open.Tournament.SaloonId == game.Tournament.SaloonId)];
        var number = Array.IndexOf(alike, game) + 1;
        return alike.Length == 1 ? name : Text.By(() => $"{name} {number}");
    }

    /// <summary>Shows a message at its sender's seat without adding it to the conversation.</summary>
    public void SayInPassing(string gameId, Message message)
    {
        if (!MuteList.Instance.IsPlayerMuted(message.Sender)) Said.Raise(gameId, message);
    }

    protected override void OnCreate()
    {
        MessagingManager.Instance.Carriers[Channel.Table] = Send;
        GamesController.Instance.Listen<ChatMessage>(TableChatCommands.RECEIVED, Receive, atOnce: true);
        GamesController.Instance.Listen<ChatMessage>(TableChatCommands.RECEIVED_AT_BLACKJACK, Receive, atOnce: true);
        GamesController.Instance.Listen<ItemSaid>(TableChatCommands.RECEIVED_FROM_OLDER_CLIENT, Receive, atOnce: true);
        Hear(GamesControllerEvents.OnGameStarted, Begin);
        Hear(GamesControllerEvents.OnGameRemoved, Remove);
    }

    private static bool Send(long table, Message message)
    {
        if (GamesController.Instance.Find($"{table}") is not { Table.IsReady: true } game) return false;
        if (IsGreeting(message)) message.Args[TableChatCommands.SAY] = TableChatCommands.HI;
        var command = game.Tournament.Type == TournamentType.Blackjack ? TableChatCommands.SEND_AT_BLACKJACK : TableChatCommands.SEND;
        game.Server.Say(command, new SpokenMessage { Message = message }.ToSocketObject());
        return true;
    }

    internal static bool IsGreeting(Message message) => message.Type == MessageType.Free
        ? LanguageManager.Instance.ContainsTranslation(message.Value, "howdy")
        : ItemManager.Instance.GetItemData(message.ItemId)?.HasTag(ItemTags.HELLO) == true;

    private static void Begin(BaseGame game)
    {
        if (long.TryParse(game.GameId, out var id)) MessagingManager.Instance.GetChat(id, Channel.Table);
    }

    private void Receive(BaseGame game, ChatMessage data)
    {
        var isNumbered = long.TryParse(game.GameId, out var id);
        if (data.Reason.Length > 0 || data.Message is not { } message)
        {
            MessagingManager.Instance.TakeBack(id, Channel.Table, data.Message, data.Reason, data.ChatBanUntil);
            return;
        }
        if (MuteList.Instance.IsPlayerMuted(message.Sender)) return;
        if (game.Table.Seats.Players.FirstOrDefault(player => player.UserID == message.Sender) is { } speaker)
            m_Speakers[message.Sender] = new Speaker(speaker.UserID, speaker.UserName, speaker.UserAvatarURL, speaker.UserLevel) { Seat = speaker.SeatIndex };
        if (isNumbered) MessagingManager.Instance.AddMessage(id, Channel.Table, message);
        Said.Raise(game.GameId, message);
    }

    private void Receive(BaseGame game, ItemSaid said)
    {
        MessageType? type = said.ChatType switch
        {
            "Emoji" => MessageType.Emoticon,
            "ShortText" or "SHORT_TEXT" => MessageType.ShortText,
            "Sticker" => MessageType.Sticker,
            _ => null,
        };
        if (type is not { } known) return;
        var message = new Message($"{said.ItemId}", known) { Sender = said.UserId, Timestamp = TimeManager.Instance.GetLongServerTimeSeconds() };
        Receive(game, new ChatMessage { Message = message });
    }

    private static void Remove(BaseGame game)
    {
        if (long.TryParse(game.GameId, out var id)) MessagingManager.Instance.RemoveChat(id, Channel.Table);
    }
}

/// <summary>The sender of a message, as conversations show them.</summary>
public sealed record Speaker(int UserId, string Name, string Picture, int Level = 0)
{
    public static Speaker Of(PlayerData friend) => new(friend.UserId, friend.NickName, friend.Avatar, friend.Level);

    /// <summary>The speaker's seat on the screen, which decides the colour of their name. Null outside the tables.</summary>
    public int? Seat { get; init; }

    /// <summary>The speaker's role in this conversation, such as their rank in a club. Empty where all speakers are equal.</summary>
    public Text Title { get; init; }

    /// <summary>Whether the speaker has left this conversation for good, such as a former member of a club. Their name is grey.</summary>
    public bool IsGone { get; init; }

    /// <summary>A picture next to the speaker's name; null for most speakers.</summary>
    public string? Mark { get; init; }
}
