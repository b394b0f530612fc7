using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A button that looks like a building or object of the village. Its position is the foot of the picture, where a plate shows the current
/// state. Beside a table the picture is smaller.
/// </summary>
public class VillageButton : BaseHUDButton
{
    private const float PLATE_HEIGHT = 42, LEAST_PLATE = 96, PLATE_MARGIN = 36;

    /// <summary>The greatest width of the plate's text, so that the plates of neighbouring buttons don't touch.</summary>
    private const float MOST_WORDS = 128, MOST_WORDS_IN_ROW = 142;

    /// <summary>
    /// For a button without room above it: the height at which its speech balloon hangs, and the X position from which on the balloon leans
    /// to the left.
    /// </summary>
    private const float UNDER_PLATE = -34, RIGHT_HALF = 400;

    private const float PULSE = 1.25f, PULSE_SECONDS = 0.25f;

    private const float FAR_FROM_EDGE = -420, BETWEEN_X = -64, BETWEEN_WIDTH = 270;

    private readonly Node m_Thing;
    private readonly float m_FigureSize;
    private readonly Action m_Open;
    private readonly CallingLight m_Light = new(new Vector2(330)) { Y = 74 };
    private readonly Frame m_Plate = new("ui/label") { Y = -8, Active = false };
    private readonly Label m_Words = new("", TextLook.Light, 23) { MaxWidth = MOST_WORDS };
    private readonly HudBadge m_Waiting;
    private bool m_ShowsPlate = true;
    private TipBalloon? m_Tip;
    private float m_TipHeight;

    /// <param name="badge">The position of the badge, counted from the foot. If null, it is at the upper right of the picture.</param>
    /// <param name="figureSize">The size of an animated figure, which can't be measured like a picture.</param>
    public VillageButton(Node thing, Action open, Vector2? badge = null, float figureSize = 168)
    {
        (m_Thing, m_Open, m_FigureSize) = (thing, open, figureSize);
        m_Waiting = HudBadge.Waiting(badge ?? Room * new Vector2(0.39f, 0.76f));
        m_Plate.Add(m_Words);
        Insert(0, m_Light);
        Face.Add(thing);
        Face.Add(m_Plate);
        Face.Add(m_Waiting);
    }

    public Text Plate
    {
        get => m_Words.Text;
        set
        {
            m_Words.Text = value;
            ShowsPlate = m_ShowsPlate;
        }
    }

    /// <summary>Whether the player can get something for free here. The plate's text is then golden.</summary>
    public bool IsFree { set => m_Words.Look = value ? TextLook.Gold : TextLook.Light; }

    /// <summary>The number in the red badge: how many things wait for the player here.</summary>
    public int Waiting { set => m_Waiting.Count = value; }

    /// <summary>Whether the red badge shows "!", because something waits that isn't counted.</summary>
    protected bool HasSomething { set => m_Waiting.Calls = value; }

    public override bool IsLit { set => m_Light.Active = value; }

    public override float WordScale
    {
        set
        {
            m_Plate.Scale = new Vector2(value);
            m_Words.MaxWidth = value > 1 ? MOST_WORDS_IN_ROW : MOST_WORDS;
        }
    }

    public override bool HasRoomAbove
    {
        set
        {
            if (m_Tip is not { } tip) return;
            // In very wide windows the balloon goes between the cards and the next button, so that it doesn't hide the name of a card.
            var isBetween = value && tip.LeansLeft && X < FAR_FROM_EDGE;
            (tip.X, tip.Y, tip.MaxWidth) = (isBetween ? BETWEEN_X : 0, value ? m_TipHeight : UNDER_PLATE, isBetween ? BETWEEN_WIDTH : TipBalloon.WIDEST);
            tip.IsInTheWay = !value;
            tip.Turn(value ? tip.LeansLeft && !isBetween : X > RIGHT_HALF, hangs: !value);
        }
    }

    /// <summary>
    /// The balloon in which the button shows hints. The height that is set here is used only if there is room above the button.
    /// </summary>
    protected TipBalloon Tip
    {
        get => m_Tip!;
        init
        {
            (m_Tip, m_TipHeight, value.Layer) = (value, value.Y, UiLayers.Hud);
            Add(value);
        }
    }

    /// <summary>Lets the plate's text jump, because what it counts has gone on.</summary>
    protected void PulsePlate()
    {
        m_Words.Scale = new Vector2(PULSE);
        m_Words.TweenScale(1, PULSE_SECONDS, Ease.OutBack).Replacing();
    }

    protected float BadgeScale { set => m_Waiting.Scale = new Vector2(value); }

    protected bool ShowsPlate
    {
        set
        {
            m_ShowsPlate = value;
            m_Plate.Active = value && !m_Words.Text.IsEmpty;
        }
    }

    /// <summary>The size of the picture, from its foot up.</summary>
    private Vector2 Room => m_Thing is Image picture ? picture.PreferredSize : new Vector2(m_FigureSize);

    /// <summary>Creates a picture of the village. The ground in these pictures is at y = 222 of 240.</summary>
    public static Node Thing(string picture, float width = 168) => new Image("village/" + picture, width) { Pivot = new Vector2(0.5f, 18 / 240f) };

    /// <summary>The picture and its plate, which can be pressed.</summary>
    protected override Box Outline
    {
        get
        {
            var room = Room;
            var width = Math.Min(168, room.X);
            return new Box(-width / 2, -32, width, 32 + room.Y * 0.95f);
        }
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Plate.Size = new Vector2(Math.Max(LEAST_PLATE, m_Words.Extent.X + PLATE_MARGIN), PLATE_HEIGHT);
    protected override void OnClick() => m_Open();
}
