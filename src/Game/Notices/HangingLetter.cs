using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// A letter on two cords in the lobby. It hangs between the counters and the round buttons or, in tall windows, below them.
/// </summary>
internal sealed class HangingLetter : NotificationToast.Letter
{
    private const float WIDTH = 780, HEIGHT = 190;

    /// <summary>How much narrower the letter is in tall windows if the name of the league needs room next to it.</summary>
    private const float NARROWER = 80;

    /// <summary>The size of a button, and how much narrower it is in a narrower letter.</summary>
    private const float ANSWER = 178, ANSWER_HEIGHT = 76, NARROWER_ANSWER = 8;

    /// <summary>
    /// A narrow letter with two buttons has them one above the other, since the text would have no room beside them. It is a little higher
    /// then.
    /// </summary>
    private const float PAPER_HEIGHT = 138, HIGHER_PAPER = 162, PILED_ANSWER_HEIGHT = 62, BETWEEN_PILED = 8;
    private const float SECONDS = 0.33f;

    /// <summary>
    /// Distance from the window's right edge: in tall windows, and in all others, where round buttons are in that corner.
    /// </summary>
    private const float MARGIN = 24, BESIDE_BUTTONS = 214;

    /// <summary>
    /// Distance from the window's upper edge to the lower end of the round buttons, and from the letter's upper edge to its paper.
    /// </summary>
    private const float UNDER_BUTTONS = 116, PAPER = 46;

    /// <summary>
    /// In very tall windows, the letter hangs up to UNDER_LEAGUE lower, so that it doesn't cover the name of a league. Windows up to
    /// FULL_HEIGHT have no room for that above the tables.
    /// </summary>
    private const float UNDER_LEAGUE = 76, FULL_HEIGHT = 1500;

    private const float CORD = 66;

    /// <summary>How far the letter moves to disappear above the window's upper edge.</summary>
    private const float AWAY = 420;

    private readonly Node m_Hung = new() { Stretch = 0 };
    private readonly Node[] m_Cords = [new() { Stretch = 0 }, new() { Stretch = 0 }];
    private readonly Node m_Paper, m_Stripes;
    private readonly Label m_Title, m_Message;
    private readonly Node[] m_Answers;
    private readonly float m_TextStart;

    public HangingLetter(NotificationToast toast) : base(toast)
    {
        (Anchor, Pivot, Y, Size) = (Anchors.TopRight, Anchors.Top, AWAY, new Vector2(WIDTH, HEIGHT));
        m_Answers = [.. Buttons(ANSWER).Children];
        // Without a picture, the text begins right after the eyelet for the cord.
        m_TextStart = News.Icon is null ? 84 : 156;
        m_Paper = Paper(new Vector2(WIDTH, PAPER_HEIGHT));
        (m_Paper.Anchor, m_Paper.Y) = (Anchors.Top, -PAPER);
        m_Paper.Add(m_Stripes = UnreadStripes.Edge(WIDTH - 16));
        if (News.Icon?.Invoke(116) is { } icon)
        {
            (icon.Anchor, icon.Pivot, icon.Position) = (Anchors.Left, Anchors.Centre, new Vector2(78, 4));
            m_Paper.Add(icon);
        }
        // Two buttons leave little room for long names.
        m_Paper.Add(m_Title = new Label(News.Title, TextLook.DarkBold, 32)
        {
            Name = "Title",
            Smallest = 10,
            Anchor = Anchors.Left,
            Position = new Vector2(m_TextStart, 34),
        });
        m_Paper.Add(m_Message = new Label(News.Message, TextLook.Faint, 24)
        {
            Name = "Message",
            Anchor = Anchors.Left,
            Position = new Vector2(m_TextStart, -12),
            Align = Anchors.Left,
            Wraps = true,
            LineHeight = 1.1f,
        });
        foreach (var answer in m_Answers)
        {
            answer.Anchor = Anchors.Right;
            answer.MoveTo(m_Paper);
        }
        m_Hung.Add(m_Paper);
        // The cords are longer than most windows need.
        for (var i = 3; i >= 0; i--)
            foreach (var cords in m_Cords) cords.Add(new Image("news/cord", 24) { Anchor = Anchors.Top, Y = 6 + i * CORD });
        m_Hung.Add(m_Cords);
        Add(m_Hung);
    }

    public override string Sound => SoundNames.SELECT;

    /// <summary>Returns the distance from the upper edge of a tall window to the place for letters.</summary>
    public static float TopOf(Vector2 canvas) => UNDER_BUTTONS * WindowShape.Grown + Math.Clamp((canvas.Y - FULL_HEIGHT) / 2, 0, UNDER_LEAGUE);

    /// <summary>In tall windows, the letter hangs below the round buttons, since the counters take the room next to them.</summary>
    public override void Fit(Vector2 canvas)
    {
        // Only below the name of the league, the letter has its full width, and can be as large as the counters.
        var isUnderLeague = canvas.Y >= FULL_HEIGHT + 2 * UNDER_LEAGUE;
        var isNarrow = WindowShape.IsTall && !isUnderLeague;
        var grown = isUnderLeague ? WindowShape.Grown : 1;
        var width = WIDTH - (isNarrow ? NARROWER : 0);
        (Size, Scale) = (new Vector2(width, HEIGHT), new Vector2(grown));
        var isPiled = isNarrow && News.ButtonCount > 1;
        m_Paper.Size = new Vector2(width, isPiled ? HIGHER_PAPER : PAPER_HEIGHT);
        m_Stripes.Size = new Vector2(width - 40, m_Stripes.Size.Y);
        var answer = ANSWER - (isNarrow ? NARROWER_ANSWER : 0);
        for (var i = 0; i < m_Answers.Length; i++)
        {
            var before = i - (m_Answers.Length - 1) / 2f;
            m_Answers[i].Size = new Vector2(answer, isPiled ? PILED_ANSWER_HEIGHT : ANSWER_HEIGHT);
            m_Answers[i].Position = isPiled ? new Vector2(-24, 8 - before * (PILED_ANSWER_HEIGHT + BETWEEN_PILED))
                : new Vector2(-24 - (m_Answers.Length - 1 - i) * (answer + 12), 4);
        }
        var room = width - m_TextStart - 32 - (isPiled ? 1 : m_Answers.Length) * (answer + 12);
        m_Title.MaxWidth = room;
        m_Message.Size = new Vector2(room, 60);
        X = -grown * width / 2 - (WindowShape.IsTall ? MARGIN : BESIDE_BUTTONS);
        m_Hung.Y = WindowShape.IsTall ? PAPER - TopOf(canvas) / grown : 0;
        // The cords have to hang beside the round buttons, not in front of them, and their eyelets must not cover the title.
        (m_Cords[0].X, m_Cords[1].X) = !WindowShape.IsTall ? (-330, 330) : isUnderLeague ? (-129, 178) : (m_TextStart - 18 - width / 2, 90);
    }

    public override void Come()
    {
        this.TweenY(0, SECONDS, Ease.OutExpo);
        new Sequence().Append(this.TweenRotation(2, 0.12f, Ease.OutSine))
            .Append(this.TweenRotation(-1, 0.2f, Ease.InOutSine))
            .Append(this.TweenRotation(0, 0.18f, Ease.InOutSine)).Of(this);
    }

    public override void Go(Action gone) => this.TweenY(AWAY, SECONDS, Ease.InExpo).OnComplete(gone);
}
