using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// In the lower left corner, with Pembrik on its edge. A call to a table has a wick that burns down. Where seats leave little room under them, and
/// in a lobby whose lower edge is full, the letter is low and wide.
/// </summary>
internal sealed class BroughtLetter : NotificationToast.Letter
{
    private const float WIDTH = 448, HEIGHT = 248, HEIGHT_OF_WORDS = 164;
    private const float LOW = 150, WIDTH_FOR_ONE = 688, WIDTH_FOR_TWO = 856;

    /// <summary>Of a letter with two answers at a table. There is no room for it beside the player's seat, so it lies under all that comes up there.</summary>
    private const float LOWEST = 108, WIDTH_UNDER_SEAT = 1000, SMALLER_PICTURE = 0.84f;

    private const float LEFT = 12, AWAY = -940;
    private const float WICK = 180;

    /// <summary>At a table above the round buttons, or where the answers take the whole lower edge, above these.</summary>
    private const float BOTTOM = 16, OVER_TALK = 106, OVER_ANSWERS = 132;

    /// <summary>From the middle of a tall window down to the seat over the letter.</summary>
    private const float SEAT_BELOW_MIDDLE = 350;

    /// <summary>So far Pembrik stands behind the letter: above it are the village and a seat.</summary>
    private const float BEHIND = 46;

    /// <summary>What Pembrik's head needs above the letter, and the cross above and beside it.</summary>
    private const float ABOVE = 96, CROSS = 30, BESIDE = 20;

    /// <summary>From the letter's left edge to Pembrik, and from the right one, where the cross is.</summary>
    private const float BEHIND_EDGE = 74, BEFORE_CROSS = 124;

    private const float MOVES = 0.3f, LOOKS_AGAIN = 0.4f;

    private readonly bool m_IsAtTable;
    private readonly Frame m_Wick = new("ui/progress_fill_ember") { Pivot = Anchors.Left, Size = new Vector2(WICK, 10) };
    private readonly Mascot m_Pembrik = new("robin", new Vector2(240, 375)) { Scale = new Vector2(0.4f) };
    private readonly Node m_Middle = new(), m_Paper, m_AirMail;
    private readonly Label m_Title, m_Message;
    private readonly Node m_Burning;
    private readonly Row m_Answers;
    private readonly RoundButton m_Cross;
    private Vector2 m_Home, m_Place, m_Size;
    private Routine? m_KeepsClear;
    private float m_Grown = 1;
    private bool m_IsSlim, m_IsRight;

    public BroughtLetter(NotificationToast toast, bool isAtTable) : base(toast)
    {
        m_IsAtTable = isAtTable;
        (Anchor, X) = (Anchors.BottomLeft, AWAY);
        m_Answers = Buttons(News.Answers > 1 ? 188 : 196);
        m_Paper = Paper(new Vector2(WIDTH, HEIGHT));
        m_Paper.Add(m_AirMail = AirMail.Edge(WIDTH - 16));
        if (News.Icon?.Invoke(112) is { } icon) m_Paper.Add(Picture = icon);
        m_Title = new Label(News.Title, TextLook.DarkBold, 30)
        {
            Name = "Title",
            Pivot = Anchors.Left,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.15f,
        };
        m_Message = new Label(News.Message, TextLook.Faint, 23) { Name = "Message", Pivot = Anchors.Left, Wraps = true, LineHeight = 1.2f };
        m_Burning = new Node { Active = News.IsFleeting, Content = { new Shade("#F2762B30") { Pivot = Anchors.Left, Size = m_Wick.Size }, m_Wick } };
        foreach (var part in (Node[])[m_Title, m_Message, m_Answers, m_Burning]) m_Paper.Add(part);
        m_Cross = new RoundButton("ui/btn_round_naked", "icons/close", toast.Leave, 76) { Name = "CloseLetterButton" };
        foreach (var part in (Node[])[m_Pembrik, m_Paper, m_Cross]) m_Middle.Add(part);
        Add(m_Middle);
    }

    public override string Sound => SoundNames.PLAYER_JOIN;

    public override void Fit(Vector2 canvas)
    {
        var room = WindowShape.IsTall ? (canvas.Y / 2 - SEAT_BELOW_MIDDLE - OVER_ANSWERS) / HEIGHT : 1;
        m_Grown = Math.Clamp(room, 1, WindowShape.Grown);
        if (WindowShape.IsTall && (!m_IsAtTable || room < 1) && (News.Answers > 0 || News.IsFleeting)) LieLow();
        else StandUp();
        // Left of the player's seat his experience rises, which a letter with one answer would hide.
        m_IsRight = m_IsAtTable && room < 1 && News.Answers < 2;
        m_Home = new Vector2(m_IsRight ? canvas.X - m_Size.X - CROSS - LEFT : LEFT, !m_IsAtTable ? BOTTOM : WindowShape.IsTall ? OVER_ANSWERS : OVER_TALK);
        m_Pembrik.X = m_IsRight ? m_Size.X / 2 - BEFORE_CROSS : BEHIND_EDGE - m_Size.X / 2;
        // Where it is larger, Pembrik's head must stay under the league's name.
        if (!m_IsAtTable && WindowShape.IsTall) m_Home = canvas - (m_Size + new Vector2(CROSS + BESIDE, m_Grown > 1 ? ABOVE : 0)) * m_Grown - new Vector2(0, HangingLetter.TopOf(canvas));
        if (m_KeepsClear is null) (Y, Scale) = (m_Home.Y, new Vector2(m_Grown));
    }

