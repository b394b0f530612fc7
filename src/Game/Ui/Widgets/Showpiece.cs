using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>What a popup is about, in its best light on felt. What belongs to it lies beside it.</summary>
public sealed class Showpiece : Frame
{
    private const float RIM = 9;
    private const float RAYS = 2.2f, GLOW = 1.9f;

    /// <param name="isJoyful">Rays go out from it.</param>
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
