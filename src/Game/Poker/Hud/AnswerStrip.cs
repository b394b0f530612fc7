using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Up to three controls side by side in the lower right corner. In tall windows each takes a third of the whole width.</summary>
public sealed class AnswerStrip : Node, IUpdate
{
    private const int PLACES = 3;
    private const float TALL_SCALE = 1.25f, MARGIN = 24, GAP = 16;
    private const float DROP = 20;

    private static readonly Vector2 m_Wide = new(214, 96);

    private Haste m_Shown;

    public AnswerStrip()
    {
        Stretch = 0;
        Active = false;
    }

    /// <summary>Comes up from a little below. A press that was meant for what stood there before meets nothing.</summary>
    public void Show()
    {
        if (Active) return;
        Active = true;
        Tween.Kill(this);
        (Y, Alpha, Interactable) = (-DROP, 0, false);
        m_Shown = Haste.Begin();
        this.TweenY(0, 0.2f, Ease.OutQuad);
        this.TweenAlpha(1, 0.25f, Ease.Linear);
    }

    public void Hide() => Active = false;

    public void Update() => Interactable = m_Shown.IsOver;

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        var width = isTall ? (Extent.X - 2 * MARGIN - (PLACES - 1) * GAP) / PLACES : m_Wide.X;
        var (scale, bottom, step) = isTall ? (TALL_SCALE, 18, width + GAP) : (1, 32, width + 14);
        for (var i = 0; i < Children.Count; i++)
        {
            var child = Children[i];
            child.Anchor = Anchors.BottomRight;
            child.Scale = new Vector2(scale);
            child.Size = new Vector2(width / scale, isTall ? 112 / scale : m_Wide.Y);
            child.Position = new Vector2(-MARGIN - (Children.Count - 1 - i) * step, bottom);
        }
    }
}