    /// <summary>The answers under the words.</summary>
    private void StandUp()
    {
        // Without anything to press it is a short one.
        var height = News.Answers > 0 || News.IsFleeting ? HEIGHT : HEIGHT_OF_WORDS;
        var lower = (HEIGHT - height) / 2;
        Cut(new Vector2(WIDTH, height));
        var left = News.Icon is null ? -196 : -84;
        if (Picture is { } icon) (icon.Position, icon.Scale) = (new Vector2(-154, 46 - lower), Vector2.One);
        (m_Title.Position, m_Title.Size) = (new Vector2(left, 72 - lower), new Vector2(170 - left, 72));
        (m_Message.Position, m_Message.Size) = (new Vector2(left, 12 - lower), new Vector2(200 - left, 56));
        (m_Answers.Anchor, m_Answers.Position) = (Anchors.BottomRight, new Vector2(-24, 28));
        m_Burning.Position = new Vector2(-202, -66);
        m_Cross.Position = new Vector2(192, height / 2 - 8);
    }

    /// <summary>The answers beside the words.</summary>
    private void LieLow()
    {
        var isLowest = m_IsAtTable && News.Answers > 1;
        var width = isLowest ? WIDTH_UNDER_SEAT : News.Answers > 1 ? WIDTH_FOR_TWO : WIDTH_FOR_ONE;
        Cut(new Vector2(width, isLowest ? LOWEST : LOW));
        var left = (News.Icon is null ? 28 : 140) - width / 2;
        if (Picture is { } icon) (icon.Position, icon.Scale) = (new Vector2(76 - width / 2, 6), new Vector2(isLowest ? SMALLER_PICTURE : 1));
        var words = width / 2 - left - 56 - Math.Max(WICK, m_Answers.Children.Sum(static answer => answer.Size.X + 12));
        (m_Title.Position, m_Title.Size) = (new Vector2(left, isLowest ? 28 : 34), new Vector2(words, isLowest ? 40 : 62));
        (m_Message.Position, m_Message.Size) = (new Vector2(left, isLowest ? -15 : -25), new Vector2(words, isLowest ? 50 : 56));
        (m_Answers.Anchor, m_Answers.Position) = (Anchors.Right, new Vector2(-52, isLowest ? 8 : 12));
        m_Burning.Position = new Vector2(width / 2 - 52 - WICK - 8, News.Answers > 0 ? -42 : 8);
        m_Cross.Position = new Vector2(width / 2 - 6, isLowest ? 18 : 30);
    }

    private void Cut(Vector2 size)
    {
        m_Size = m_Paper.Size = size;
        m_Middle.Position = size / 2;
        m_AirMail.Size = m_AirMail.Size with { X = size.X - 40 };
        m_Pembrik.Y = size.Y / 2 - 8 - BEHIND;
    }

    public override void Come()
    {
        Fit(Stage.Current.Screen.Canvas);
        m_Pembrik.Play("deliver");
        m_Place = FindRoom();
        (X, Y) = (Outside, m_Place.Y);
        this.TweenX(m_Place.X, 0.5f, Ease.OutBack);
        if (!News.IsFleeting) return;
        m_KeepsClear = Run(KeepClear());
        Tween.To(m_Wick, static wick => wick.Size.X, static (wick, width) => wick.Size = new Vector2(width, 10), 10, News.DisplayTime, Ease.Linear);
    }

    public override void Go(Action gone)
    {
        m_KeepsClear?.Stop();
        Tween.Kill(this);
        this.TweenX(Outside, 0.3f, Ease.InCubic).OnComplete(gone);
    }

    /// <summary>Beyond the nearer side of the window.</summary>
    private float Outside => m_Place.X > LEFT ? Stage.Current.Screen.Canvas.X + BESIDE : AWAY;

    /// <summary>What isn't fleeting waits until nothing is open.</summary>
    private Vector2 FindRoom()
    {
        if (!News.IsFleeting) return m_Home;
        // A popup leaves little room under it, and so do the seats beside a small game: there the letter is small, and Pembrik has flown on.
        var isSlim = PopupManager.Instance.TopInSight is { } open && (open.Dims > 0 || m_Size.Y <= LOW);
        if (isSlim != m_IsSlim)
        {
            m_IsSlim = isSlim;
            m_Pembrik.TweenAlpha(isSlim ? 0 : 1, MOVES).Replacing();
            this.TweenScale(isSlim ? 1 : m_Grown, MOVES).Replacing();
        }
        var around = new Vector2(BESIDE, isSlim ? CROSS : m_Size.Y > LOW ? ABOVE : 0);
        return RoomBeside.For(this, (m_Size + around) * (isSlim ? 1 : m_Grown), m_Home);
    }

    /// <summary>A call can't wait until the player has closed what he opens meanwhile, so it goes out of the way.</summary>
    private IEnumerator KeepClear()
    {
        while (true)
        {
            yield return new Seconds(LOOKS_AGAIN);
            var place = FindRoom();
            if (place == m_Place) continue;
            m_Place = place;
            this.TweenPosition(place, MOVES, Ease.InOutCubic).Replacing();
        }
    }
}
