using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

/// <summary>On two cords between the counters and the round buttons, where nothing is but sky.</summary>
internal sealed class HangingLetter : NotificationToast.Letter
{
    private const float WIDTH = 780, HEIGHT = 190;
    private const float ANSWER = 170;
    private const float SECONDS = 0.33f;

    public HangingLetter(NotificationToast toast) : base(toast)
    {
        (Anchor, Pivot, Position, Size) = (Anchors.TopRight, Anchors.Top, new Vector2(WindowShape.IsTall ? -696 : -604, HEIGHT), new Vector2(WIDTH, HEIGHT));
        var answers = Buttons(ANSWER);
        (answers.Anchor, answers.Position) = (Anchors.Right, new Vector2(-24, 4));
        var (left, right) = (News.Icon is null ? 32 : 156, 32 + News.Answers * (ANSWER + 12));
        var paper = Paper(new Vector2(WIDTH, 138));
        (paper.Anchor, paper.Y) = (Anchors.Top, -46);
        paper.Add(AirMail.Edge(WIDTH - 16));
        if (News.Icon?.Invoke(116) is { } icon)
        {
            icon.Position = new Vector2(-312, 4);
            paper.Add(Picture = icon);
        }
        paper.Add(new Label(News.Title, TextLook.DarkBold, 32) { Name = "Title", Anchor = Anchors.Left, Position = new Vector2(left, 34), MaxWidth = WIDTH - left - right });
        paper.Add(new Label(News.Message, TextLook.Faint, 24)
        {
            Name = "Message",
            Anchor = Anchors.Left,
            Position = new Vector2(left, -12),
            Size = new Vector2(WIDTH - left - right, 60),
            Align = Anchors.Left,
            Wraps = true,
            LineHeight = 1.1f,
        });
        paper.Add(answers);
        Add(paper);
        foreach (var side in (float[])[-330, 330]) Add(new Image("news/cord", 24) { Anchor = Anchors.Top, Position = new Vector2(side, 6) });
    }

    public override string Sound => SoundNames.SELECT;

    public override void Come()
    {
        this.TweenY(0, SECONDS, Ease.OutExpo);
        new Sequence().Append(this.TweenRotation(2, 0.12f, Ease.OutSine)).Append(this.TweenRotation(-1, 0.2f, Ease.InOutSine)).Append(this.TweenRotation(0, 0.18f, Ease.InOutSine)).Of(this);
    }

    public override void Go(Action gone) => this.TweenY(HEIGHT + 20, SECONDS, Ease.InExpo).OnComplete(gone);
}
