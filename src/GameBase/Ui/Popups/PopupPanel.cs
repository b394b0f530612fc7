using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A sheet of paper in a wooden frame, with a title sign and, if it can be closed, a cross. If no height is set, the panel is as high as
/// the column in it.
/// </summary>
public sealed class PopupPanel : Fitting
{
    private readonly TitleSign m_Sign;
    private readonly CloseButton? m_Cross;

    public PopupPanel(Text title, Action? close = null)
    {
        Add(new Frame("ui/frame_popup") { Stretch = 0 });
        Add(m_Sign = new TitleSign(title) { Active = !title.IsEmpty, Anchor = Anchors.Top, Pivot = Anchors.Centre, Y = -8 });
        if (close is null) return;
        Add(m_Cross = new CloseButton(close)
        {
            Anchor = Anchors.TopRight,
            Pivot = Anchors.Centre,
            Position = new Vector2(-22, -22),
        });
    }

    /// <summary>Whether Pembrik sits on the panel's corner, as if he had brought the message. For friendly news only.</summary>
    public bool IsFromPembrik
    {
        init
        {
            if (!value) return;
            var pembrik = new Mascot("robin", new Vector2(240, 375)) { Anchor = Anchors.TopLeft, Position = new Vector2(64, -38), Scale = new Vector2(0.58f) };
            pembrik.Play("deliver");
            Add(pembrik);
        }
    }

    /// <summary>Whether the cross is visible. Hide it while the player must not close the popup.</summary>
    public bool HasCross { set => m_Cross?.Active = value; }

    /// <summary>Changes the title with an animation like that of a turning page.</summary>
    /// <param name="way">1 if the new page comes from the right, -1 from the left, 0 to change the title without animation.</param>
    public void TurnTitle(Text title, int way) => m_Sign.Turn(title, way);

    public override Vector2 PreferredSize => Children.OfType<Column>().FirstOrDefault()?.Extent ?? Extent;

    protected override void Arrange() => FitTo(PreferredSize);

    private sealed class TitleSign : Node
    {
        private const float HEIGHT = 92;
        private const float RIMS = 20;
        private const float NARROWEST = 420;
        private const float BESIDE_TEXT = 250;
        private const float BESIDE_SIGN = 170;
        private const float TURN = 30;

        private readonly Label m_Title;

        public TitleSign(Text title)
        {
            Size = new Vector2(NARROWEST, HEIGHT);
            Add(new Frame("ui/title_sign") { Stretch = 0 });
            Add(m_Title = new Label(title, TextLook.Title, 44) { Name = "Title", Y = 2, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        }

        public void Turn(Text title, int way)
        {
            Tween.Kill(m_Title);
            (m_Title.X, m_Title.Alpha) = (0, 1);
            if (way == 0)
            {
                m_Title.Text = title;
                return;
            }
            m_Title.TweenX(-way * TURN, 0.05f, Ease.InQuad);
            m_Title.TweenAlpha(0, 0.05f, Ease.Linear).OnComplete(() =>
            {
                (m_Title.Text, m_Title.X) = (title, way * TURN);
                m_Title.TweenAlpha(1, 0.05f, Ease.Linear);
                m_Title.TweenX(0, 0.15f, Ease.OutQuad);
            });
        }

        protected override bool Arranges => true;

        protected override void Arrange()
        {
            if (Parent is not null) m_Title.Size = new Vector2(Parent.Extent.X - BESIDE_TEXT - BESIDE_SIGN, HEIGHT - RIMS);
            Size = new Vector2(Math.Max(NARROWEST, m_Title.PreferredSize.X + BESIDE_TEXT), HEIGHT);
        }
    }
}
