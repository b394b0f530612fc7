using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Chat;

/// <summary>
/// Lists conversations as letters, the latest one on top. Unread letters have a wax seal with the number of new messages.
/// </summary>
internal sealed class LetterRack : Frame
{
    private const float LETTER = 400;

    private readonly Action<Chat> m_Open;
    private readonly bool m_IsFolded;
    private readonly ScrollView m_View = new() { Stretch = new Edges(0, 8, 0, 104) };
    private object[] m_Shown = [];
    private long[] m_Order = [];
    private Routine? m_Release, m_Sorting;
    private readonly Button m_New;
    private Node? m_Read;

    /// <param name="open">Called with the letter that was pressed.</param>
    /// <param name="isFolded">Whether only faces are shown, so that the table stays visible.</param>
    public LetterRack(Vector2 size, Action<Chat> open, bool isFolded) : base("ui/frame_well")
    {
        (Size, m_Open, m_IsFolded) = (size, open, isFolded);
        Add(m_View);
        Add(m_New = isFolded
            ? new RoundButton("ui/btn_round_blue", "icons/pencil", ChooseFriend, 96) { Name = "NewLetterButton", Anchor = Anchors.Bottom, Y = 6 }
            : new Button("ui/btn_blue_small", Text.Key("NEW_LETTER"), ChooseFriend, 30)
            { Name = "NewLetterButton", Icon = "icons/pencil", Anchor = Anchors.Bottom, Y = 16, Size = new Vector2(size.X - 36, 84) });
    }

    /// <summary>The conversation that the player is reading.</summary>
    public Chat? Selected
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Letters to and from friends, including the one that the player is reading.</summary>
    public IReadOnlyList<Chat> Letters =>
        [.. MessagingManager.Instance.GetChatsByChannel(Channel.Private)
            .Where(chat => (chat.Visible || chat == Selected) && FriendsManager.Instance.IsFriend((int)chat.ID))];

    public static void ChooseFriend() => PopupManager.Instance.Show(new FriendList());

    protected override void OnEnable()
    {
        HearAny(MessagingManager.Instance.OnChatUpdated, Refresh);
        Hear(MessagingManager.Instance.OnMessageReceived, FollowOwn);
        Hear(SocialLayerEvents.OnServerStatusChanged, ShowWhetherNew);
        ShowWhetherNew();
        Show();
    }

    protected override void OnStart() => Reveal();

    /// <summary>Hides the button for a new letter while letters can't be sent.</summary>
    private void ShowWhetherNew() => m_New.Active = SocialLayerManager.HasInstance && SocialLayerManager.Instance.IsUserConnectedToZone;

    /// <summary>
    /// Scrolls to the letter that the player is writing, since each line moves it to the top. Lines of others don't scroll the list, in
    /// which the player may be looking for something.
    /// </summary>
    private void FollowOwn(Chat chat, Message line)
    {
        if (chat != Selected || !UserManager.Instance.IsUser(line.Sender)) return;
        Show();
        Reveal();
    }

    private void Reveal()
    {
        if (m_Read is not null) m_View.Reveal(m_Read);
    }

    private void Refresh()
    {
        // No letter may disappear or move away under a press.
        if (!Stage.Current.Pointer.IsHeld) Show();
        else if (m_Release is not { IsDone: false }) m_Release = this.DelayedAction(Show, new WaitForPointerRelease());
    }

    /// <summary>
    /// Returns the letters as they lie in the rack. While the pointer is on them they keep their places, since the player may be about to press
    /// one of them.
    /// </summary>
    private Chat[] Arranged()
    {
        Chat[] letters = [.. Letters];
        if (IsPointedAt)
        {
            letters = [.. letters.OrderBy(letter => Array.IndexOf(m_Order, letter.ID) is >= 0 and var place ? place : int.MaxValue)];
            if (m_Sorting is not { IsDone: false }) m_Sorting = this.DelayedAction(Refresh, new Until(() => !IsPointedAt));
        }
        m_Order = [.. letters.Select(static letter => letter.ID)];
        return letters;
    }

    private bool IsPointedAt => m_View.HasPointerOn(m_View.Content);

