using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Tower.Floors;

/// <summary>A card on a floor of the tower. Its face shows a burning candle, or one that the wind has blown out.</summary>
internal sealed class TowerCard : Pressable
{
    private const string BACK = "tower/card_back", LIT = "tower/card_lit", OUT = "tower/card_out";
    private const float WIDTH = 100, HEIGHT = 124;
    private const float FALL = 500, FALL_SECONDS = 0.2f, FALL_TURN = 150;
    private const float RISE = 10, TILT = 3, HOVER_SECONDS = 0.1f;
    private const float BOB = 10, BOB_SECONDS = 0.66f;
    private const float TURN_SECONDS = 0.57f, GROWN = 1.2f, GATHER_SECONDS = 0.23f;

    private static readonly ParticleStyle m_Smoke = new("fx/glow")
    {
        Bursts = [new Burst(0, 16)],
        Area = new Vector2(20, 20),
        Lifetime = (0.7f, 1.3f),
        Direction = (75, 105),
        Speed = (60, 160),
        Size = (24, 70),
        Colour = (Colour)"#C9D2E080",
        ColourOverLife = [Colour.White, Colour.Clear],
    };

    private static readonly ParticleStyle m_Sparks = new("fx/spark")
    {
        Bursts = [new Burst(0, 14)],
        Area = new Vector2(50, 60),
        Lifetime = (0.4f, 0.7f),
        Speed = (120, 300),
        Size = (18, 44),
        Colour = ((Colour)"#FFE08A", (Colour)"#FFB53E"),
        ColourOverLife = [Colour.White, Colour.Clear],
        IsLight = true,
    };

    private readonly Action m_Pick;
    private readonly Node m_Face = new();
    private readonly Image m_Glow = new("fx/glow", 230) { Active = false, Light = true, Tint = "#FFB84AA0" };
    private readonly Image m_Card = new(BACK, WIDTH);
    private readonly Node m_Wrong = new()
    {
        Active = false,
        Position = new Vector2(42, 44),
        Content = { new Image("ui/btn_round_red", 50), new Image("icons/close", 28) { Y = 1 } },
    };

    private bool m_WasOver;

    public TowerCard(Action pick)
    {
        (m_Pick, Size, Interactable) = (pick, new Vector2(WIDTH, HEIGHT), false);
        m_Face.Add(m_Card);
        m_Face.Add(m_Wrong);
        Add(m_Glow);
        Add(m_Face);
    }

    /// <summary>
    /// Shows a side of the card without turning it: a burning candle for true, one that has gone out for false, and the card's back for
    /// null.
    /// </summary>
    public void Lay(bool? isLit = null)
    {
        m_Card.Show(isLit switch { null => BACK, true => LIT, false => OUT });
        m_Wrong.Active = isLit is false;
    }

    /// <summary>
    /// Lets the card fall into its window, where the player can turn it. Its drawings are made meanwhile, so that they are there when it turns
    /// over.
    /// </summary>
    /// <param name="after">Seconds until the card falls. Null if it already lies in its window.</param>
    public void Deal(float? after)
    {
        _ = Stage.Current.Host.Prepare([LIT, OUT]);
        if (after is not { } wait)
        {
            Offer();
            return;
        }
        (m_Face.Y, m_Face.Rotation, m_Face.Alpha) = (FALL, -FALL_TURN, 0);
        m_Face.TweenAlpha(1, 0.05f).Delay(wait);
        m_Face.TweenY(0, FALL_SECONDS, Ease.OutQuad).Delay(wait);
        m_Face.TweenRotation(0, FALL_SECONDS, Ease.OutQuad).Delay(wait).OnComplete(Offer);
    }

    /// <summary>Turns the card over. Its picture changes while it is seen from the edge.</summary>
    public void Turn(bool isSafe)
    {
        Interactable = false;
        Raise(false);
        m_Card.TweenY(0, HOVER_SECONDS).Replacing();
        m_Face.TweenScale(new Vector2(0, GROWN), TURN_SECONDS / 2, Ease.InQuad).OnComplete(() =>
        {
            Lay(isSafe);
            m_Glow.Active = isSafe;
            m_Face.TweenScale(1, TURN_SECONDS / 2, Ease.OutBack).OnComplete(() =>
            {
                Add(new ParticleView(isSafe ? m_Sparks : m_Smoke) { PlaysWhenEnabled = true, Y = 30 });
                if (!isSafe) m_Face.TweenShake(4, 0, 0.4f, 3);
            });
        });
    }

    /// <summary>Removes the card when the player has passed the floor with another one.</summary>
    public void Gather()
    {
        Interactable = false;
        m_Face.TweenAlpha(0, GATHER_SECONDS);
        m_Face.TweenScale(0.6f, GATHER_SECONDS, Ease.InQuad).OnComplete(Destroy);
    }

    public override void Update()
    {
        base.Update();
        if (IsHovered == m_WasOver || !Interactable) return;
        m_WasOver = IsHovered;
        Raise(IsHovered);
    }

    protected override void OnPress() => m_Pick();

    /// <summary>Lets the player turn the card, which moves gently up and down.</summary>
    private void Offer()
    {
        Interactable = true;
        m_Card.TweenY(BOB, BOB_SECONDS, Ease.InOutSine).Forever(Rounds.Yoyo);
    }

    private void Raise(bool isRaised)
    {
        m_Glow.Active = isRaised;
        m_Face.TweenY(isRaised ? RISE : 0, HOVER_SECONDS).Replacing();
        m_Face.TweenRotation(isRaised ? -TILT : 0, HOVER_SECONDS).Replacing();
    }
}
