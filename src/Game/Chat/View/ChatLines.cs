using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>The lines of one conversation under plates with their days, the latest in sight.</summary>
internal sealed class ChatLines : Frame
{
    private const float MARGIN = 18;

    private readonly Chat m_Chat;
    private readonly Func<long, Speaker?> m_SpeakerOf;
    private readonly Func<Message, Node?>? m_EventOf;
    private readonly List<(Message Message, Node Node)> m_Shown = [];
    private readonly bool m_ShowsNames;
    private readonly ScrollView m_View = new() { Stretch = new Edges(4) };
    private readonly Column m_Lines;
    private readonly float m_Width;
    private DateTime m_Day;
    private ChatLine? m_Last;

    /// <param name="eventOf">Makes what stands for lines that nobody has said; null for all others.</param>
    public ChatLines(Chat chat, Func<long, Speaker?> speakerOf, float width, bool showsNames, Func<Message, Node?>? eventOf) : base("ui/frame_sheet")
    {
        m_EventOf = eventOf;
        (m_Chat, m_SpeakerOf, m_ShowsNames, m_Width, Clips) = (chat, speakerOf, showsNames, width - 2 * MARGIN, true);
        m_Lines = new Column { Padding = new Edges(MARGIN - 4, 16, 0, 20), Anchor = Anchors.TopLeft };
        m_View.Content.Add(m_Lines);
        Add(m_View);
        Add(new ScrollShades(m_View, "#FDF5E2", "#8A5A2A22") { Stretch = new Edges(4) });
        foreach (var message in chat.Messages) Append(message);
        if (chat.Messages.Count == 0) m_Lines.Add(HouseRules());
    }

    public void Add(Message message)
    {
        if (m_Shown.Count == 0) m_Lines.Clear();
        Append(message);
        m_Last?.Spring();
        ShowLast();
    }

    /// <summary>Adds what has been said since they were made, while nobody told them.</summary>
    public void CatchUp()
    {
        foreach (var message in m_Chat.Messages.Except(m_Shown.Select(static shown => shown.Message)).ToArray()) Add(message);
    }

    /// <summary>The message is over, and nobody needs to see it any more.</summary>
    public void Remove(Message message)
    {
        var index = m_Shown.FindIndex(shown => shown.Message == message);
        if (index < 0) return;
        m_Shown[index].Node.DestroyNow();
        m_Shown.RemoveAt(index);
    }

    /// <summary>After the room for the lines has changed, too.</summary>
    public void ShowLast()
    {
        m_View.ArrangeNow();
        m_View.Stop();
        m_View.Normalised = Vector2.Zero;
    }

    protected override void OnStart() => ShowLast();

    private void Append(Message message)
    {
        var happened = m_EventOf?.Invoke(message);
        if (happened is null && Said.PictureOf(message) is null && Said.WordsOf(message).IsEmpty) return;
        var day = PlayerDays.Of(message.Timestamp);
        // At a table everything is of tonight.
        if (day != m_Day && m_Chat.Channel != Channel.Table) m_Lines.Add(Plate(day));
        var goesOn = happened is null && m_Last is not null && day == m_Day && m_Last.Message.Sender == message.Sender;
        if (goesOn) m_Last?.GiveFaceOn();
        m_Day = day;
        m_Last = happened is null ? new ChatLine(message, m_SpeakerOf(message.Sender), m_Width, m_ShowsNames, goesOn, showsTime: m_Chat.Channel != Channel.Table) : null;
        var node = happened ?? m_Last!;
        m_Lines.Add(node);
        m_Shown.Add((message, node));
        // As many as the conversation keeps, each with its plate at the most.
        while (m_Shown.Count > m_Chat.Messages.Count)
        {
            var gone = Math.Max(0, m_Shown.FindIndex(shown => !m_Chat.Messages.Contains(shown.Message)));
            while (gone == 0 && m_Lines.Children[0] != m_Shown[0].Node) m_Lines.Children[0].DestroyNow();
            m_Shown[gone].Node.DestroyNow();
            m_Shown.RemoveAt(gone);
        }
    }

    private Node Plate(DateTime day) => new()
    {
        Size = new Vector2(m_Width, 78),
        Content =
        {
            new Shade("#B8935F50") { Size = new Vector2(m_Width - 20, 2), Y = -8 },
            new Frame("ui/frame_well") { Size = new Vector2(260, 40), Y = -8 },
            new DayHeading(day) { MaxWidth = 240, Y = -8 },
        },
    };

    /// <summary>Before the first line.</summary>
    private Label HouseRules()
    {
        var rules = new Label(Text.Key("HOUSE_RULES_CHAT_INFO"), TextLook.Faint, 24) { Size = new Vector2(m_Width - 40, 0), Wraps = true, LineHeight = 1.4f };
        rules.LinkPressed += static _ => ChatOptions.OpenHouseRules();
        return rules;
    }
}
