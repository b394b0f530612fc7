using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Items;

/// <summary>A reward that rises out of a chest, in its own light.</summary>
internal sealed class RisingReward : Node
{
    private const float HEIGHT = 158;

    private readonly Node m_Thing;
    private readonly TurningRays m_Rays = new(1180, secondsAround: 10) { Alpha = 0, Scale = Vector2.Zero };
    private readonly Image m_Glow = new("fx/glow", 700) { Light = true, Tint = "#FFC65A", Alpha = 0 };
    private readonly Label m_Name, m_Amount;

    public RisingReward(Reward reward, Vector2 from)
    {
        m_Thing = new Node { Position = from, Scale = Vector2.Zero, Content = { new Image(reward.Type.Picture) { Size = new Vector2(400) } } };
        m_Name = new Label(reward.Type.Name, TextLook.Title, 68) { Name = "RewardName", Y = 424, MaxWidth = 1200, Scale = Vector2.Zero };
        m_Amount = new Label(reward.Sum, TextLook.Hero, 92)
        { Name = "RewardAmount", Position = new Vector2(236, 82), Pivot = Anchors.Left, Scale = Vector2.Zero };
        m_Rays.Y = m_Glow.Y = HEIGHT;
        Add(m_Rays, m_Glow, m_Thing, Celebration.Sparks(new Vector2(640, 460)), m_Name, m_Amount);
    }

    public void Rise()
    {
        m_Thing.TweenPosition(new Vector2(0, HEIGHT), 0.5f, Ease.OutBack);
        m_Thing.TweenScale(1, 0.5f, Ease.OutBack);
        m_Glow.TweenAlpha(1, 0.3f).Delay(0.2f);
        m_Rays.TweenAlpha(0.75f, 0.2f).Delay(0.2f);
        m_Rays.TweenScale(1, 0.33f).Delay(0.2f);
        m_Name.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.17f);
        m_Amount.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.4f);
    }

    /// <summary>Skips the rest of the animation, so that the reward is in its place.</summary>
    public void Arrive()
    {
        foreach (var part in (Node[])[m_Thing, m_Glow, m_Name, m_Amount]) Tween.Complete(part);
    }

    /// <summary>Moves the reward away to make room for the next one.</summary>
    public void Leave()
    {
        Arrive();
        foreach (var part in (Node[])[m_Rays, m_Glow, m_Name, m_Amount]) part.TweenAlpha(0, 0.15f);
        m_Thing.TweenPosition(new Vector2(-760, -620), 0.35f, Ease.InQuad);
        m_Thing.TweenScale(0.3f, 0.35f, Ease.InQuad).OnComplete(Destroy);
    }
}
