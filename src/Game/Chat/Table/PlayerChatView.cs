using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>A balloon next to a seat with what the player there has just said. The next message replaces it.</summary>
internal sealed class PlayerChatView : Node
{
    private const int MOST_LETTERS = 20;
    private const float SECONDS = 3.2f;
    private const float EMOTICON = 92, STICKER = 190;

    /// <summary>How far a balloon rises, and the height of the largest one, which has to fit into the window above the top seats.</summary>
    private const float RISES = 15, HIGHEST = 158;

    /// <summary>How many degrees a balloon leans to its side when it appears. It then swings upright.</summary>
    private const float LEANS = 7.5f;

    private readonly int m_Side;

    /// <param name="side">The side of the seat on which the balloon appears: -1 for left, 1 for right.</param>
    public PlayerChatView(int side) => (m_Side, Layer, Position) = (side, UiLayers.Hud, new Vector2(side * 64, 66));

    public void Show(Message message)
    {
        var (picture, words) = (Said.PictureOf(message), Said.WordsOf(message));
        if (picture is null && words.IsEmpty) return;
        Clear();
        var isSticker = message.Type == MessageType.Sticker;
        var look = Said.ItemOf(message)?.AnimatedAssetIdentifier ?? "";
        Node said = isSticker
            ? new LivelyPicture(picture!, look, STICKER) { Rotation = Random.Shared.Next(-15, 15), X = m_Side * 60 }
            : Around(picture, look, words);
        Add(said);
        said.Scale = new Vector2(isSticker ? 1.4f : 0.2f);
        said.TweenScale(1, 0.25f, Ease.OutBack);
        if (!isSticker)
        {
            said.Rotation = -m_Side * LEANS;
            said.TweenRotation(0, 0.33f, Ease.OutBack);
            said.TweenY(Math.Min(RISES, RoomAbove - HIGHEST), SECONDS, Ease.OutExpo);
        }
        Run(End(said));
    }

    private float RoomAbove => (Stage.Current.Screen.Canvas.Y / 2 - WorldPosition.Y) / WorldScale;

    private BalloonPaper Around(Picture? picture, string look, Text words)
    {
        Node said = picture is null ? new Label(Short(words), TextLook.DarkBold, 26) : new LivelyPicture(picture, look, EMOTICON);
        return new(said, new Edges(picture is null ? 26 : 18, 18), leansLeft: m_Side < 0) { Y = -32 };
    }

    private static Text Short(Text words) => words.Value is { Length: > MOST_LETTERS } all && !words.IsMarked ? all[..MOST_LETTERS] + "..." : words;

    private IEnumerator End(Node said)
    {
        yield return new Seconds(SECONDS - 0.15f);
        if (said.IsDestroyed) yield break;
        said.TweenScale(0, 0.15f, Ease.InQuad).OnComplete(said.Destroy);
    }
}
