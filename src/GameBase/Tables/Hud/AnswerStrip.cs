using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// A row of controls in the lower right corner. In tall windows they share the whole width. Each is pale while it ignores presses, for
/// whatever reason.
/// </summary>
public sealed class AnswerStrip : Node, IUpdate
{
    /// <summary>The distance between two controls in wide windows.</summary>
    public const float BETWEEN = 14;

    private const int PLACES = 3;
    private const float TALL_SCALE = 1.25f, TALL_HEIGHT = 112, MARGIN = 24, GAP = 16;
    private const float DROP = 20;
    private const float PALE = 0.5f, FADE_SECONDS = 0.15f;

    /// <summary>
    /// Seconds in which the answers to a new question ignore Enter and Space. The player may be using the keys for something else when the
    /// question comes.
    /// </summary>
    private const double WITHOUT_KEYS = 1;

    private static readonly Vector2 m_Usual = new(214, 96);

    private readonly int m_Places;
    private readonly Vector2 m_Wide;
    private readonly Haste m_Shown = new();

    /// <summary>When Enter and Space begin to answer, in the stage's real time.</summary>
    private double m_KeysFrom;

    /// <param name="places">The number of controls for which there is room.</param>
    /// <param name="size">The size of each control in wide windows.</param>
    public AnswerStrip(int places = PLACES, Vector2? size = null)
    {
        (m_Places, m_Wide) = (places, size ?? m_Usual);
        Stretch = 0;
        Active = false;
        TakesFocusFirst = true;
        LeavesCursor = true;
        Haste = m_Shown;
    }

    /// <summary>Whether an inactive control leaves a gap, so that each answer stays where the player expects it.</summary>
    public bool KeepsPlaces { get; init; }

    /// <summary>Whether Enter and Space answer already.</summary>
    public bool TakesKeys => Stage.Current.Time.Real >= m_KeysFrom;

    /// <summary>Lets the answers ignore Enter and Space for a moment, because the player is asked something new.</summary>
    public void HoldKeys() => m_KeysFrom = Stage.Current.Time.Real + WITHOUT_KEYS;

    /// <summary>
    /// Slides the strip in from below. For a moment it ignores presses, since they were probably meant for the controls that it replaces.
    /// </summary>
    /// <param name="pause">The seconds of that moment.</param>
    public void Show(double pause = Haste.SHORT)
    {
        if (Active) return;
        Active = true;
        Tween.Kill(this);
        // Tab passes over what is quite invisible.
        (Y, Alpha) = (-DROP, 0.01f);
        m_Shown.Begin(pause);
        for (var i = 0; i < Children.Count; i++) Children[i].Alpha = PALE;
        this.TweenY(0, 0.2f, Ease.OutQuad);
        this.TweenAlpha(1, 0.25f, Ease.Linear);
    }

    public void Hide() => Active = false;

    /// <summary>When the strip comes back with the controls around it, a pause may have begun already.</summary>
    protected override void OnEnable()
    {
        if (Haste.Of(this) is null) return;
        foreach (var answer in Children) answer.Alpha = PALE;
    }

    public void Update()
    {
        var step = (1 - PALE) * Stage.Current.Time.RealDelta / FADE_SECONDS;
        for (var i = 0; i < Children.Count; i++)
        {
            var answer = Children[i];
            // Where the pointer has rested since a popup closed, the pause is longer than beside it.
            var place = answer is Pressable { IsHovered: true } ? Stage.Current.Pointer.Place : answer.ToWorld(answer.Box.Centre);
            // An open popup already darkens the answers.
            var isPaused = Stage.Current.HasteAt(place) is not null && !PopupManager.Instance.IsTableCovered;
            answer.Alpha = Math.Clamp(answer.Alpha + (isPaused ? -step : step), PALE, 1);
            // Opacities are multiplied, so this keeps the price clear.
            if (answer is AnswerButton { Price: { } price }) price.Alpha = 1 / answer.Alpha;
        }
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        var width = isTall ? (Extent.X - 2 * MARGIN - (m_Places - 1) * GAP) / m_Places : m_Wide.X;
        var (scale, bottom, step) = isTall ? (TALL_SCALE, 18, width + GAP) : (1, 32, width + BETWEEN);
        var height = isTall ? m_Wide.Y == m_Usual.Y ? TALL_HEIGHT : m_Wide.Y * scale : m_Wide.Y;
        var place = 0;
        for (var i = Children.Count - 1; i >= 0; i--)
        {
            var child = Children[i];
            if (!child.Active)
            {
                if (KeepsPlaces) place++;
                continue;
            }
            child.Anchor = Anchors.BottomRight;
            child.Scale = new Vector2(scale);
            child.Size = new Vector2(width / scale, height / scale);
            child.Position = new Vector2(-MARGIN - place++ * step, bottom);
        }
    }
}
