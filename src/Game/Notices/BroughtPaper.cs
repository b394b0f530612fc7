using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// The paper of a <see cref="BroughtLetter"/>, with Pembrik behind its edge. The buttons are below the text or to the right of it.
/// </summary>
internal sealed class BroughtPaper : Node
{
    /// <summary>Height of a letter with the buttons below the text.</summary>
    public const float HEIGHT = 248;

    private const float WIDTH = 448, HEIGHT_OF_WORDS = 164;
    private const float LOW = 150, WIDTH_FOR_ONE = 688, WIDTH_FOR_TWO = 1000;

    /// <summary>
    /// Size of a letter with two buttons at a table, and the scale of its picture. Such a letter doesn't fit next to the player's seat, so
    /// it is flat enough to fit below the seat.
    /// </summary>
    private const float LOWEST = 108, WIDTH_UNDER_SEAT = 1180, SMALLER_PICTURE = 0.84f;

    /// <summary>
    /// Height of the part of Pembrik that the letter hides. If he stood higher, his head would cover the village, or the seat above him.
    /// </summary>
    private const float BEHIND = 46;
    private const float WICK = 180;

    private readonly Notification m_News;
    private readonly Node m_Sheet, m_Stripes, m_Burning;
    private readonly Node? m_Picture;
    private readonly Row m_Answers;
    private readonly Label m_Title, m_Message;
    private readonly RoundButton m_Cross;
    private readonly Frame m_Wick = new("ui/progress_fill_ember") { Pivot = Anchors.Left, Size = new Vector2(WICK, 10) };

    public BroughtPaper(Notification news, Node sheet, Node? picture, Row answers, Action leave)
    {
        (m_News, m_Sheet, m_Picture, m_Answers) = (news, sheet, picture, answers);
        m_Sheet.Add(m_Stripes = UnreadStripes.Edge(WIDTH - 16));
        if (picture is not null) m_Sheet.Add(picture);
        m_Title = new Label(news.Title, TextLook.DarkBold, 30)
        {
            Name = "Title",
            Pivot = Anchors.Left,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.15f,
        };
        m_Message = new Label(news.Message, TextLook.Faint, 23) { Name = "Message", Pivot = Anchors.Left, Wraps = true, LineHeight = 1.2f };
        m_Burning = new Node { Active = news.IsFleeting, Content = { new Shade("#F2762B30") { Pivot = Anchors.Left, Size = m_Wick.Size }, m_Wick } };
        m_Sheet.Add(m_Title, m_Message, m_Answers, m_Burning);
        m_Cross = new RoundButton("ui/btn_round_naked", "icons/close", leave, 76) { Name = "CloseLetterButton" };
        Add(Pembrik, m_Sheet, m_Cross);
    }

    public Mascot Pembrik { get; } = new("robin", new Vector2(240, 375)) { Scale = new Vector2(0.4f) };

    /// <summary>Current size of the paper.</summary>
    public Vector2 Format => m_Sheet.Size;

    public bool IsLow => Format.Y <= LOW;

    /// <summary>Places the buttons below the text.</summary>
    public void StandUp()
    {
        // Without buttons and wick, the letter can be shorter.
        var height = m_News.ButtonCount > 0 || m_News.IsFleeting ? HEIGHT : HEIGHT_OF_WORDS;
        var lower = (HEIGHT - height) / 2;
        Cut(new Vector2(WIDTH, height));
        var left = m_Picture is null ? -196 : -84;
        if (m_Picture is { } picture) (picture.Position, picture.Scale) = (new Vector2(-154, 46 - lower), Vector2.One);
        (m_Title.Position, m_Title.Size) = (new Vector2(left, 72 - lower), new Vector2(170 - left, 72));
        (m_Message.Position, m_Message.Size) = (new Vector2(left, 12 - lower), new Vector2(200 - left, 56));
        (m_Answers.Anchor, m_Answers.Position) = (Anchors.BottomRight, new Vector2(-24, 28));
        // Two buttons leave no room beside them.
        m_Burning.Position = new Vector2(-202, m_News.ButtonCount > 1 ? 112 : -66);
        m_Cross.Position = new Vector2(192, height / 2 - 8);
    }

    /// <summary>Places the buttons to the right of the text.</summary>
    public void LieLow(bool isAtTable)
    {
        var isLowest = isAtTable && m_News.ButtonCount > 1;
        var width = isLowest ? WIDTH_UNDER_SEAT : m_News.ButtonCount > 1 ? WIDTH_FOR_TWO : WIDTH_FOR_ONE;
        Cut(new Vector2(width, isLowest ? LOWEST : LOW));
        var left = (m_Picture is null ? 28 : 140) - width / 2;
        if (m_Picture is { } picture) (picture.Position, picture.Scale) = (new Vector2(76 - width / 2, 6), new Vector2(isLowest ? SMALLER_PICTURE : 1));
        var words = width / 2 - left - 56 - Math.Max(WICK, m_Answers.Children.Sum(static answer => answer.Size.X + 12));
        (m_Title.Position, m_Title.Size) = (new Vector2(left, isLowest ? 28 : 34), new Vector2(words, isLowest ? 40 : 62));
        (m_Message.Position, m_Message.Size) = (new Vector2(left, isLowest ? -15 : -25), new Vector2(words, isLowest ? 50 : 56));
        (m_Answers.Anchor, m_Answers.Position) = (Anchors.Right, new Vector2(-52, isLowest ? 8 : 12));
        m_Burning.Position = isLowest ? new Vector2(left, 47) : new Vector2(width / 2 - 52 - WICK - 8, m_News.ButtonCount > 0 ? -42 : 8);
        m_Cross.Position = new Vector2(width / 2 - 6, isLowest ? 18 : 30);
    }

    /// <summary>Makes the wick burn down in the time that is left. If the letter was hidden for a while, a part has burnt already.</summary>
    public void Burn()
    {
        m_Wick.Size *= new Vector2(m_News.TimeLeft / m_News.DisplayTime, 1);
        Tween.To(m_Wick, static wick => wick.Size.X, static (wick, width) => wick.Size = new Vector2(width, 10), 10, m_News.TimeLeft, Ease.Linear);
    }

    private void Cut(Vector2 size)
    {
        m_Sheet.Size = size;
        Position = size / 2;
        m_Stripes.Size = m_Stripes.Size with { X = size.X - 40 };
        Pembrik.Y = size.Y / 2 - 8 - BEHIND;
    }
}
