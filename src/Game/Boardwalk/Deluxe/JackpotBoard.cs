using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>A board above the street that shows the jackpot, and after a roll what the player has won.</summary>
internal sealed class JackpotBoard : Node
{
    private const float DROP_SECONDS = 0.66f, DROP = 500, COUNT_SECONDS = 0.5f;

    /// <summary>
    /// The first value is where the tiles' factors appear, as a share of the canvas height from the top. The second is how many canvas
    /// units this board hangs above the factors.
    /// </summary>
    private const float WINDOWS = 0.367f, ABOVE = 146;

    private readonly DigitWindows m_Amount;
    private readonly Label m_Title;
    private readonly Frame m_Invitation;
    private bool m_IsNewWin;
    private float m_Away;
    private long m_Won;

    public JackpotBoard(BoardwalkPaidRollConfigData config)
    {
        (Anchor, Y) = (new Vector2(0.5f, 1 - WINDOWS), m_Away = OutOfSight);
        var (look, title) = (DeluxeDice.LookOf(config), "PAID_ROLL_TITLE_" + config.DiceType.ToUpperInvariant());
        var glow = DeluxeDice.GlowOf(look);
        m_Amount = new DigitWindows($"board/factor_{look}", config.JackpotAmount) { Name = "Jackpot", Y = -24 };
        m_Title = new Label(Text.Key(LanguageManager.Instance.Knows(title) ? title : "JACKPOT"), TextLook.Title, 38) { Y = 2, MaxWidth = 342 };
        Add(new Image("fx/glow", 1300) { Scale = new Vector2(1, 0.4f), Tint = glow, Light = true, Alpha = 0.8f });
        Add(m_Amount);
        Add(m_Invitation = new Frame("ui/label")
        {
            Name = "RollInvitation",
            Size = new Vector2(560, 46),
            Y = -118,
            Scale = Vector2.Zero,
            Content = { new Label(Text.Key("PRESS_ROLL_NOW", ("COLOR", $"#{glow.R:X2}{glow.G:X2}{glow.B:X2}")), TextLook.Light, 28) { MaxWidth = 520 } },
        });
        Add(new Frame("ui/title_sign") { Size = new Vector2(520, 84), Y = 82, Content = { m_Title } });
    }

    /// <summary>Whether a label invites the player to press the roll button.</summary>
    public bool Invites { set => m_Invitation.TweenScale(value ? 1 : 0, value ? 0.33f : 0.15f, value ? Ease.OutExpo : Ease.InCubic).Replacing(); }

    /// <summary>Whether the board is out of sight.</summary>
    public bool IsAway => Y >= m_Away;

    private static float OutOfSight => ABOVE + DROP + WINDOWS * (Stage.Current.Screen.Canvas.Y - Screen.Design.Y);

    /// <summary>Lowers the board, or pulls it out of sight to make room for dice and wins.</summary>
    public void Show(bool isShown) => this.TweenY(isShown ? ABOVE : m_Away = OutOfSight, DROP_SECONDS, isShown ? Ease.OutBack : Ease.InQuad).Replacing();

    /// <summary>Hides the board. The next win starts a new sum.</summary>
    public void BeginThrow()
    {
        m_IsNewWin = true;
        Show(false);
    }

    /// <summary>Shows the board and adds a win to the sum of this roll.</summary>
    public void Count(long won)
    {
        Show(true);
        if (m_IsNewWin) m_Won = 0;
        m_IsNewWin = false;
        m_Title.Text = Text.Key("CHIPS_WON");
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_INCREASE, oneShot: true);
        m_Amount.CountTo(m_Won, m_Won += won, COUNT_SECONDS);
    }
}
