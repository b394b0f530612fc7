using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

public static class ChatExhibits
{
    private const int MARIGOLD = 2001, OSKAR = 2002, CAGRI = 2004;
    private static readonly string[] m_Texts =
        ["SAY_NICE_HAND", "SAY_THANK_YOU", "SAY_GOOD_LUCK", "SAY_ONE_MORE_ROUND", "SAY_THAT_WAS_CLOSE", "SAY_TEA_IS_READY"];

    private const string STICKER = "5202", EMOTICON = "5001";

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("ChatPopup", Build,
            Showing("Private", static () => new ChatOpening()),
            Showing("Stickers", static () => new ChatOpening(ShowsPages: true)),
            new ExhibitState("Too fast", static node =>
            {
                Popups(node).Show(new ChatOpening());
                var chat = MessagingManager.Instance.GetChat(MARIGOLD, Channel.Private);
                while (chat.MayWriteNow()) { }
            }),
            new ExhibitState("Nobody yet", static node =>
            {
                foreach (var chat in MessagingManager.Instance.GetChatsByChannel(Channel.Private))
                    MessagingManager.Instance.RemoveChat(chat.ID, Channel.Private);
                Popups(node).Show(new ChatOpening());
            })),
        new("MutedPlayersPopup", Build,
            new ExhibitState("Two", static node =>
            {
                MuteList.Instance.Apply(
                [
                    new() { UserId = MARIGOLD, Nickname = "Marigold", AvatarUrl = "art/avatars/avatar_01_nana" },
                    new() { UserId = OSKAR, Nickname = "Oskar V.", AvatarUrl = "art/avatars/avatar_02_captain" },
                ]);
                Popups(node).Show<MutedPlayersPopup>();
            }),
            new ExhibitState("Nobody", static node =>
            {
                MuteList.Instance.Apply([]);
                Popups(node).Show<MutedPlayersPopup>();
            })),
        new("ChatPages", Build, new ExhibitState("At a table", static node => node.Add(new ChatPages(new Vector2(432, 346), static _ => { })))),
        new("Table talk", BuildTable,
            new ExhibitState("Quick chat", static node => node.AddComponent(new RunOnStart(node.Find<QuickChat>().Single().Toggle))),
            new ExhibitState("To buy", static node => node.AddComponent(new RunOnStart(() =>
            {
                node.Find<QuickChat>().Single().Toggle();
                // Waits until the panel has stopped moving.
                node.DelayedAction(() => node.Find<ChatItem>().First(static item => item.Name == $"Say {ItemIds.SHORT_TEXTS + 4}").Press(), 0.55f);
            }))),
            new ExhibitState("Balloons", static node => node.GetComponent<SampleTable>()!.PlayFrom(TableExhibits.SHOWDOWN, () => Talk(node)))),
    ];

    private static Node BuildTable()
    {
        Build();
        var game = TableExhibits.All[0].Build();
        game.Add(new QuickChat((BaseGame)game));
        return game;
    }

    private static void Talk(Node table)
    {
        Message[] lines =
        [
            new("Good luck!", MessageType.Free),
            new(STICKER, MessageType.Sticker),
            new(EMOTICON, MessageType.Emoticon),
            new("I never bluff on Sundays, dear neighbours", MessageType.Free),
        ];
        foreach (var (i, seat) in table.Find<PokerPlayerView>().Index())
            TableTalkView.Show(((BaseGame)table).View, new Message(lines[i % 4].Value, lines[i % 4].Type) { Sender = seat.Player.UserID });
    }

    private static Node Build()
    {
        var node = FriendsExhibits.All[0].Build();
        TagManager.Instance.HandleTags([new TagData { TagId = 1, Name = ItemTags.CHAT_STICKER }]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList =
            [
                .. Enumerable.Range(0, 12).Select(static i => Thing(ItemIds.EMOTICONS + i, AppearanceTypes.EMOTICON, $"EMOTICON_{i}", Named("emoticons", i))),
                .. m_Texts.Select(static (text, i) => Thing(ItemIds.SHORT_TEXTS + i, AppearanceTypes.CHAT_TEXT, text, "")),
                .. Enumerable.Range(0, 8).Select(static i => Thing(ItemIds.STICKERS + i, "", $"STICKER_{i}", Named("stickers", i))),
            ],
            Inventory = [.. Enumerable.Range(0, 5).Select(static i => new OwnedItem { ItemId = ItemIds.STICKERS + i, Amount = 12 - 2 * i })],
        });
        // The exhibit's messages are sent around noon, so that those of the last minutes are always from today.
        var now = new DateTimeOffset(PlayerDays.Today.AddHours(12)).ToUnixTimeSeconds();
        Write(MARIGOLD, now,
            Line(MARIGOLD, now - 90_000, "That was a lovely hand, dear."), Line(MARIGOLD, now - 89_990, STICKER, MessageType.Sticker),
            Line(MARIGOLD, now - 300, "Shall we play tonight? I'll keep you a seat at Fernhill Green until eight."),
            Line(UserManager.Instance.Information.UserID, now - 100, "On my way!"));
        Write(CAGRI, 0, Line(CAGRI, now - 5_000, EMOTICON, MessageType.Emoticon));
        Write(OSKAR, 0, [.. Enumerable.Range(0, 12).Select(i => Line(OSKAR, now - 172_800 + i, "Arr, that river card! <size=300>"))]);
        return node;
    }

    private static string Named(string folder, int i) => "art/" + folder + "/" + Path.GetFileNameWithoutExtension(m_Drawings[folder][i]);

    private static readonly Dictionary<string, string[]> m_Drawings = new()
    {
        ["emoticons"] =
        [
            "emo_01_laugh", "emo_02_wink", "emo_03_love", "emo_04_cool", "emo_05_poker", "emo_06_think",
            "emo_07_sweat", "emo_08_shock", "emo_09_cry", "emo_10_angry", "emo_11_sleep", "emo_12_rich",
        ],
        ["stickers"] =
        [
            "sticker_01_aces", "sticker_02_applause", "sticker_03_rolled_up", "sticker_04_asleep",
            "sticker_05_ace", "sticker_06_shrug", "sticker_07_letter", "sticker_08_flutter",
        ],
    };

    private static ItemData Thing(int id, string kind, string name, string picture) => new()
    {
        ItemId = id,
        Type = kind.Length > 0 ? ItemTypes.APPEARANCE : ItemTypes.CONSUMABLE,
        AppearanceType = kind,
        LanguageKeyName = name,
        ImageUrl = picture,
        ShopActive = true,
        ShopPriceValue = id % 5 == 0 ? 40 : kind.Length > 0 ? 0 : 8,
        ShopPriceType = 1,
        Tags = kind.Length > 0 ? [] : [1],
    };

    private static void Write(long friend, long readAt, params Message[] lines) =>
        MessagingManager.Instance.ReplaceChat(Channel.Private, friend, readAt, lines);

    private static Message Line(long sender, long at, string value, MessageType type = MessageType.Free) =>
        new(value, type) { Sender = sender, Timestamp = at };

    private static PopupLayer Popups(Node node) => (PopupLayer)node.Children[1];

    private static ExhibitState Showing(string name, Func<ChatOpening> opening) => new(name, node =>
    {
        Popups(node).Show(opening());
        node.AddComponent(new RunOnStart(() => ShowInput(node)));
    });

    /// <summary>Shows the input field of a conversation. Exhibits have no connection, and a message about that would replace the field.</summary>
    internal static void ShowInput(Node node)
    {
        node.Find<ChatVeil>().First().Destroy();
        var input = node.Find<ChatInput>().First();
        (input.Interactable, input.Reason) = (true, "");
    }
}
