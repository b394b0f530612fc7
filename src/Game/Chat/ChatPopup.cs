using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <param name="Chat">
/// The conversation that opens first. If it is null, that is the talk at the table or, away from tables, the latest letter.
/// </param>
/// <param name="ShowsPages">Whether the pages with emoticons, short texts and stickers are open from the start.</param>
/// <param name="Page">Which of these pages is open. Null for the one that the player used last.</param>
public sealed record ChatOpening(Chat? Chat = null, bool ShowsPages = false, MessageType? Page = null) : IPopupArguments<ChatPopup>;

/// <summary>
/// Shows the player's letters to friends and, at a table, also the talk there. At a table, the popup is small, and the game continues next
/// to it.
/// </summary>
public sealed class ChatPopup : BasePopup<ChatOpening>
{
    private const float WIDTH = 812;

    /// <summary>The distance between the talk at a table and the round buttons below it, in tall windows.</summary>
    private const float GAP = 8;

    /// <summary>How much further to the right than the table cards the free part of the cloth lies.</summary>
    private const float BESIDE_TALK = 60;

    /// <summary>The table cards lie at the same place at tables of any size.</summary>
    private const int SEATS = 5, MIDDLE_CARD = 2;

    private bool m_IsAtTable;
    private string? m_TableId;
    private Node m_Place = new();
    private LetterRack? m_Rack;
    private PopupPanel? m_Talk;

    /// <summary>Lies over the table's cloth, beside the talk. A press there closes the popup.</summary>
    private Node m_Cloth = new();
    private string m_Friend = "";

    public override float Dims => m_IsAtTable ? 0 : 0.66f;

    /// <summary>Whether the window is so tall that the talk ends above the raise bar.</summary>
    public override bool LeavesAnswers =>
        m_Talk is not null && Stage.Current.Screen.Canvas.Y / 2 + m_Talk.Y - m_Talk.Size.Y / 2 >= TableLayout.TALL_BAR;

    /// <summary>At a table, the popup stays open during the player's turn unless it covers their buttons.</summary>
    public override bool MakesWay => !m_IsAtTable || WindowShape.IsTall && !LeavesAnswers;

    /// <summary>
    /// Whether the popup closes when a table comes on screen. Letters from the lobby do. The talk at a table stays open and shows the new
    /// table's.
    /// </summary>
    public override bool CloseOnPokerGameDeactivated => (GamesController.Instance.Active is not null) != m_IsAtTable;

    /// <summary>The conversation that opens first: at a table, the talk there; elsewhere, the latest letter.</summary>
    private Chat? First => m_IsAtTable
        ? GamesController.Instance.Active is { } game ? MessagingManager.Instance.FindChat(long.Parse(game.GameId), Channel.Table) : null
        : m_Rack?.Letters.FirstOrDefault();

    protected override Node Build()
    {
        m_TableId = GamesController.Instance.Active?.GameId;
        m_IsAtTable = m_TableId is not null;
        m_Talk = null;
        return m_IsAtTable ? TablePanel() : LetterPanel();
    }

    protected override void OnShown()
    {
        HearAny(MessagingManager.Instance.OnChatUpdated, Refresh);
        Hear(FriendsManager.Instance.OnFriendListUpdated, FollowName);
        Hear(PopupEvents.OnPopupOpened, GiveWay);
        Hear(PopupEvents.OnCurrentOpenPopupUpdated, GiveWay);
        Hear(GamesControllerEvents.OnGameActivated, FollowTable);
        Select(Arguments.Chat ?? First);
        if (Arguments.ShowsPages) foreach (var conversation in m_Place.Find<Conversation>()) conversation.ShowPages(true, Arguments.Page);
    }

    protected override void OnHidden()
    {
        var read = m_Rack?.Selected;
        m_Rack = null;
        if (MessagingManager.HasInstance) MessagingManager.Instance.PutAway(read);
    }

    /// <summary>
    /// In tall windows, the talk lies as low as the round buttons allow, so that it covers little of the table. If the window is hardly tall,
    /// the talk only just fits between the round buttons above it and the buttons for fold, call and raise below it.
    /// </summary>
    protected override void Arrange()
    {
        base.Arrange();
        if (m_Talk is null) return;
        var lowest = (m_Talk.Size.Y - Stage.Current.Screen.Canvas.Y) / 2 + TableLayout.TALL_BAR + GAP;
        (m_Talk.Y, m_Talk.Scale) = (WindowShape.IsTall ? Math.Min(-25, lowest) : -39, Vector2.One);
        var table = new TableLayout(SEATS, Extent);
        m_Cloth.Position = table.Place + table.Scale * table.Card(MIDDLE_CARD) + new Vector2(BESIDE_TALK, 0) - m_Talk.Position;
    }

    /// <summary>At a table, the panel slides in from the left.</summary>
    protected override void OnAppeared()
    {
        if (!m_IsAtTable || Children.LastOrDefault(static child => child is PopupPanel) is not { } panel) return;
        var rest = panel.X;
        panel.X -= panel.Extent.X / 8;
        panel.TweenX(rest, 0.5f, Ease.OutExpo).Unscaled();
    }