    /// <summary>Rebuilds the list if it has changed.</summary>
    private void Show()
    {
        var letters = Arranged();
        object[] shown =
        [
            .. m_IsFolded ? MessagingManager.Instance.GetChatsByChannel(Channel.Table)
                .Select(table => (object)(table, table == Selected, $"{TableTalk.NameOf(table)}")) : [],
            .. letters.Select(chat => (object)(
                chat, chat == Selected, chat.Messages.LastOrDefault(), chat.UnreadMessages,
                FriendsManager.Instance.GetFriend((int)chat.ID)?.NickName)),
        ];
        if (m_View.Content.Children.Count > 0 && shown.SequenceEqual(m_Shown)) return;
        (m_Shown, m_Read) = (shown, null);
        var rack = new Column
        {
            Size = new Vector2(Size.X, 0),
            Anchor = Anchors.TopLeft,
            Spacing = m_IsFolded ? 12 : -14,
            Padding = m_IsFolded ? new Edges(0, 8, 0, 0) : default,
        };
        if (m_IsFolded)
            foreach (var table in MessagingManager.Instance.GetChatsByChannel(Channel.Table)) rack.Add(Pressed(table, TableFace(table)));
        foreach (var chat in letters)
            if (FriendsManager.Instance.GetFriend((int)chat.ID) is { } friend)
                rack.Add(Pressed(chat, m_IsFolded ? FriendFace(chat, friend) : Letter(chat, friend)));
        // Empty envelopes show where letters will appear.
        if (rack.Children.Count == 0)
            for (var alpha = 0.6f; alpha > 0.1f; alpha -= 0.2f)
                rack.Add(new Node { Size = new Vector2(LETTER, 140), Content = { new Image("people/letter", LETTER) { Alpha = alpha } } });
        if (m_View.Content.Children.Count > 0) StateTransfer.Pass(m_View.Content, rack);
        m_View.Content.Clear();
        m_View.Content.Add(rack);
    }

    private PressArea Pressed(Chat chat, Node face)
    {
        var entry = new PressArea(() => m_Open(chat), m_IsFolded ? 10 : 20) { Name = $"Letter {chat.ID}", Size = face.Size, Content = { face } };
        if (chat == Selected) m_Read = entry;
        return entry;
    }

    private Node Letter(Chat chat, PlayerData friend)
    {
        var last = chat.Messages.Count > 0 ? chat.Messages[^1] : null;
        var day = new Label(last is null ? "" : Days.Short(last.Timestamp), TextLook.Faint, 20)
        { Pivot = Anchors.Right, Position = new Vector2(164, 24), MaxWidth = 144 };
        return new Node
        {
            Size = new Vector2(LETTER, 140),
            Content =
            {
                new Image(chat == Selected ? "people/letter_open" : "people/letter", LETTER),
                new Face(friend.UserId, friend.Avatar, 84) { Position = new Vector2(-128, 4) },
                new Label(friend.NickName, TextLook.DarkBold, 26)
                { Pivot = Anchors.Left, Position = new Vector2(-76, 22), MaxWidth = 230 - day.PreferredSize.X },
                day,
                new Label(last is null ? "" : Said.Summary(last), TextLook.Faint, 21)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-76, -15),
                    Size = new Vector2(chat.UnreadMessages > 0 ? 176 : 240, 48),
                    Wraps = true,
                    LineHeight = 1,
                },
                new Wax(chat.UnreadMessages, 66) { Position = new Vector2(142, -20) },
            },
        };
    }

    /// <summary>Shows the table's name, since the player may sit at several tables.</summary>
    private Node TableFace(Chat chat) => new Frame(chat == Selected ? "ui/frame_lit" : "ui/frame_sheet")
    {
        Size = new Vector2(100, 128),
        Content =
        {
            new Image("icons/blackjack", 50) { Y = 35 },
            new Label(TableTalk.NameOf(chat), TextLook.DarkBold, 19)
            { Y = -24, Size = new Vector2(90, 70), Smallest = 10, Wraps = true, LineHeight = 1 },
        },
    };

    private Node FriendFace(Chat chat, PlayerData friend) => new()
    {
        Size = new Vector2(94),
        Content =
        {
            new Frame("ui/frame_lit") { Stretch = 0, Active = chat == Selected },
            new Face(friend.UserId, friend.Avatar, 92),
            new Wax(chat.UnreadMessages, 54) { Position = new Vector2(34, -32) },
        },
    };
}
