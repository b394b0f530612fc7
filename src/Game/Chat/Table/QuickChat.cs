using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>
/// A panel above the round button with the smile. It contains emoticons, short texts and stickers that the player says with one press. The
/// button opens the whole panel. At the end of a hand, a smaller one can appear for some seconds, with items that suit the result.
/// </summary>
public sealed class QuickChat : Node, IUpdate
{
    private const float WIDTH = 604, SMALL_WIDTH = 430, PADDING = 22, BETWEEN_WORDS = 6;

    /// <summary>
    /// Height of the small panel, and the space that a neighbour needs on both sides of their seat's centre and below it.
    /// </summary>
    private const float SMALL_HEIGHT = 230, BESIDE_SEAT = 110, BELOW_SEAT = 130;

    /// <summary>
    /// In tall windows, suggestions can be a single row below the seats, to the right of the buttons in the corner and above the buttons for
    /// fold, call and raise.
    /// </summary>
    private const float BESIDE_BUTTONS = 580, OVER_ANSWERS = 136, ROW_SCALE = 0.8f, ROW_PADDING = 10;

    /// <summary>How far a panel rises when it opens.</summary>
    private const float RISE = 80;

    private const float SECONDS_BEFORE = 1, SECONDS_SHOWN = 4;

    private readonly BaseGame m_Game;
    private readonly Node m_Backdrop;
    private Node? m_Panel;

    /// <summary>The height to which the panel rises.</summary>
    private float m_Height;
    private Routine? m_Offering;
    private IDisposable? m_Escape;
    private bool m_IsOffer, m_WasAsked;

