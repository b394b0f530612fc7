using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

/// <summary>
/// The book in which players create and open e-mail accounts. Mr Halvestra greets them on the left page, and they write on the right one.
/// </summary>
public sealed class GuestBook : Node
{
    public const float PAGE_WIDTH = 560;

    private const float OPENING = 0.3f;
    private const float TURNING = 0.35f;
    private const int STROKES = 8;
    private static readonly Vector2 m_Leaf = new(690, 790);

    private readonly Image m_Cover = new("account/book", 1560) { Y = -14 };
    private readonly Node m_Written = new() { Stretch = 0 };
    private readonly Image m_Quill = new("logo/quill") { Size = new Vector2(88, 200), Active = false };

    public GuestBook(Text title, Node greeting, Node page, Action close)
    {
        Size = new Vector2(1560, 900);
        Add(m_Cover);
        greeting.X = -352;
        page.X = 362;
        m_Written.Add(greeting);
        m_Written.Add(page);
        Add(m_Written);
        Add(new Frame("ui/title_sign") { Y = 414, Size = new Vector2(620, 92), Content = { new Label(title, TextLook.Title, 44) { Y = 2, MaxWidth = 380 } } });
        Add(new CloseButton(close) { Position = new Vector2(738, 404) });
        Add(m_Quill);
    }

    /// <summary>Creates the left page, with a button that leads to another page.</summary>
    public static Node Greeting(Text title, Text message, Text question, Text other, Action turn) => new()
    {
        Content =
        {
            new Image("fx/glow", 560) { Y = 160, Tint = "#FFD98A", Alpha = 0.5f },
            new Image("characters/host_head", 320) { Y = 170 },
            new Label(title, TextLook.DarkBold, 44) { Y = -58, MaxWidth = PAGE_WIDTH },
            new Label(message, TextLook.Read, 27)
            {
                Pivot = Anchors.Top,
                Y = -96,
                Size = new Vector2(PAGE_WIDTH - 20, 0),
                Wraps = true,
                LineHeight = 1.35f,
                Align = Anchors.Centre,
            },
            new Shade("#B8935F70") { Size = new Vector2(420, 2), Y = -222 },
            new Label(question, TextLook.Faint, 24) { Y = -250, MaxWidth = PAGE_WIDTH },
            new Button("ui/btn_naked_small", other, turn, 28) { Name = "TurnButton", Size = new Vector2(400, 76), Y = -308 },
        },
    };

    /// <summary>Unfolds the book from its spine, then shows its pages.</summary>
    public void Open()
    {
        m_Cover.Scale = new Vector2(0.1f, 1);
        m_Cover.TweenScale(1, OPENING, Ease.OutSine).Unscaled();
        m_Written.Alpha = 0;
        m_Written.TweenAlpha(1, 0.2f, Ease.Linear).Delay(OPENING - 0.1f).Unscaled();
    }

    /// <summary>Turns a leaf. The new page is already visible below it.</summary>
    /// <param name="way">1 for forwards, -1 for back.</param>
    public void Turn(int way)
    {
        SoundManager.Instance.PlaySound(SoundNames.CARD_DEAL);
        var leaf = new Node
        {
            Y = -14,
            Scale = new Vector2(way, 1),
            Content = { new Shade("#FFF7E6", "#F3E2C2") { Pivot = Anchors.Left, Size = m_Leaf } },
        };
        Insert(2, leaf);
        leaf.TweenScale(new Vector2(-way, 1), TURNING, Ease.InOutSine).Unscaled();
        leaf.TweenAlpha(0, TURNING / 4, Ease.Linear).Delay(TURNING * 0.75f).Unscaled().OnComplete(leaf.Destroy);
    }

    /// <summary>Moves the quill along the bottom of the page, as if the player signed there.</summary>
    public void Sign()
    {
        m_Quill.Active = true;
        m_Quill.Position = new Vector2(130, -110);
        m_Quill.TweenX(590, SIGNING_SECONDS, Ease.InOutSine).Unscaled();
        m_Quill.TweenY(-92, SIGNING_SECONDS / STROKES, Ease.InOutSine).Repeat(STROKES, Rounds.Yoyo).Unscaled();
    }

    public const float SIGNING_SECONDS = 0.5f;
}
