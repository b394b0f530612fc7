using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Presents the main picture of a popup on felt, with light behind it.</summary>
public sealed class Showpiece : Frame
{
    private const float RIM = 9;
    private const float RAYS = 2.2f, GLOW = 1.9f;

    /// <param name="isJoyful">Whether rays of light are visible behind the picture.</param>
    public Showpiece(Vector2 size, Image piece, bool isJoyful = true) : base("ui/frame_felt")
    {
        Size = size;
        Add(new Node
        {
            Stretch = RIM,
            Clips = true,
            Content =
            {
                new Image("fx/rays", RAYS * size.Y) { X = piece.X, Active = isJoyful, Light = true, Alpha = 0.3f },
                new Image("fx/glow", GLOW * size.Y) { X = piece.X, Light = true, Tint = "#FFC65A", Alpha = 0.4f },
            },
        });
        Add(piece);
    }
}