    private PopupPanel LetterPanel() => new(Text.Key("LETTERS"), Hide)
    {
        Size = new Vector2(1300, 940),
        Y = -22,
        Content =
        {
            (m_Rack = new LetterRack(new Vector2(392, 820), Select, isFolded: false) { Position = new Vector2(-410, -10) }),
            (m_Place = new Node { Size = new Vector2(WIDTH, 820), Position = new Vector2(204, -10) }),
        },
    };

    private PopupPanel TablePanel() => m_Talk = new(Text.Key("TABLE_TALK"), Hide)
    {
        Size = new Vector2(616, 970),
        Position = new Vector2(-634, -39),
        MeetsPointer = true,
        LeavesCursor = true,
        Content =
        {
            (m_Rack = new LetterRack(new Vector2(112, 850), Select, isFolded: true) { Position = new Vector2(-224, -10) }),
            (m_Place = new Node { Size = new Vector2(432, 850), Position = new Vector2(56, -10) }),
            (m_Cloth = new Node { Name = "Cloth", Size = new Vector2(860, 420), With = { new PointerEvents { Clicked = _ => Hide() } } }),
        },
    };

    private Node TableHead(Text name)
    {
        var head = new Node { Size = new Vector2(m_Place.Size.X, 64), Anchor = Anchors.Top };
        head.Add(new Label(name, TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 10, MaxWidth = head.Size.X - 100 });
        head.Add(new RoundButton("ui/btn_round_naked", "icons/menu", () => head.Add(new ChatOptions(null) { Anchor = Anchors.TopRight, Y = -64 }), 72)
        {
            Name = "ChatOptionsButton",
            Anchor = Anchors.Right,
        });
        return head;
    }

    /// <summary>
    /// After a lost connection, conversations are new objects, so the popup shows the new one. If the friendship has ended, the
    /// conversation is gone, and a message explains that.
    /// </summary>
    private void Refresh()
    {
        if (m_Rack?.Selected is not { } read) return;
        var now = MessagingManager.Instance.FindChat(read.ID, read.Channel);
        if (now == read) return;
        if (now is null && read.Channel == Channel.Private && !FriendsManager.Instance.HasLeft((int)read.ID))
        {
            // This closes the letters. During the player's turn at a table, the message waits, and the letters stay open.
            PopupManager.Instance.Show(new MessagePopupParams
            {
                Title = m_Friend,
                Message = Text.Key(read.Messages.Count > 0 ? "FRIENDSHIP_HAS_ENDED" : "FRIENDSHIP_WITHOUT_LETTERS_HAS_ENDED"),
            });
            if (!IsOpen) return;
        }
        Select(now ?? First);
    }

    /// <summary>
    /// Closes the popup when any other one becomes visible, except the news that the connection is lost. What the player has written is
    /// kept. Popups of the player's other tables, and messages that wait until the player has acted, are still hidden when they open.
    /// </summary>
    private void GiveWay(BasePopup? top)
    {
        if (top != this && top is { IsOnScreen: true } and not ReconnectingPopup) Hide();
    }

    private void FollowTable(BaseGame game)
    {
        if (!m_IsAtTable || game.GameId == m_TableId) return;
        m_TableId = game.GameId;
        if (m_Rack?.Selected is not { Channel: Channel.Private }) Select(First);
    }

    private void FollowName()
    {
        if (m_Rack?.Selected is { Channel: Channel.Private } read
            && FriendsManager.Instance.GetFriend((int)read.ID) is { } friend && friend.NickName != m_Friend)
            Select(read);
    }

    private void Select(Chat? chat)
    {
        var before = m_Rack?.Selected;
        m_Rack?.Selected = chat;
        if (before != chat) MessagingManager.Instance.PutAway(before);
        m_Talk?.TurnTitle(Text.Key(chat?.Channel == Channel.Private ? "LETTERS" : "TABLE_TALK"), 0);
        m_Place.Clear();
        if (chat is null) m_Place.Add(new NoLetters { Stretch = 0 });
        else if (chat.Channel == Channel.Private && FriendsManager.Instance.GetFriend((int)chat.ID) is { } friend)
        {
            m_Friend = friend.NickName;
            var name = Text.Key("WRITE_TO_X", ("NAME", friend.NickName));
            m_Place.Add(new Conversation(chat, _ =>
                Speaker.Of(FriendsManager.Instance.GetFriend(friend.UserId) ?? friend), name, m_Place.Size, 108, showsNames: false));
            m_Place.Add(new ConversationHead(friend, Speaker.Of(friend), m_Place.Size.X) { Anchor = Anchors.Top });
        }
        else
        {
            m_Place.Add(new Conversation(chat, TableTalk.Instance.SpeakerOf, Text.Key("SAY_IT"), m_Place.Size, 72, showsNames: true, sent: () =>
            {
                Hide();
                TableTalkView.Instance.AwaitMore(chat);
            }));
            m_Place.Add(TableHead(TableTalk.NameOf(chat)));
        }
    }
}
