using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>A green cloth with what was won. It comes from the left, stays for a moment and goes to the right.</summary>
public sealed class RewardBanner : Node
{
    private const string MONEY_SPRITE = "<sprite=\"hm_symbol_large_currency\" index=0 tint=1>";
    private const float SLIDE_SECONDS = 0.33f;
    private const float FADE_SECONDS = 0.15f;
    private const float LEAVES_AFTER = 1.8f;
    private const float TURN_OF_RAYS = 24;

    /// <summary>Coloured leaves thrown into the air.</summary>
    public static readonly ParticleStyle Leaves = new("fx/leaf")
    {
        Bursts = [new Burst(0.25f, 44)],
        Area = new Vector2(1200, 120),
        Lifetime = (1.2f, 1.9f),
        Direction = (40, 140),
        Speed = (100, 420),
        Gravity = -420,
        Size = (18, 36),
        Rotation = (0, 360),
        Spin = (-200, 200),
        Colour = ((Colour)"#8BE08A", (Colour)"#FFB53E"),
        ColourOverLife = [Colour.White, Colour.White, Colour.Clear],
    };

    private readonly Node m_Cloth;
    private readonly Label m_Title;
    private readonly Label m_Amount;
    private readonly Image m_Rays;

    public RewardBanner(Reward reward)
    {
        Stretch = 0;
        var sign = reward.Type == RewardType.HalvestraMoney ? "+" + MONEY_SPRITE : "+";
        m_Rays = new Image("fx/rays", 1300) { Light = true, Alpha = 0 };
        m_Title = new Label(reward.Title, TextLook.Title, 46) { Name = "Title", Y = 104, MaxWidth = 760 };
        m_Amount = new Label(Text.Marked(sign + Amounts.StringFormatCurrencyWithoutSymbol(reward.Amount)), TextLook.Hero, 132)
        { Name = "Amount", Y = 6, MaxWidth = 860 };
        m_Cloth = new Node
        {
            Name = "Cloth",
            Content =
            {
                new Frame("fx/banner") { Size = new Vector2(1240, 360), Y = -10 },
                new Image("fx/sprig", 150) { Position = new Vector2(-462, 8), Alpha = 0.55f },
                new Image("fx/sprig", 150) { Position = new Vector2(462, 8), Alpha = 0.55f, Scale = new Vector2(-1, 1) },
                m_Title,
                m_Amount,
                new Label(reward.Note, TextLook.Light, 26) { Name = "Note", Y = -92, MaxWidth = 860 },
            },
        };
        Add(m_Rays);
        Add(m_Cloth);
        Add(new ParticleView(Leaves) { PlaysAtOnce = true, Y = -160 });
    }

    /// <param name="arrived">Called when it has come to rest.</param>
    /// <param name="gone">Called when it has left.</param>
    public void Play(Action arrived, Action gone)
    {
        var away = Stage.Current.Screen.Canvas.X;
        m_Cloth.X = -away;
        m_Cloth.Alpha = 0;
        m_Cloth.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        m_Cloth.TweenX(0, SLIDE_SECONDS, Ease.OutCirc).OnComplete(arrived);
        PopIn(m_Title, 0.23f);
        PopIn(m_Amount, 0.38f);

        m_Rays.TweenAlpha(0.5f, SLIDE_SECONDS, Ease.Linear).Delay(SLIDE_SECONDS);
        m_Rays.TweenRotation(-360, TURN_OF_RAYS, Ease.Linear).Forever();

        m_Rays.TweenAlpha(0, SLIDE_SECONDS, Ease.Linear).Delay(LEAVES_AFTER);
        m_Cloth.TweenAlpha(0, FADE_SECONDS, Ease.Linear).Delay(LEAVES_AFTER + SLIDE_SECONDS - FADE_SECONDS);
        m_Cloth.TweenX(away, SLIDE_SECONDS, Ease.InCirc).Delay(LEAVES_AFTER).OnComplete(gone);
    }

    private static void PopIn(Node node, float after)
    {
        (node.Alpha, node.Scale) = (0, new Vector2(0.75f));
        node.TweenAlpha(1, 0.2f, Ease.Linear).Delay(after);
        node.TweenScale(1, 0.33f, Ease.OutBack).Delay(after);
    }
}
