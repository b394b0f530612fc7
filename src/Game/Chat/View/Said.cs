using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>Describes a message of any type as text or picture.</summary>
internal static class Said
{
    public static bool IsOwn(Message message) => UserManager.Instance.IsUser(message.Sender);

    public static ItemData? ItemOf(Message message) => message.ItemId > 0 ? ItemManager.Instance.GetItemData(message.ItemId) : null;

    /// <summary>Returns the drawing of an emoticon or a sticker. Null for texts, and for items without a drawing.</summary>
    public static Picture? PictureOf(Message message) => message.Type is MessageType.Emoticon or MessageType.Sticker ? PictureOf(ItemOf(message)) : null;

    public static Picture? PictureOf(ItemData? item) => item is { ImageUrl.Length: > 0 } ? Stage.Current.Host.Pictures[item.Drawing] : null;

    /// <summary>Returns the text of a message. What players write is shown as plain text. Empty for pictures and unknown items.</summary>
    public static Text WordsOf(Message message) => message.Type switch
    {
        MessageType.Free => message.Value,
        MessageType.ShortText when ItemOf(message) is { } item => Text.Key(item.LanguageKeyName),
        _ => "",
    };

    /// <summary>Describes a message in a few words, for the outside of a letter.</summary>
    public static Text Summary(Message message) => message.Type switch
    {
        MessageType.Sticker or MessageType.Emoticon when IsOwn(message) && ItemOf(message) is { } item =>
            Text.Key("YOU_SAID", ("WORDS", Text.Key(item.LanguageKeyName))),
        MessageType.Sticker => Text.Key("SENT_A_STICKER"),
        MessageType.Emoticon => Text.Key("SENT_AN_EMOTICON"),
        _ when IsOwn(message) => Text.Key("YOU_SAID", ("WORDS", $"{WordsOf(message)}")),
        _ => WordsOf(message),
    };
}
