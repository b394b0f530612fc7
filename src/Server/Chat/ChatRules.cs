using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Items;

namespace Quillfern.Server.Chat;

/// <summary>What players may say, the same in all conversations.</summary>
public sealed class ChatRules(Services services)
{
    private const int MOST_A_MINUTE = 20;
    private const long MINUTE = 60;

    private readonly Dictionary<int, Queue<long>> m_Said = [];

    public static string Storage => "CREATE TABLE chat_ban (account INTEGER PRIMARY KEY REFERENCES account (id), until INTEGER NOT NULL) STRICT";

    /// <summary>Server seconds until which the player may not write; 0 when he may.</summary>
    public long BanOf(int player) => services.Database.Number($"SELECT until FROM chat_ban WHERE account = {player} AND until > {services.Clock.Seconds}");

    public void Ban(int player, long until) => services.Database.Execute($"INSERT OR REPLACE INTO chat_ban VALUES ({player}, {until})");

    /// <summary>
    /// The line as the others get it; a sticker is used up by it. Null when it isn't taken, with one of the words of <see cref="ChatRefusal"/>,
    /// or without any for what only a broken client would send.
    /// </summary>
    public Message? Take(int player, Message sent, out string why)
    {
        why = BanOf(player) > 0 ? ChatRefusal.BANNED : "";
        if (why.Length > 0 || IsTooFast(player) || Clean(sent) is not { } value) return null;
        if (sent.Type != MessageType.Free && !TryUse(player, sent.ItemId))
        {
            why = ChatRefusal.NOT_OWNED;
            return null;
        }
        return new Message(value, sent.Type) { Sender = player, Timestamp = services.Clock.Seconds };
    }

    /// <summary>A few words or a face, as villagers say them. Null where there is nothing to say.</summary>
    public Message? SmallTalk(Random chance)
    {
        var items = services.Get<ItemsFeature>()?.Catalogue.All.Where(static item => item is { IsEverybodys: true, AppearanceType: AppearanceTypes.CHAT_TEXT or AppearanceTypes.EMOTICON }).ToArray() ?? [];
        if (items.Length == 0) return null;
        var said = items[chance.Next(items.Length)];
        return new($"{said.ItemId}", said.AppearanceType == AppearanceTypes.EMOTICON ? MessageType.Emoticon : MessageType.ShortText);
    }

    private static string? Clean(Message sent) => sent.Type switch
    {
        MessageType.Free => PlainText.Clean(sent.Value) is { Length: > 0 and <= PlainText.MOST + 3 } clean ? clean : null,
        MessageType.ShortText or MessageType.Emoticon or MessageType.Sticker => $"{sent.ItemId}",
        _ => null,
    };

    private bool TryUse(int player, int item)
    {
        if (services.Get<ItemsFeature>() is not { } items || items.Catalogue.Find(item) is not { } thing) return false;
        if (thing.HasTag(ItemTags.CHAT_STICKER)) return services.Purse.TryTake(player, Prize.Item(item));
        return thing.AppearanceType is AppearanceTypes.EMOTICON or AppearanceTypes.CHAT_TEXT && items.Owns(player, item);
    }

    private bool IsTooFast(int player)
    {
        if (!m_Said.TryGetValue(player, out var said)) m_Said[player] = said = [];
        while (said.TryPeek(out var first) && (first <= services.Clock.Seconds - MINUTE || first > services.Clock.Seconds)) said.Dequeue();
        said.Enqueue(services.Clock.Seconds);
        return said.Count > MOST_A_MINUTE;
    }
}
