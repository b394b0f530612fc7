using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.News;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Collection;

/// <param name="Kind">
/// The kind of items that is shown first: one of <see cref="AppearanceTypes"/>, or the tag of stickers. Null for the kind that the player has
/// seen last. If the inventory has changed since the popup last opened, or it showed another player's collection, these are the pieces.
/// </param>
/// <param name="Others">The collection of another player; null for the player's own.</param>
public sealed record CollectionToSee(string? Kind = AppearanceTypes.TOKEN, OthersCollection? Others = null) : IPopupArguments<CollectionPopup>;

/// <param name="Token">The item number of the other player's piece.</param>
public sealed record OthersCollection(IReadOnlySet<int> Items, int Token)
{
    public bool Has(ItemData item) => item.IsEverybodys || Items.Contains(item.ItemId);
}

/// <summary>
/// A cabinet with pieces, emoticons and stickers on its shelves. Items that the player lacks are pale. The selected item stands in front.
/// </summary>
public sealed class CollectionPopup : BasePopup<CollectionToSee>
{
    private const float WIDTH = 1180;

    private static readonly string[] m_Kinds = [AppearanceTypes.TOKEN, AppearanceTypes.EMOTICON, ItemTags.CHAT_STICKER];

    /// <summary>The icon beside the progress, by kind.</summary>
    private static readonly Dictionary<string, string> m_Icons = new()
    {
        [AppearanceTypes.TOKEN] = "tokens/hat",
        [AppearanceTypes.EMOTICON] = "icons/emoji",
        [ItemTags.CHAT_STICKER] = "stickers/sticker_05_ace",
    };

    private Node m_Page = new();
    private string m_Kind = m_Kinds[0];
    private ItemData? m_Picked;

    /// <summary>How often the inventory had changed when the popup last opened; -1 for another player's collection.</summary>
    private long m_Changes = -1;

    private bool IsOwn => Arguments.Others is null;
    private int Token => Arguments.Others?.Token ?? BoardwalkManager.Instance.BoardwalkData?.TokenID ?? 0;

    protected override IEnumerable<IEvent> Follows => [InventoryEvents.OnInventoryUpdated, BoardwalkEvents.OnDataProcessed];

    protected override Node Build()
    {
        if (!IsRedrawn) Begin();
        // Stickers are used up, so other players' profiles don't list them.
        var tabs = new OptionsSlider(WIDTH, [Text.Key("PIECES"), Text.Key("EMOTICONS"), .. IsOwn ? [Text.Key("STICKERS")] : Array.Empty<Text>()]) { Y = 286 };
        tabs.SetAsSelected(Array.IndexOf(m_Kinds, m_Kind), animated: false, invokeOptionChangedEvents: false);
        tabs.OnSelectedSliderOptionIndexChanged += index => Turn(m_Kinds[index]);
        m_Page = new Node();
        Fill();
        return new PopupPanel(Text.Key("COLLECTION"), Hide) { Size = new Vector2(1300, 850), Y = -18, Content = { tabs, m_Page } };
    }

    private void Begin()
    {
        var changes = IsOwn ? InventoryEvents.OnInventoryUpdated.TimesRaised : -1;
        m_Kind = Arguments.Kind ?? (changes == m_Changes ? m_Kind : m_Kinds[0]);
        (m_Changes, m_Picked) = (changes, null);
    }

    private void Turn(string kind)
    {
        (m_Kind, m_Picked) = (kind, null);
        Fill();
    }

    private void Fill()
    {
        var collection = Arguments.Others is { } others ? new ItemCollection(m_Kind, others.Has) : ItemCollection.OfUser(m_Kind);
        // An item that isn't sold any more may leave the shelves while it is selected.
        m_Picked = Find(m_Picked?.ItemId) ?? Find(Token) ?? collection.Items.FirstOrDefault();
        var (before, shelves) = (m_Page.Find($"Shelves {m_Kind}"), new CollectionShelves(collection, m_Picked, Token, Pick)
        { Name = $"Shelves {m_Kind}", Position = new Vector2(-204, -82) });
        if (before is not null) StateTransfer.Pass(before, shelves);
        m_Page.Clear();
        m_Page.Add(shelves);
        if (m_Picked is { } item) m_Page.Add(Front(item, collection.Has(item)));
        var bar = new ProgressBar(312, 34) { FillPicture = "ui/progress_fill_ink", Position = new Vector2(430, -338), ShowsText = false };
        bar.SetProgress(collection.Collected, collection.Items.Count);
        m_Page.Add(new Image(m_Icons[m_Kind], 52) { Position = new Vector2(240, -344) });
        m_Page.Add(bar);
        m_Page.Add(new Label(Amounts.Percent(collection.Percentage), TextLook.Light, 22) { Name = "CollectedPart", Position = new Vector2(430, -338) });
        m_Page.Add(new Label(Text.Key("X_OF_Y", ("X", $"{collection.Collected}"), ("Y", $"{collection.Items.Count}")), TextLook.DarkBold, 24)
        {
            Position = new Vector2(430, -374),
            MaxWidth = 312,
        });

        ItemData? Find(int? id) => collection.Items.FirstOrDefault(item => item.ItemId == id);
    }

    private void Pick(ItemData item)
    {
        if (item == m_Picked) return;
        m_Picked = item;
        Fill();
    }

