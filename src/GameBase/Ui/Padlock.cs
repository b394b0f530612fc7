using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A padlock that can spring open and fall.</summary>
public sealed class Padlock : Node
{
    /// <summary>How far the lock falls, in heights of the window.</summary>
    private const float FALL = 1.3f;

    private readonly Image m_Shackle = new("lobby/lock_shackle", 116) { Pivot = new Vector2(0.79f, 0.1f), Position = new Vector2(34, 38) };

    public Padlock()
    {
        Add(m_Shackle);
        Add(new Image("lobby/lock_body", 168) { Y = -10 });
    }

    public Tween Open(float delay = 0) => m_Shackle.TweenRotation(-34, 0.2f, Ease.OutBack).Delay(delay);

    /// <summary>Lets the lock fall out of the window.</summary>
    public void Fall(float delay)
    {
        this.TweenY(-FALL * Stage.Current.Screen.Canvas.Y, 0.9f, Ease.InQuad).Delay(delay);
        this.TweenRotation(-16, 0.9f, Ease.InQuad).Delay(delay);
    }
}
