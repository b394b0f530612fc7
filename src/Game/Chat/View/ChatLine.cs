using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>
/// One message of a conversation, next to the face of its sender. The player's own messages are on the right, all others on the left. The
/// height depends on the text.
/// </summary>
internal sealed class ChatLine : Node
{
    private const float FACE = 72, FACE_ROOM = 92;
    private const float EMOTICON = 92, STICKER = 168;
    private const float NAME_HEIGHT = 30, TIME_HEIGHT = 26, BESIDE_WORDS = 10;
    private const float WIDEST = 460;
    private const float BETWEEN = 12, BETWEEN_GROUPS = 26;

    private static readonly Colour m_Own = "#D3F0C6";

    /// <summary>
    /// Text colours for the names of speakers, enough for the eight others at a table. Members of a club keep the same one.
    /// </summary>
    private static readonly TextLook[] m_Names =
    [
        .. ((string[])["#17694E", "#9A4E10", "#25508A", "#8A2630", "#5B3A8E", "#7A5510", "#8E2A68", "#12626F"])
            .Select(static (ink, i) => TextLook.Dark with { Name = $"Speaker{i}", Top = ink, Bottom = ink }),
    ];

    private readonly Node? m_Face;

    /// <param name="showsName">Whether the conversation has several speakers, so that their names are shown.</param>
    /// <param name="goesOn">Whether the previous message has the same sender.</param>
    public ChatLine(Message message, Speaker? speaker, float width, bool showsName, bool goesOn)
    {
        (Message, Speaker) = (message, speaker);
        var isOwn = Said.IsOwn(message);
        var side = isOwn ? Anchors.BottomRight : Anchors.BottomLeft;
        var content = Content(message, width - FACE_ROOM - 60, isOwn);
        (content.Anchor, content.X) = (side, isOwn ? -FACE_ROOM : FACE_ROOM);
        Add(content);
        // The time is next to the text, or below it if there is no room.
        var time = new Label(Days.Time(message.Timestamp), TextLook.Faint, 20) { Anchor = side };
        var place = Math.Abs(content.X) + content.Size.X + BESIDE_WORDS;
        var below = place + time.PreferredSize.X > width ? TIME_HEIGHT : 0;
        content.Y = below;
        var hasName = showsName && !isOwn && !goesOn && speaker is not null;
        if (hasName) Add(Introduce(speaker!, width - FACE_ROOM - 40, new Vector2(FACE_ROOM + 6, below + content.Size.Y + 4)));
        time.Position = below > 0 ? new Vector2(content.X + (isOwn ? -BESIDE_WORDS : BESIDE_WORDS), 0) : new Vector2(isOwn ? -place : place, 6);
        Add(time);
        if (isOwn || speaker is not null)
        {
            m_Face = new PressArea(() => ShowProfile(message.Sender), rim: 8)
            {
                Name = "SpeakerFace",
                ComesLast = true,
                Size = new Vector2(FACE),
                Anchor = side,
                Position = new Vector2(isOwn ? -8 : 8, below),
                Content = { new Face(message.Sender, isOwn ? UserManager.Instance.Information.Avatar : speaker!.Picture, FACE) },
            };
            Add(m_Face);
        }
        Size = new Vector2(width, below + content.Size.Y + (hasName ? NAME_HEIGHT : 0) + (goesOn ? BETWEEN : BETWEEN_GROUPS));
    }

    public Message Message { get; }

    public Speaker? Speaker { get; }

    /// <summary>Hides the face, because the next message has the same sender and shows it instead.</summary>
    public void GiveFaceOn() => m_Face?.Active = false;

    /// <summary>Animates a message that has just been said.</summary>
    public void Spring()
    {
        var content = Children[0];
        content.Scale = new Vector2(0.6f);
        content.TweenScale(1, 0.25f, Ease.OutBack);
    }

    private static void ShowProfile(long userId) => HUDEvents.OnFacePressed.Raise(userId, "");

    private static Row Introduce(Speaker speaker, float most, Vector2 place)
    {
        var look = speaker.IsGone ? TextLook.Faint : m_Names[(speaker.Seat ?? speaker.UserId) % m_Names.Length];
        var words = new Label(speaker.Name, look, 20) { MaxWidth = most / 2 };
        var name = new Row
        {
            Spacing = 10,
            Anchor = Anchors.BottomLeft,
            Position = place,
            Content =
            {
                new PressArea(() => ShowProfile(speaker.UserId))
                { Name = "SpeakerName", ComesLast = true, Size = words.PreferredSize, Content = { words } },
            },
        };
        if (speaker.Mark is { } mark) name.Add(new Image(mark, 26));
        if (!speaker.Title.IsEmpty) name.Add(new Label(speaker.Title, TextLook.Faint, 20) { MaxWidth = most / 2 });
        return name;
    }

    private static new Node Content(Message message, float most, bool isOwn)
    {
        if (Said.PictureOf(message) is { } picture)
            return new LivelyPicture(picture, Said.ItemOf(message)?.AnimatedAssetIdentifier ?? "", message.Type == MessageType.Sticker ? STICKER : EMOTICON);
        // The game doesn't know every sticker of every server.
        var said = message.Type is MessageType.Sticker or MessageType.Emoticon ? Said.Summary(message) : Said.WordsOf(message);
        var words = new Label(said, TextLook.Read, 26)
        { MaxWidth = Math.Min(most, WIDEST), Wraps = true, BreaksWords = true, LineHeight = 1.3f, Align = Anchors.Left };
        return new Frame("ui/balloon") { Size = words.PreferredSize + new Vector2(52, 36), Tint = isOwn ? m_Own : Colour.White, Content = { words } };
    }
}