    private Frame Front(ItemData item, bool isCollected)
    {
        // The time that is left is written above the item, which makes room for it.
        var showsTime = IsOwn && !isCollected && item.IsLimited;
        var sheet = new Frame("ui/frame_sheet")
        {
            Size = new Vector2(376, 500),
            Position = new Vector2(402, -36),
            Content =
            {
                new Image("fx/rays", 370) { Y = 116, Tint = "#F2C264", Alpha = 0.45f },
                new Image(item.Drawing)
                {
                    Size = new Vector2(showsTime ? 204 : 230),
                    Y = showsTime ? 111 : 124,
                    Grey = isCollected ? 0 : 1,
                    Alpha = isCollected ? 1 : 0.5f,
                },
                new Label(Text.Key(item.LanguageKeyName), TextLook.DarkBold, 36) { Name = "Picked", Y = -22, MaxWidth = 340 },
                new Label(WordsOn(item, isCollected), TextLook.Faint, 24)
                {
                    Y = -82,
                    Size = new Vector2(330, 84),
                    Align = Anchors.Centre,
                    Wraps = true,
                    LineHeight = 1.2f,
                },
            },
        };
        if (IsOwn && !isCollected) AddWay(sheet, item);
        if (showsTime) sheet.Add(new TimeLabel(
            () => Text.Key("ONLY_UNTIL", ("TIME", Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(item.VisibleEndTime)))),
            TextLook.DarkBold, 22)
        { Y = 228, MaxWidth = 340 });
        if (!IsOwn || !isCollected || m_Kind != AppearanceTypes.TOKEN) return sheet;
        var walks = item.ItemId == Token;
        sheet.Add(new Button(walks ? "ui/btn_naked" : "ui/btn_orange", Text.Key(walks ? "IT_WALKS_FOR_YOU" : "TAKE_IT_ALONG"), () => TakeAlong(item), 34)
        { Name = "SelectButton", Size = new Vector2(316, 96), Y = -184 });
        return sheet;
    }

    /// <summary>Adds a button for an item that the player lacks. It sells the item, or leads to where the item can be won.</summary>
    private void AddWay(Node sheet, ItemData item)
    {
        var (words, leave) = WayTo(item);
        var way = new Node { Y = -184, Size = new Vector2(316, 96) };
        way.Add(new Button("ui/btn_naked", Text.Key(item.ShopActive ? "BUY" : words), Go, 34) { Name = "GetButton", Size = new Vector2(316, 96) });
        sheet.Add(way);

        void Go()
        {
            if (item.ShopActive) ChatShop.Sell(item, way, Fill);
            else
            {
                Hide();
                leave();
            }
        }
    }

    /// <summary>Returns the text and the action of a button that leads to where an item can be won.</summary>
    private static (string Words, Action Leave) WayTo(ItemData item) =>
        item.HasTag(ItemTags.TOKEN_REWARD) ? ("TO_THE_BOARD", BoardwalkPopup.Open)
        : item.HasTag(ItemTags.TOKEN_COMMUNITY_REWARD)
            ? (CommunityManager.Instance.CommunityID > 0 ? "TO_MY_CLUB" : "JOIN_A_COMMUNITY", Destinations.To(Announcement.FAIR)?.Go ?? SayClosed)
        : ("OPEN_MISSIONS", static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Usual)));

    /// <summary>
    /// Tells the player that the clubs can't be reached at the moment. Without a social connection, that may take longer.
    /// </summary>
    private static void SayClosed()
    {
        if (SocialLayerManager.Instance.IsUserConnectedToZone)
            PopupManager.Instance.ShowMessage(Text.Key("UNAVAILABLE"), Text.Key("COMMUNITY_UNAVAILABLE"));
        else PopupManager.Instance.ShowMessage(Text.Key("MAINTENANCE"), Text.Key("COMMUNITY_UNAVAILABLE_MAINTENANCE"));
    }

    private Text WordsOn(ItemData item, bool isCollected) =>
        item.IsEverybodys ? Text.Key("IS_EVERYBODYS")
        : item.HasTag(ItemTags.TOKEN_REWARD) ? Text.Key("LIES_IN_BOARD_CHESTS")
        : isCollected && item.HasTag(ItemTags.CHAT_STICKER)
            ? Text.Key("QUANTITY_X", ("AMOUNT", Amounts.Written(InventoryManager.Instance.GetInventoryAmount(item))))
        : !isCollected ? Text.Key(WordsOnSource(item), ("AMOUNT", Amounts.Written(item.ShopPriceValue)))
        : IsOwn ? Text.Key("IS_YOURS")
        : default;

    /// <summary>Returns the key of a text that says where a missing item comes from.</summary>
    private static string WordsOnSource(ItemData item) =>
        item.HasTag(ItemTags.TOKEN_COMMUNITY_REWARD) ? "LIES_IN_CLUB_CHESTS"
        : !item.ShopActive ? "LIES_IN_WEEKLY_CHEST"
        : (item.AppearanceType == AppearanceTypes.TOKEN, item.Price.Type == Prize.CHIPS) switch
        {
            (true, true) => "SOLD_HERE_CHIPS",
            (true, false) => "SOLD_HERE",
            (false, true) => "SOLD_IN_TALK_CHIPS",
            _ => "SOLD_IN_TALK",
        };

    private void TakeAlong(ItemData token)
    {
        // The server may still be changing the piece that the player has chosen before.
        if (InventoryManager.Instance.IsOpeningItem) return;
        if (token.ItemId != Token) _ = BoardwalkManager.Instance.ChooseToken(token);
        Hide();
    }
}
