using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>
/// The messages of a conversation, with a heading for each day. If the player is at the end of the list or has written the new message, the
/// list scrolls to it. If they are reading older messages, the list doesn't move, and a button says that there are new messages below.
/// </summary>
internal sealed class ChatLines : Frame
{
    private const float MARGIN = 18, NEAR_END = 40;
    private const string DAY = "Day";

    private readonly Chat m_Chat;
    private readonly Func<long, Speaker?> m_SpeakerOf;
    private readonly Func<Message, Node?>? m_EventOf;
    private readonly Func<Message, bool>? m_IsPinned;
    private readonly List<(Message Message, Node Node)> m_Shown = [];
    private readonly bool m_ShowsNames;
    private readonly ScrollView m_View = new() { Stretch = new Edges(4) };
    private readonly Column m_Lines = new(), m_Pinned = new();
    private readonly Button m_New;
    private readonly float m_Width;
    private DateTime m_Day;
    private ChatLine? m_Last;

    /// <param name="eventOf">Creates the node for messages that report an event, such as a new club member. Returns null for all
    /// others.</param>
    /// <param name="isPinned">Whether a message stays below all others.</param>
    public ChatLines(Chat chat, Func<long, Speaker?> speakerOf, float width, bool showsNames, Func<Message, Node?>? eventOf, Func<Message, bool>? isPinned)
        : base("ui/frame_sheet")
    {
        (m_EventOf, m_IsPinned) = (eventOf, isPinned);
        (m_Chat, m_SpeakerOf, m_ShowsNames, m_Width, Clips) = (chat, speakerOf, showsNames, width - 2 * MARGIN, true);
        m_View.Content.Add(new Column { Padding = new Edges(MARGIN - 4, 16, 0, 20), Anchor = Anchors.TopLeft, Content = { m_Lines, m_Pinned } });
        m_New = new Button("ui/btn_blue_small", Text.Key("NEW_LINES_BELOW"), ShowLast, 24)
        { Name = "NewLinesButton", Anchor = Anchors.Bottom, Y = 14, Size = new Vector2(280, 64), Active = false };
        m_View.Moved += _ => m_New.Active &= !IsAtEnd;
        Add(m_View);
        Add(new ScrollShades(m_View, "#FDF5E2", "#8A5A2A22") { Stretch = new Edges(4) });
        Add(m_New);
        LayAll();
    }

    private bool IsAtEnd => m_View.Range.Y - m_View.Offset.Y < NEAR_END;

    public void Add(Message message)
    {
        if (m_Shown.Exists(shown => shown.Message == message)) return;
        var follows = IsAtEnd || Said.IsOwn(message);
        // The messages that the player is reading stay in place, even when older ones are removed.
        var seen = follows ? [] : m_Shown.Where(shown => m_View.ShowsPartOf(shown.Node)).Select(shown => (shown.Message, Place: PlaceOf(shown.Node))).ToArray();
        // Some club messages arrive late, such as the result of a week, and belong among the older ones.
        if (m_Shown is not [.., var last] || m_Chat.Messages[^1] != message && last.Message.Timestamp > message.Timestamp) LayAll();
        else Append(message);
        if (m_Last?.Message == message) m_Last.Spring();
        if (follows)
        {
            ShowLast();
            return;
        }
        m_View.ArrangeNow();
        foreach (var (read, place) in seen)
            if (m_Shown.Find(shown => shown.Message == read).Node is { } node)
            {
                m_View.Offset += new Vector2(0, place - PlaceOf(node));
                break;
            }
        m_New.Active |= m_Shown is [.., var newest] && newest.Message == message;
    }

    /// <summary>Adds the messages that have arrived while the conversation was hidden.</summary>
    public void CatchUp()
    {
        foreach (var message in m_Chat.Messages.Except(m_Shown.Select(static shown => shown.Message)).ToArray()) Add(message);
    }

    /// <summary>Builds the list again if a speaker has another name, title or mark now, or if other messages are pinned.</summary>
    public void Refresh()
    {
        if (!m_Shown.Exists(shown => shown.Node is ChatLine line
            ? line.Speaker != m_SpeakerOf(line.Message.Sender) : IsPinned(shown.Message) != (shown.Node.Parent == m_Pinned))) return;
        LayAll();
        // A message may follow in the same frame, and then the places of the lines must be known.
        m_View.ArrangeNow();
    }

