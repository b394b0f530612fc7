using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// A place in the lobby or beside a table that leads to a feature. It is there exactly while it is active: the feature hides it for players
/// who don't have it yet.
/// </summary>
public abstract class BaseHUDButton : Pressable
{
    private const float RISE = 0.03f, SINK = 0.025f;
    private const float RISE_SECONDS = 0.12f;

    private float m_Over;

    public required HudPlace Place { get; init; }

    /// <summary>Keeps <see cref="Show"/> and <see cref="Hide"/> from changing anything.</summary>
    public bool Hold { get; set; }

    /// <summary>Something worth a light waits here. Of all that call, one is lit.</summary>
    public bool Calls { get; set; }

    /// <summary>Set by whoever has all the places.</summary>
    internal virtual bool IsLit { set { } }

    /// <summary>How much larger its words are in tall windows.</summary>
    internal virtual float WordScale { set { } }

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

    protected abstract void OnClick();

    protected override void OnPress() => OnClick();

    protected override void OnMoved() => Face.Scale = new Vector2(float.Lerp(1 + RISE * m_Over, 1 - SINK, Down));

    protected override void OnDisable()
    {
        m_Over = 0;
        base.OnDisable();
    }
}
