using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>A card that rises from a chance or treasure tile, turns over and stays until the player has read it.</summary>
internal sealed class TileCard : Node
{
    /// <summary>Added to the name of a card's front to get the picture of its back.</summary>
    public const string BACK = "_back";

    private const float TURN_SECONDS = 0.6f;
    private const float UNTIL_HINT = 3;

    /// <summary>
    /// The position of the hint that a press closes the card. While the player rolls deluxe dice, the hint is higher, since the roll button
    /// takes its usual place.
    /// </summary>
    private const float HINT_Y = -470, HINT_BY_NIGHT_Y = -306;

    private readonly Blocker m_Shade;
    private readonly Image m_Back;
    private readonly Node m_Front;
    private readonly Node m_Card;
    private readonly Node m_Light;
    private readonly bool m_IsByNight;
    private bool m_IsRead;
    private IDisposable? m_Escape;

    /// <summary>Seconds after which the card closes by itself. Null if the player is asked to close it.</summary>
    public float? Stays { get; init; }

    /// <param name="picture">The drawing of the front. The name of the back's drawing follows from it.</param>
    /// <param name="gain">What the card brings: an amount, or the tile to which it takes the piece.</param>
    /// <param name="from">The position of the card's tile, measured from the middle of the screen.</param>
    public TileCard(string picture, Text title, Text words, Text gain, Vector2 from, bool isByNight = false)
    {
        (Stretch, m_IsByNight) = (0, isByNight);
        m_Back = new Image(picture + BACK, 420);
        m_Front = new Node
        {
            Active = false,
            Content =
            {
                new Image(picture, 420),
                new Label(title, TextLook.DarkBold, 34) { Y = -34, MaxWidth = 330 },
                new Label(words, TextLook.Faint, 24) { Y = -102, Size = new Vector2(310, 96), Align = Anchors.Centre, Wraps = true, LineHeight = 1.3f },
                new Label(gain, TextLook.Hero, 62)
                { Y = -196, Size = new Vector2(310, 84), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f },
            },
        };
        m_Light = new Node
        {
            Alpha = 0,
            Content =
            {
                new Image("fx/rays", 1150) { Light = true, Alpha = 0.5f, Tint = "#FFE3A0" },
                new Image("fx/glow", 1000) { Light = true, Alpha = 0.6f, Tint = "#FFC65A" },
            },
        };
        m_Card = new Node { Position = from, Scale = new Vector2(0.2f), Content = { m_Back, m_Front } };
        Add(m_Shade = new Blocker(0.6f, () => m_IsRead = true) { Name = "TileCard", Alpha = 0 });
        Add(m_Light);
        Add(m_Card);
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(() => m_IsRead = true);

    protected override void OnDisable()
    {
        m_Escape?.Dispose();
        base.OnDisable();
    }

    public IEnumerator Play()
    {
        SoundManager.Instance.PlaySound(SoundNames.CLICK_TILE);
        SoundManager.Instance.PlaySound(m_IsByNight ? SoundNames.PAID_ROLL_SHOW_CHANCE_TREASURE_CHEST_CARD : SoundNames.SHOW_CHANCE_TREASURE_CHEST_CARD);
        var half = TURN_SECONDS / 2;
        m_Shade.TweenAlpha(1, TURN_SECONDS, Ease.Linear);
        m_Light.TweenAlpha(1, TURN_SECONDS, Ease.Linear);
        m_Card.TweenPosition(new Vector2(0, 44), TURN_SECONDS, Ease.OutQuad);
        m_Card.TweenScale(new Vector2(0, 0.7f), half, Ease.InQuad).OnComplete(() =>
        {
            (m_Back.Active, m_Front.Active) = (false, true);
            m_Card.TweenScale(1.08f, half, Ease.OutBack);
        });
        yield return new Seconds(TURN_SECONDS);
        m_IsRead = false;
        yield return new WaitForSecondsOrUntil(Stays ?? UNTIL_HINT, () => m_IsRead);
        if (!m_IsRead && Stays is null)
        {
            var hint = new Label(Text.Key("TAP_TO_CONTINUE"), TextLook.Light, 32) { Y = m_IsByNight ? HINT_BY_NIGHT_Y : HINT_Y, Alpha = 0 };
            Add(hint);
            hint.TweenAlpha(1, 0.5f, Ease.Linear);
            hint.TweenScale(0.95f, 0.75f, Ease.InOutSine).Forever(Rounds.Yoyo);
            yield return new Until(() => m_IsRead);
        }
        SoundManager.Instance.PlaySound(m_IsByNight ? SoundNames.PAID_ROLL_HIDE_CARD : SoundNames.CLICK_TILE);
        this.TweenAlpha(0, 0.2f, Ease.Linear).OnComplete(Destroy);
    }
}