    /// <summary>Removes a message that no longer matters.</summary>
    public void Remove(Message message)
    {
        if (m_Shown.FindIndex(shown => shown.Message == message) is >= 0 and var index) RemoveAt(index);
    }

    /// <summary>Changes the size of the list. If the player was at the end, they stay there.</summary>
    public void FitInto(Vector2 size)
    {
        var wasAtEnd = IsAtEnd;
        Size = size;
        if (wasAtEnd && IsActiveInTree) ShowLast();
    }

    protected override void OnStart() => ShowLast();

    private void ShowLast()
    {
        m_View.ArrangeNow();
        m_View.Stop();
        m_View.Normalised = Vector2.Zero;
    }

    /// <summary>Returns the Y position of a message's upper edge in the visible part of the list.</summary>
    private float PlaceOf(Node line) => m_View.ToLocal(line.ToWorld(new Vector2(0, line.Box.Top))).Y;

    private bool IsPinned(Message message) => m_IsPinned?.Invoke(message) == true;

    private void LayAll()
    {
        foreach (var line in m_Lines.Children.Concat(m_Pinned.Children).ToArray()) line.DestroyNow();
        m_Shown.Clear();
        (m_Day, m_Last) = (default, null);
        foreach (var message in m_Chat.Messages) Append(message);
        if (m_Chat.Messages.Count == 0) m_Lines.Add(HouseRules());
    }

    private void Append(Message message)
    {
        var happened = m_EventOf?.Invoke(message);
        if (happened is null && Said.PictureOf(message) is null && Said.WordsOf(message).IsEmpty) return;
        var isPinned = happened is not null && IsPinned(message);
        var node = isPinned ? happened! : LineOf(message, happened);
        (isPinned ? m_Pinned : m_Lines).Add(node);
        m_Shown.Add((message, node));
        // The conversation only keeps its latest messages, so older ones are removed from the list, too.
        while (m_Shown.Count > m_Chat.Messages.Count) RemoveAt(Math.Max(0, m_Shown.FindIndex(shown => !m_Chat.Messages.Contains(shown.Message))));
    }

    /// <summary>Creates the node of a message. If it is the first one of a day, the heading comes before it.</summary>
    private Node LineOf(Message message, Node? happened)
    {
        var day = PlayerDays.Of(message.Timestamp);
        if (day != m_Day) m_Lines.Add(Plate(day));
        var goesOn = happened is null && m_Last is not null && day == m_Day && m_Last.Message.Sender == message.Sender;
        if (goesOn) m_Last?.GiveFaceOn();
        m_Day = day;
        m_Last = happened is null ? new ChatLine(message, m_SpeakerOf(message.Sender), m_Width, m_ShowsNames, goesOn) : null;
        return happened ?? m_Last!;
    }

    /// <summary>Removes a message. If it was the only one of its day, also removes the heading of that day.</summary>
    private void RemoveAt(int index)
    {
        var node = m_Shown[index].Node;
        if (node.Parent == m_Pinned)
        {
            m_Shown.RemoveAt(index);
            node.DestroyNow();
            return;
        }
        var place = node.ChildIndex;
        var (before, after) = (m_Lines.Children.ElementAtOrDefault(place - 1), m_Lines.Children.ElementAtOrDefault(place + 1));
        m_Shown.RemoveAt(index);
        node.DestroyNow();
        if (before?.Name != DAY || after is not null && after.Name != DAY) return;
        before.DestroyNow();
        if (after is null) m_Day = m_Shown.FindLast(shown => shown.Node.Parent == m_Lines).Message is { } last ? PlayerDays.Of(last.Timestamp) : default;
    }

    private Node Plate(DateTime day) => new()
    {
        Name = DAY,
        Size = new Vector2(m_Width, 78),
        Content =
        {
            new Shade("#B8935F50") { Size = new Vector2(m_Width - 20, 2), Y = -8 },
            new Fit
            {
                Padding = new Edges(24, 6),
                Y = -8,
                Content = { new Frame("ui/frame_well") { Stretch = 0 }, new DayHeading(day) { MaxWidth = m_Width - 60 } },
            },
        },
    };

    /// <summary>Builds the reminder of the house rules that stands in an empty conversation.</summary>
    private Label HouseRules()
    {
        var rules = new Label(Text.Key("HOUSE_RULES_CHAT_INFO"), TextLook.Faint, 24) { Size = new Vector2(m_Width - 40, 0), Wraps = true, LineHeight = 1.4f };
        rules.LinkPressed += static _ => ChatOptions.OpenHouseRules();
        return rules;
    }
}
