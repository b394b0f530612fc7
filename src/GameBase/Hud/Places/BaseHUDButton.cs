using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Particles;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A button around the lobby's cards or beside a table that leads to a feature. In the lobby most of these buttons look like places in a
/// village. The feature hides the button from players who can't use it yet.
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

    /// <summary>The large pictures of the place to which the button leads. The lobby has them made before the player goes there.</summary>
    public IEnumerable<string> Scenery { get; init; } = [];

    /// <summary>Whether <see cref="Show"/> and <see cref="Hide"/> have no effect, so that exhibits can keep the button visible.</summary>
    public bool Hold { get; set; }

    /// <summary>
    /// Whether something here is worth a visit, such as a free prize. If this is true for several buttons, only one of them is lit.
    /// </summary>
    public bool Calls { get; set; }

    /// <summary>What Mr Halvestra says about the button when it is new.</summary>
    public Text Greeting { get; init; }

    /// <summary>
    /// Whether the player can already use the button but hasn't seen it appear in the village. The button is invisible until it appears.
    /// </summary>
    internal bool IsStillToCome
    {
        get;
        set
        {
            field = value;
            (Alpha, Interactable) = (value ? 0 : 1, !value);
        }
    }

    /// <summary>Whether the light behind the button is on. <see cref="Village"/> sets this, so that only one button is lit.</summary>
    public virtual bool IsLit { set { } }

    /// <summary>The scale of the button's texts, which are larger in tall windows.</summary>
    public virtual float WordScale { set { } }

    /// <summary>Whether there is room for a speech balloon above the button.</summary>
    public virtual bool HasRoomAbove { set { } }

    /// <summary>The visible part of the button, which grows under the pointer.</summary>
    protected Node Face { get; } = new();

    protected BaseHUDButton() => Add(Face);

    public override bool Covers(Vector2 local) => Outline.Contains(local) || base.Covers(local);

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

    /// <summary>Lets the button fall into the village with a thud.</summary>
    internal void DropIn()
    {
        IsStillToCome = false;
        Face.Y = FALL;
        Face.TweenY(0, FALL_SECONDS, Ease.OutBack);
        Add(new ParticleView(m_Dust) { PlaysWhenEnabled = true });
        SoundManager.Instance.PlaySound(SoundNames.UNLOCK);
    }

    /// <summary>Fades the button itself. Tiles or balloons that are open beside it don't fade.</summary>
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
