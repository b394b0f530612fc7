using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>A button at the lower edge of the lobby, with a picture, a name, and below the name a text or a progress bar.</summary>
public class FootButton : BaseHUDButton
{
    private const float BESIDE_PICTURE = -42, WORDS_WIDTH = 184;

    /// <summary>Seconds until the progress bar grows. Before that, the loading screen may still cover the lobby.</summary>
    private const float GROWS_AFTER = 1;

    private readonly Action m_Open;
    private readonly CallingLight m_Light = new(new Vector2(560, 250));
    private readonly TitleLoop m_Title =
        new(new Label("", TextLook.Gold, 27) { Pivot = Anchors.Left, Position = new Vector2(BESIDE_PICTURE, 20), MaxWidth = WORDS_WIDTH });
    private readonly Label m_Words = new("", TextLook.Light, 22)
    {
        Pivot = Anchors.Left,
        Position = new Vector2(BESIDE_PICTURE, -22),
        Size = new Vector2(WORDS_WIDTH, 46),
        Align = Anchors.Left,
        Wraps = true,
        PrefersOneLine = true,
        LineHeight = 1,
    };
    private readonly GameBase.Ui.ProgressBar m_Progress = new(176, 20) { Position = new Vector2(48, -20), ShowsText = false, Active = false };
    private readonly Image m_Prize = new() { Size = new Vector2(50, 0), Position = new Vector2(126, -16), Active = false };
    private readonly HudBadge m_People = HudBadge.Talk(new Vector2(142, 62));
    private (long Done, long Whole) m_Shown;

    /// <param name="picture">A picture that is at most 112 wide.</param>
    public FootButton(Node picture, Text title, Action open)
    {
        (m_Open, Size) = (open, new Vector2(316, 112));
        picture.X = -104;
        m_Title.Title = title;
        Insert(0, m_Light);
        Face.Add(new Frame("ui/frame_panel") { Size = Size }, picture, m_Title, m_Words, m_Progress, m_Prize, m_People);
    }

    /// <summary>A name that is shown in turn with the title. Empty for none.</summary>
    public Text Own { set => m_Title.Own = value; }

    /// <summary>The text below the name. Setting it hides the progress bar.</summary>
    public Text Words
    {
        set
        {
            m_Words.Text = value;
            (m_Words.Active, m_Progress.Active, m_Prize.Active) = (true, false, false);
        }
    }

    /// <summary>The number in the green badge: unread messages and unanswered requests of other players.</summary>
    public int People { set => m_People.Count = value; }

    /// <summary>Whether the green badge shows "!" instead of a number, to invite the player.</summary>
    public bool Invites { set => m_People.Calls = value; }

    public override bool IsLit { set => m_Light.Active = value; }

    /// <summary>Shows a progress bar instead of the text.</summary>
    /// <param name="before">The progress that the player has seen here before. The bar grows from there.</param>
    /// <param name="prize">The picture of the prize at the end of the bar. Null for none.</param>
    public void ShowProgress(long before, long done, long whole, string? prize = null)
    {
        if (m_Shown != (done, whole)) m_Progress.SetProgress(Math.Clamp(before, 0, Math.Max(0, done)), done, whole, GROWS_AFTER);
        m_Shown = (done, whole);
        if (prize is not null) m_Prize.Show(prize);
        (m_Words.Active, m_Progress.Active, m_Prize.Active) = (false, true, prize is not null);
    }

    protected override void OnClick() => m_Open();
}
