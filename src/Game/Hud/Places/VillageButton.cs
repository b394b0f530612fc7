using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>Something of the village that can be pressed. The node is where it stands; a plate at its foot tells how things are there.</summary>
public class VillageButton : BaseHUDButton
{
    private const float PLATE_HEIGHT = 42;
    private const float LEAST_PLATE = 96;
    private const float PLATE_MARGIN = 36;
    private const float RISE = 0.03f, SINK = 0.025f;

    private readonly Action m_Open;
    private readonly Node m_Face = new();
    private readonly Frame m_Plate = new("ui/label") { Y = -8 };
    private readonly Label m_Words = new("", TextLook.Light, 23);
    private readonly Label m_Count = new("", TextLook.Light, 24) { Y = 1 };
    private readonly Frame m_Badge;

    public VillageButton(Node thing, Action open, Vector2? badge = null)
    {
        m_Open = open;
        m_Plate.Add(m_Words);
        m_Badge = new Frame("ui/badge") { Position = badge ?? new Vector2(62, 132), Active = false, Content = { m_Count } };
        m_Face.Add(thing);
        m_Face.Add(m_Plate);
        m_Face.Add(m_Badge);
        Add(m_Face);
        Plate = default;
    }

    /// <summary>What the plate says. Golden words tell of something that is free.</summary>
    public Text Plate
    {
        get => m_Words.Text;
        set
        {
            m_Words.Text = value;
            m_Plate.Active = $"{value}".Length > 0;
            m_Plate.Size = new Vector2(Math.Max(LEAST_PLATE, m_Words.PreferredSize.X + PLATE_MARGIN), PLATE_HEIGHT);
        }
    }

    public bool IsFree { set => m_Words.Look = value ? TextLook.Gold : TextLook.Light; }

    /// <summary>So many things wait to be collected.</summary>
    public int Waiting
    {
        set
        {
            m_Count.Text = $"{value}";
            m_Badge.Active = value > 0;
            m_Badge.Size = new Vector2(Math.Max(44, 20 + 15 * $"{value}".Length), 44);
        }
    }

    public float PlateScale { set => m_Plate.Scale = new Vector2(value); }

    /// <summary>A drawing of the village, which stands on y = 222 of 240.</summary>
    public static Node Thing(string picture, float width = 168) => new Image("village/" + picture, width) { Pivot = new Vector2(0.5f, 18 / 240f) };

    /// <summary>The whole drawing with its plate.</summary>
    public override bool Covers(Vector2 local) => MathF.Abs(local.X) < 84 && local.Y > -32 && local.Y < 160;

    protected override void OnClick() => m_Open();
    protected override void OnMoved() => m_Face.Scale = new Vector2((IsHovered ? 1 + RISE : 1) - (RISE + SINK) * Down);
}
