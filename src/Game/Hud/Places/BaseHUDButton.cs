using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// A place in the lobby or beside a table that leads to a feature. It is there exactly while it is active: the feature hides it for players
/// who don't have it yet.
/// </summary>
public abstract class BaseHUDButton : Pressable
{
    private const float RISE = 0.03f, SINK = 0.025f;
    private const float RISE_SECONDS = 0.12f;

    private const float FALL = 60, FALL_SECONDS = 0.33f;

    private static readonly ParticleStyle m_Dust = new("fx/glow")
    {
        Bursts = [new Burst(0, 14)],
        Area = new Vector2(130, 10),
        Lifetime = (0.5f, 0.9f),
        Direction = (20, 160),
        Speed = (40, 150),
        Size = (30, 70),
        Colour = (Colour)"#C9B08A70",
        ColourOverLife = [Colour.White, Colour.Clear],
    };

    private float m_Over;

    public required HudPlace Place { get; init; }

    /// <summary>Keeps <see cref="Show"/> and <see cref="Hide"/> from changing anything.</summary>
    public bool Hold { get; set; }

    /// <summary>Something worth a light waits here. Of all that call, one is lit.</summary>
    public bool Calls { get; set; }

    /// <summary>What Halvestra says of it when the player gets it.</summary>
    public Text Greeting { get; init; }

    /// <summary>The player has it, but hasn't seen it come yet.</summary>
    internal bool IsStillToCome
    {
        get;
        set
        {
            field = value;
            (Alpha, Interactable) = (value ? 0 : 1, !value);
        }
    }

    /// <summary>Set by whoever has all the places.</summary>
    internal virtual bool IsLit { set { } }

    /// <summary>How much larger its words are in tall windows.</summary>
    internal virtual float WordScale { set { } }

    /// <summary>False where something else stands, or the window ends.</summary>
    internal virtual bool HasRoomAbove { set { } }

    /// <summary>What rises under the pointer.</summary>
    protected Node Face { get; } = new();

    protected BaseHUDButton() => Add(Face);

    public virtual void Show()
    {
        if (!Hold) Active = true;
    }

    public virtual void Hide()
    {
        if (!Hold) Active = false;
    }

    public override void Update()
    {
        base.Update();
        var aim = IsHovered ? 1f : 0f;
        if (m_Over == aim) return;
        var step = Stage.Current.Time.RealDelta / RISE_SECONDS;
        m_Over = IsHovered ? Math.Min(1, m_Over + step) : Math.Max(0, m_Over - step);
        OnMoved();
    }

    /// <summary>Comes into the village with a thud.</summary>
    internal void DropIn()
    {
        IsStillToCome = false;
        Face.Y = FALL;
        Face.TweenY(0, FALL_SECONDS, Ease.OutBack);
        Add(new ParticleView(m_Dust) { PlaysAtOnce = true });
        SoundManager.Instance.PlaySound(SoundNames.UNLOCK);
    }

    /// <summary>Steps back or comes forward again; what has come out beside it stays as it is.</summary>
    internal void Fade(float alpha, float seconds) => Face.TweenAlpha(alpha, seconds, Ease.Linear).Replacing();

    protected abstract void OnClick();

    protected override void OnPress() => OnClick();

    protected override void OnMoved() => Face.Scale = new Vector2(float.Lerp(1 + RISE * m_Over, 1 - SINK, Down));

    protected override void OnDisable()
    {
        m_Over = 0;
        base.OnDisable();
    }
}
