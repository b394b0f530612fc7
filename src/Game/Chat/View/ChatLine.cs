using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>One line of a conversation: the player's own on the right, those of others beside their faces. As high as its words.</summary>
internal sealed class ChatLine : Node
{
    private const float FACE = 72, FACE_ROOM = 92;
    private const float EMOTICON = 92, STICKER = 168;
    private const float NAME_HEIGHT = 30;
    private const float WIDEST = 460;
    private const float BETWEEN = 12, BETWEEN_GROUPS = 26;

    private static readonly Colour m_Own = "#D3F0C6";

    private readonly Node? m_Face;

    /// <param name="showsName">Several people talk here.</param>
    /// <param name="goesOn">He has said the line before it, too.</param>
    public ChatLine(Message message, Speaker? speaker, float width, bool showsName, bool goesOn)
    {
        Message = message;
        var isOwn = Said.IsOwn(message);
        var side = isOwn ? Anchors.BottomRight : Anchors.BottomLeft;
        var content = Content(message, width - FACE_ROOM - 60, isOwn);
        (content.Anchor, content.X) = (side, isOwn ? -12 : FACE_ROOM);
        Add(content);
        var hasName = showsName && !isOwn && !goesOn && speaker is not null;
        if (hasName) Add(new Label(speaker!.Name, TextLook.Faint, 20) { Anchor = Anchors.BottomLeft, Position = new Vector2(FACE_ROOM + 6, content.Size.Y + 4), MaxWidth = width - FACE_ROOM - 40 });
        if (!isOwn && speaker is not null)
        {
            m_Face = new Face(speaker.UserId, speaker.Picture, FACE) { Anchor = Anchors.BottomLeft, X = 8 };
            Add(m_Face);
        }
        Size = new Vector2(width, content.Size.Y + (hasName ? NAME_HEIGHT : 0) + (goesOn ? BETWEEN : BETWEEN_GROUPS));
    }

    public Message Message { get; }

    /// <summary>Another line of the same person follows: his face stands beside that.</summary>
    public void GiveFaceOn() => m_Face?.Active = false;

    /// <summary>It has just been said.</summary>
    public void Spring()
    {
        var content = Children[0];
        content.Scale = new Vector2(0.6f);
        content.TweenScale(1, 0.25f, Ease.OutBack);
    }

    private static new Node Content(Message message, float most, bool isOwn)
    {
        if (Said.PictureOf(message) is { } picture)
        {
            var size = message.Type == MessageType.Sticker ? STICKER : EMOTICON;
            return new Image(picture) { Size = new Vector2(size) };
        }
        var words = new Label(Said.WordsOf(message), TextLook.Read, 26) { MaxWidth = Math.Min(most, WIDEST), Wraps = true, LineHeight = 1.3f, Align = Anchors.Left };
        return new Frame("ui/balloon") { Size = words.PreferredSize + new Vector2(52, 36), Tint = isOwn ? m_Own : Colour.White, Content = { words } };
    }
}
