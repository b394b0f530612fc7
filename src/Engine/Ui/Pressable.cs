using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>
/// The base of buttons, switches and similar controls. It handles the pointer and the keyboard's focus, and calls one action for each
/// press.
/// </summary>
public abstract class Pressable : Node, IPress, IFocus, IUpdate
{
    private const float DOWN_SECONDS = 0.06f;
    private const float UP_SECONDS = 0.12f;
    private const float SMALLEST_TOUCH = 64;

    private FocusRing? m_Ring;

    protected Pressable() => MeetsPointer = true;

    /// <summary>Raised at every press of a <see cref="Pressable"/>, before its action, so that the game can play a sound.</summary>
    public static readonly Event<Pressable> AnyPressed = new();

    public bool IsHeld { get; private set; }
    public bool IsHovered { get; private set; }

    /// <summary>Whether a press would do something now.</summary>
    public virtual bool IsReady => Interactable;

    /// <summary>0 when up, 1 when fully down.</summary>
    protected float Down { get; private set; }

    public virtual bool CanFocus => IsReady;

    /// <summary>Whether a press makes no sound, because the player has already chosen this.</summary>
    public bool IsSilent { get; set; }

    /// <inheritdoc cref="IPress.Lasts"/>
    public object? Lasts { get; init; }

    /// <inheritdoc cref="IPress.Meaning"/>
    public virtual object? Meaning => null;

    /// <summary>The box around which the focus ring is drawn.</summary>
    protected virtual Box Outline => Box;

    /// <summary>The radius of the focus ring's corners.</summary>
    protected virtual float OutlineRadius => 32;

    protected abstract void OnPress();

    /// <summary>Does what a click does.</summary>
    public void Press()
    {
        if (!IsReady || !IsActiveInTree) return;
        AnyPressed.Raise(this);
        OnPress();
    }

    public virtual void Update()
    {
        // The control comes up while the pointer is beside it, since letting go there does nothing.
        var goesDown = IsHeld && IsHovered;
        if (Down == (goesDown ? 1 : 0)) return;
        var step = Stage.Current.Time.RealDelta / (goesDown ? DOWN_SECONDS : UP_SECONDS);
        Down = goesDown ? Math.Min(1, Down + step) : Math.Max(0, Down - step);
        OnMoved();
    }

    /// <summary>Called while the control goes down or up, and when it is disabled.</summary>
    protected virtual void OnMoved() { }

    public override bool Covers(Vector2 local)
    {
        var room = Vector2.Max(Vector2.Zero, (new Vector2(SMALLEST_TOUCH) - Extent) / 2);
        return new Box(Box.Corner - room, Extent + room * 2).Contains(local);
    }

    protected override void OnDisable()
    {
        (IsHeld, IsHovered, Down) = (false, false, 0);
        OnMoved();
    }

    protected internal override void DrawOver(Painter painter)
    {
        if (Stage.Current.Keyboard.Marks(this)) (m_Ring ??= new FocusRing()).Draw(painter, Outline.Grown(4), OutlineRadius);
    }

    void IPress.Enter(in PointerEvent at) => IsHovered = true;
    void IPress.Exit(in PointerEvent at) => IsHovered = false;

    void IPress.Down(in PointerEvent at)
    {
        if (IsReady) (IsHeld, IsHovered) = (true, true);
    }

    void IPress.Up(in PointerEvent at) => IsHeld = false;

    void IPress.Click(in PointerEvent at) => Press();

    public virtual bool KeyDown(in InputEvent key)
    {
        if (key.Key is not (Key.Enter or Key.Space)) return false;
        Press();
        return true;
    }
}
