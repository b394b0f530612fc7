using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// Something of the village that can be pressed. The node is where it stands; a plate at its foot tells how things are there. Beside a table
/// it has the same parts, with a smaller picture.
/// </summary>
public class VillageButton : BaseHUDButton
{
    private const float PLATE_HEIGHT = 42, LEAST_PLATE = 96, PLATE_MARGIN = 36;

    /// <summary>So that neighbours never touch.</summary>
    private const float MOST_WORDS = 128, MOST_WORDS_IN_ROW = 142;

    /// <summary>Where the button's balloon hangs when there is no room above, and from where on in its row that leans to the left.</summary>
    private const float UNDER_PLATE = -34, RIGHT_HALF = 400;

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

    /// <param name="badge">Where its badge is, from the foot. Unless given, at the upper right of its picture.</param>
    /// <param name="figureSize">What a figure takes, which has no size of its own.</param>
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

    /// <summary>The plate's words are golden: something can be had here for nothing.</summary>
    public bool IsFree { set => m_Words.Look = value ? TextLook.Gold : TextLook.Light; }

    /// <summary>Red: so many things wait to be collected.</summary>
    public int Waiting { set => m_Waiting.Count = value; }

    internal override bool IsLit { set => m_Light.Active = value; }

    internal override float WordScale
    {
        set
        {
            m_Plate.Scale = new Vector2(value);
            m_Words.MaxWidth = value > 1 ? MOST_WORDS_IN_ROW : MOST_WORDS;
        }
    }

    internal override bool HasRoomAbove
    {
        set
        {
            if (m_Tip is not { } tip) return;
            // In very wide windows it stands between the cards and the next place, and not over the name of a card.
            var isBetween = value && tip.LeansLeft && X < FAR_FROM_EDGE;
            (tip.X, tip.Y, tip.MaxWidth) = (isBetween ? BETWEEN_X : 0, value ? m_TipHeight : UNDER_PLATE, isBetween ? BETWEEN_WIDTH : TipBalloon.WIDEST);
            tip.IsInTheWay = !value;
            tip.Turn(value ? tip.LeansLeft && !isBetween : X > RIGHT_HALF, hangs: !value);
        }
    }

    /// <summary>What the button has to say. The balloon's height is that of the thing in the village.</summary>
    protected TipBalloon Tip
    {
        get => m_Tip!;
        init
        {
            (m_Tip, m_TipHeight, value.Layer) = (value, value.Y, UiLayers.Hud);
            Add(value);
        }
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

    /// <summary>What the thing takes, from its foot up.</summary>
    private Vector2 Room => m_Thing is Image picture ? picture.PreferredSize : new Vector2(m_FigureSize);

    /// <summary>A drawing of the village, which stands on y = 222 of 240.</summary>
    public static Node Thing(string picture, float width = 168) => new Image("village/" + picture, width) { Pivot = new Vector2(0.5f, 18 / 240f) };

    /// <summary>The whole drawing with its plate.</summary>
    public override bool Covers(Vector2 local) => MathF.Abs(local.X) < Math.Min(84, Room.X / 2) && local.Y > -32 && local.Y < Room.Y * 0.95f;

    protected override bool Arranges => true;
    protected override void Arrange() => m_Plate.Size = new Vector2(Math.Max(LEAST_PLATE, m_Words.Extent.X + PLATE_MARGIN), PLATE_HEIGHT);
    protected override void OnClick() => m_Open();
}
