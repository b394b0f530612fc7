using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Items;

namespace Quillfern.Server.Chat;

/// <summary>Decides what players may write. The rules are the same in all chats.</summary>
public sealed class ChatRules(Services services)
{
    private readonly Dictionary<int, TalkPace> m_Paces = [];

    public static string Storage => "CREATE TABLE chat_ban (account INTEGER PRIMARY KEY REFERENCES account (id), until INTEGER NOT NULL) STRICT";

    /// <summary>Returns until when the player may not write, in server seconds; 0 if they may.</summary>
    public long BanOf(int player) => services.Database.Number($"SELECT until FROM chat_ban WHERE account = {player} AND until > {services.Clock.Seconds}");

    public void Ban(int player, long until) => services.Database.Execute($"INSERT OR REPLACE INTO chat_ban VALUES ({player}, {until})");

    /// <summary>
    /// Checks a message, and returns it as its readers will get it. A sticker in the message is used up. Null if the message is refused,
    /// with a reason from <see cref="ChatRefusal"/>; the reason is empty for a message that only a faulty client would send.
    /// </summary>
    public Message? Accept(int player, Message sent, out string why)
    {
        why = "";
        if (Clean(sent) is not { } value) return null;
        why = BanOf(player) > 0 ? ChatRefusal.BANNED
            : !PaceOf(player).Pass(services.Clock.Steady.TotalSeconds) ? ChatRefusal.TOO_FAST
            : sent.Type != MessageType.Free && !TryUse(player, sent.ItemId) ? ChatRefusal.NOT_OWNED
            : "";
        return why.Length > 0 ? null : new Message(value, sent.Type) { Sender = player, Timestamp = services.Clock.Seconds };
    }

    /// <summary>Returns a short text or an emoticon for a villager to send. Null if none fits.</summary>
    /// <param name="fits">Whether a villager could say this now; null if everything fits.</param>
    public Message? SmallTalk(Random chance, Func<ItemData, bool>? fits = null)
    {
        var items = services.Get<ItemsFeature>()?.Catalogue.All
            .Where(item =>
                item is { IsEverybodys: true, AppearanceType: AppearanceTypes.CHAT_TEXT or AppearanceTypes.EMOTICON } && (fits is null || fits(item)))
            .ToArray() ?? [];
        if (items.Length == 0) return null;
        var said = items[chance.Next(items.Length)];
        return new($"{said.ItemId}", said.AppearanceType == AppearanceTypes.EMOTICON ? MessageType.Emoticon : MessageType.ShortText);
    }

    private static string? Clean(Message sent) => sent.Type switch
    {
        MessageType.Free => PlainText.Line(sent.Value) is { Length: > 0 } line ? line : null,
        MessageType.ShortText or MessageType.Emoticon or MessageType.Sticker => $"{sent.ItemId}",
        _ => null,
    };

    private bool TryUse(int player, int item)
    {
        if (services.Get<ItemsFeature>() is not { } items || items.Catalogue.Find(item) is not { } thing) return false;
        if (thing.HasTag(ItemTags.CHAT_STICKER)) return services.Purse.TryTake(player, Prize.Item(item));
        return thing.AppearanceType is AppearanceTypes.EMOTICON or AppearanceTypes.CHAT_TEXT && items.Owns(player, item);
    }

    private TalkPace PaceOf(int player)
    {
        if (!m_Paces.TryGetValue(player, out var pace)) m_Paces[player] = pace = new(TalkPace.PATIENT_SPAN);
        return pace;
    }
}