    public QuickChat(BaseGame game)
    {
        m_Game = game;
        Anchor = Anchors.BottomLeft;
        Add(m_Backdrop = new Node { Active = false, Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Hide() } } });
        // Suggestions appear while the winners are shown, since the next hand begins right after that.
        Hear(game.Table.Events.OnUserPlayed, (_, hasWon) => Offer(hasWon));
        Hear(game.Table.Events.OnUserNeeded, EndOffer);
        game.Table.Queue.InstantAnimationChanged += hurries =>
        {
            if (hurries) EndOffer();
        };
    }

    private Chat? Talk => long.TryParse(m_Game.GameId, out var id) ? MessagingManager.Instance.GetChat(id, Channel.Table) : null;

    protected override void OnCreate()
    {
        Hear(MessagingManager.Instance.OnMessageReceived, (chat, message) =>
        {
            if (chat.Channel == Channel.Table && UserManager.Instance.IsUser(message.Sender)) EndOffer();
        });
        Hear(Pressable.AnyPressed, HideFor);
        Hear(GamesControllerEvents.OnGameActivated, HideAtOtherTable);
    }

    protected override void OnDisable() => Hide();

    protected override bool Arranges => true;

    /// <summary>Keeps the panel above the round button with the smile, whose position is different in tall windows.</summary>
    protected override void Arrange() => Position = new Vector2(158 * WindowShape.Grown - 132, 140 + TablePlaces.TalkIsHigherBy);

    /// <summary>
    /// Closes the panel when the player's turn begins, and when a letter or a note has taken its place. In tall windows, it can't be opened
    /// during the turn, since it would cover the buttons for fold, call and raise.
    /// </summary>
    public void Update()
    {
        var isAsked = m_Game.Table.IsUserToAct;
        if (isAsked && (!m_WasAsked || WindowShape.IsTall) || m_Panel is { } panel && Attention.IsReadingOther(panel)) Hide();
        m_WasAsked = isAsked;
    }

    /// <summary>
    /// Closes the panel when the player looks at another table. Otherwise, the invisible panel would keep letters from appearing in its
    /// corner.
    /// </summary>
    private void HideAtOtherTable(BaseGame active)
    {
        if (active != m_Game) Hide();
    }

    public void Toggle()
    {
        var isAll = m_Panel is not null && !m_IsOffer;
        Hide();
        if (isAll || MessagingManager.ExplainSilence(Talk)) return;
        Show(isOffer: false, "");
        m_Backdrop.Active = true;
        // During the player's turn, the buttons for fold, call and raise work while the panel is open.
        m_Backdrop.Y = m_Game.Table.IsUserToAct ? m_Backdrop.Size.Y / 2 + TableLayout.WIDE_BAR - Y : 0;
        m_Escape = Stage.Current.Keyboard.OnEscape(Hide);
    }

    /// <summary>
    /// Closes the panel when the player presses something else. The button with the smile isn't handled here, since it closes the panel in
    /// <see cref="Toggle"/>.
    /// </summary>
    private void HideFor(Pressable pressed)
    {
        if (m_Backdrop.Active && pressed is not (ChatItem or RoundHUDButton { Place: HudPlace.Emoticons })) Hide();
    }

    private void Offer(bool hasWon)
    {
        // After a lost connection, the missed hands are shown without animations, so there is no time to read suggestions.
        if (m_Game.Table.Queue.InstantAnimation || m_Panel is not null) return;
        // A player who is alone has nobody to talk to.
        if (m_Game.Table.Seats.Players.Count < 2) return;
        m_Offering = Run(OfferForAMoment(hasWon ? ItemTags.QUICK_CHAT_WON : ItemTags.QUICK_CHAT_LOST));
    }

    private IEnumerator OfferForAMoment(string tag)
    {
        yield return new Seconds(SECONDS_BEFORE);
        if (m_Panel is not null || !Attention.IsFreeFor(Unasked.TableNote) || GamesController.Instance.Active is { } active && active != m_Game) yield break;
        foreach (var isSmall in (bool[])[false, true])
        {
            Show(isOffer: true, tag, isSmall);
            var shown = m_Panel;
            yield return null;
            if (m_Panel != shown) yield break;
            // The panel now has its size and position, but the player can't see it yet.
            var isFree = !CoversCards();
            if (isFree) yield return new Seconds(SECONDS_SHOWN);
            if (m_Panel == shown) Hide();
            if (isFree) yield break;
        }
    }

    /// <summary>Closes the suggestions when the player has said something or has to act. If they aren't there yet, they won't appear.</summary>
    private void EndOffer()
    {
        m_Offering?.Stop();
        if (m_IsOffer) Hide();
    }

    /// <summary>Whether the panel covers the name of a player's hand or their open cards, which are larger than their portrait.</summary>
    private bool CoversCards()
    {
        if (m_Panel is not { } panel || m_Game.View is not { } view) return false;
        // The panel is still rising, so this uses the height at which it will stop.
        var room = panel.Box.In(panel.World * Matrix3x2.CreateTranslation(0, (m_Height - panel.Y) * WorldScale));
        return view.Find<HoleCards>().Where(static cards => cards.IsShown).SelectMany(static cards => cards.Children)
            .Any(part => part.Active && Meet(part.Box.In(part.World), room));
    }

    private static bool Meet(Box one, Box other) =>
        one.Left < other.Right && other.Left < one.Right && one.Bottom < other.Top && other.Bottom < one.Top;

    /// <summary>Whether a panel of this width would cover one of the neighbours.</summary>
    private bool IsCloseToSeats(float width) => m_Game.View?.Seats.Any(seat => IsClose(seat, width)) == true;

    private bool IsClose(PokerPlayerView seat, float width)
    {
        var (place, size) = (ToLocal(seat.WorldPosition), seat.WorldScale / WorldScale);
        return place.X - BESIDE_SEAT * size < width && place.Y - BELOW_SEAT * size < SMALL_HEIGHT;
    }

    /// <summary>
    /// Opens the panel. There are only a few suggestions, so that the panel covers no faces or cards. If a neighbour sits very close, it
    /// contains even fewer.
    /// </summary>
    private void Show(bool isOffer, string tag, bool isSmall = false)
    {
        m_IsOffer = isOffer;
        isSmall |= isOffer && IsCloseToSeats(WIDTH);
        if (isSmall && WindowShape.IsTall && IsCloseToSeats(SMALL_WIDTH))
        {
            if (RowOf(tag) is { } row) Open(row, new Vector2(BESIDE_BUTTONS * WindowShape.Grown, OVER_ANSWERS) - Position, ROW_SCALE);
            return;
        }
        var list = new Column { Padding = PADDING, Spacing = 12, Size = new Vector2(isSmall ? SMALL_WIDTH : WIDTH, 0), Anchor = Anchors.Bottom };
        if (isOffer)
        {
            var (pictures, words) = isSmall ? (4, 1) : (6, 3);
            var stickers = Items(MessageType.Sticker, isSmall ? 1 : 2, "").ToArray();
            // A player without stickers sees one that they can buy. A press on it opens the chat, since the suggestions would disappear while
            // the player looks at the price.
            if (stickers.Length == 0)
                stickers = [.. RecentItems.Instance.GetAll(MessageType.Sticker).Take(1)
                    .Select(sticker => new ChatItem(MessageType.Sticker, sticker, _ => ShowStickers(), isOnPanel: true))];
            foreach (var sticker in stickers) sticker.Scale = new Vector2(0.6f);
            AddTo(list, MessageType.Emoticon, pictures, Items(MessageType.Emoticon, pictures - stickers.Length, tag).Concat(stickers));
            AddTo(list, MessageType.ShortText, words, Items(MessageType.ShortText, words, tag, (list.Size.X - 2 * PADDING) / words - BETWEEN_WORDS));
        }
        else
        {
            AddTo(list, MessageType.Emoticon, 6, Items(MessageType.Emoticon, 12, tag));
            AddTo(list, MessageType.ShortText, 2, Items(MessageType.ShortText, 6, tag));
            AddTo(list, MessageType.Sticker, 4, Items(MessageType.Sticker, 8, tag));
        }
        Open(list, Vector2.Zero);
    }

    /// <summary>
    /// Builds a single row of suggestions, for tables where even the small panel would cover a neighbour. Null if the player owns nothing
    /// suitable.
    /// </summary>
    private Row? RowOf(string tag)
    {
        var items = Items(MessageType.Emoticon, 2, tag).Concat(Items(MessageType.ShortText, 1, tag)).ToArray();
        if (items.Length == 0) return null;
        var row = new Row
        {
            Padding = ROW_PADDING,
            Spacing = ROW_PADDING,
            Anchor = Anchors.Bottom,
            Size = new Vector2(items.Sum(static item => item.Size.X + ROW_PADDING) + ROW_PADDING, items.Max(static item => item.Size.Y) + 2 * ROW_PADDING),
        };
        row.Add(items);
        return row;
    }

    private void Open(Node content, Vector2 place, float scale = 1)
    {
        m_Height = place.Y;
        m_Panel = new Fit
        {
            Pivot = Anchors.BottomLeft,
            X = place.X,
            Scale = new Vector2(scale),
            // The panel lies above the seats and takes all presses, so that the player can't press a seat through it.
            Layer = UiLayers.Hud,
            Haste = new Haste(),
            With = { new PointerEvents() },
            Content =
            {
                new Frame("ui/frame_panel") { Stretch = 0 },
                new Image("ui/panel_tail", 44) { Active = place == Vector2.Zero, Anchor = Anchors.BottomLeft, Position = new Vector2(110, -22) },
                content,
            },
        };
        Add(m_Panel);
        // The player may be pressing what the suggestions have just covered.
        if (m_IsOffer) m_Panel.Haste.Begin(Haste.LONG);
        Attention.Latest = m_Panel;
        m_Panel.Y = place.Y - RISE;
        m_Panel.Alpha = 0;
        m_Panel.TweenY(place.Y, 0.5f, Ease.OutExpo);
        m_Panel.TweenAlpha(1, 0.33f, Ease.Linear);
    }

    private IEnumerable<ChatItem> Items(MessageType type, int most, string tag, float widest = float.PositiveInfinity) =>
        from item in RecentItems.Instance.GetAll(type, tag).Where(item => !m_IsOffer || RecentItems.IsCollected(item)).Take(most)
        select Say(type, item, widest);

    private void ShowStickers()
    {
        Hide();
        PopupManager.Instance.Show(new ChatOpening(ShowsPages: true, Page: MessageType.Sticker));
    }

    private ChatItem Say(MessageType type, ItemData item, float widest) =>
        new(type, item, button => ChatShop.Say(type, item, button, Send), isOnPanel: true, widest);

    /// <param name="type">The type of most items. It decides how much room each item gets.</param>
    private static void AddTo(Column list, MessageType type, int across, IEnumerable<ChatItem> items)
    {
        var cell = ChatItem.SizeOf(type, isOnPanel: true);
        var step = (list.Size.X - 2 * PADDING) / across;
        var grid = new Grid(across, cell with { X = Math.Min(cell.X, step) }) { Spacing = new Vector2(Math.Max(0, step - cell.X), 6) };
        grid.Add([.. items]);
        if (grid.Children.Count > 0) list.Add(grid);
    }

    private void Send(Message message)
    {
        if (Talk is { } talk && !MessagingManager.Instance.SendMessage(talk, message)) MessagingManager.ExplainSilence(talk);
        Hide();
    }

    private void Hide()
    {
        m_Panel?.Destroy();
        m_Panel = null;
        m_Backdrop.Active = false;
        m_Escape?.Dispose();
        m_Escape = null;
    }
}
