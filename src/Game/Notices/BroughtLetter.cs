using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

/// <summary>In the lower left corner, with Pembrik on its edge. A call to a table has a wick that burns down.</summary>
internal sealed class BroughtLetter : NotificationToast.Letter
{
    private const float WIDTH = 448, HEIGHT = 248, HEIGHT_OF_WORDS = 164;
    private const float AWAY = -520;
    private const float WICK = 180;

    /// <summary>Beside the window's edge, above the round buttons.</summary>
    private static readonly Vector2 m_Place = new(248, 106);

    private readonly Frame m_Wick = new("ui/progress_fill_ember") { Pivot = Anchors.Left, Size = new Vector2(WICK, 10) };
    private readonly Mascot m_Pembrik = new("robin", new Vector2(240, 375)) { X = -168, Scale = new Vector2(0.4f) };

    public BroughtLetter(NotificationToast toast) : base(toast)
    {
        // Without anything to press it is a short one.
        var height = News.Answers > 0 || News.IsFleeting ? HEIGHT : HEIGHT_OF_WORDS;
        var (lower, edge) = ((HEIGHT - height) / 2, height / 2 - 8);
        (Anchor, Pivot, Position) = (Anchors.BottomLeft, Anchors.Centre, new Vector2(AWAY, m_Place.Y + height / 2));
        var answers = Buttons(News.Answers > 1 ? 188 : 196);
        (answers.Anchor, answers.Position) = (Anchors.BottomRight, new Vector2(-24, 28));
        var left = News.Icon is null ? -196 : -84;
        var paper = Paper(new Vector2(WIDTH, height));
        paper.Add(AirMail.Edge(WIDTH - 16));
        if (News.Icon?.Invoke(112) is { } icon)
        {
            icon.Position = new Vector2(-154, 46 - lower);
            paper.Add(Picture = icon);
        }
        paper.Add(new Label(News.Title, TextLook.DarkBold, 30)
        {
            Name = "Title",
            Pivot = Anchors.Left,
            Position = new Vector2(left, 72 - lower),
            Size = new Vector2(170 - left, 72),
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.15f,
        });
        paper.Add(new Label(News.Message, TextLook.Faint, 23)
        {
            Name = "Message",
            Pivot = Anchors.Left,
            Position = new Vector2(left, 12 - lower),
            Size = new Vector2(200 - left, 56),
            Wraps = true,
            LineHeight = 1.2f,
        });
        paper.Add(answers);
        if (News.IsFleeting) paper.Add(new Node
        {
            Position = new Vector2(-202, -66),
            Content = { new Shade("#F2762B30") { Pivot = Anchors.Left, Size = m_Wick.Size }, m_Wick },
        });
        Add(paper);
        Add(new RoundButton("ui/btn_round_naked", "icons/close", toast.Leave, 76) { Name = "CloseLetterButton", Position = new Vector2(216, edge) });
        m_Pembrik.Y = edge;
        Add(m_Pembrik);
    }

    public override string Sound => SoundNames.PLAYER_JOIN;

    public override void Come()
    {
        m_Pembrik.Play("deliver");
        this.TweenX(m_Place.X, 0.5f, Ease.OutBack);
        if (News.IsFleeting) Tween.To(m_Wick, static wick => wick.Size.X, static (wick, width) => wick.Size = new Vector2(width, 10), 10, News.DisplayTime, Ease.Linear);
    }

    public override void Go(Action gone) => this.TweenX(AWAY, 0.3f, Ease.InCubic).OnComplete(gone);
}
