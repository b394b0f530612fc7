using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tower.Floors;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tower;

/// <summary>
/// A small map of the tower, which stays in sight however far the tower itself has sunk. Its mark is on the floor to be played, or on the
/// lowest one before a climb.
/// </summary>
internal sealed class TowerMap : Node
{
    private const float STEP = 45, UNDER_CROWN = 126, SLIDE_SECONDS = 0.4f, MISS_SECONDS = 0.5f;

    /// <summary>The number of floors that fit below the closing button. If there are more, their marks are smaller and closer together.</summary>
    private const int FLOORS = 10;

    private const float JACKPOT_SCALE = 1.125f, JACKPOT_SECONDS = 0.25f;

    private readonly List<(Image Mark, Label Number)> m_Marks = [];

    private Label m_Jackpot = new("", TextLook.Gold, 22);

    /// <summary>The distance from mark to mark.</summary>
    private float m_Step = STEP;

    private long? m_Top;
    private Image m_Now = new("tower/mark_now"), m_Crown = new("icons/crown", 62);

    public TowerMap()
    {
        Anchor = Anchors.BottomRight;
        Position = new Vector2(-50, TowerView.BOARD_TOP + 62);
    }

    public void Build(int rows)
    {
        Clear();
        m_Marks.Clear();
        m_Step = STEP * Math.Min(1, (float)FLOORS / rows);
        var scale = new Vector2(m_Step / STEP);
        Add(new Frame("ui/frame_panel") { Size = new Vector2(84, rows * m_Step + UNDER_CROWN), Pivot = Anchors.Bottom, Y = -38, Alpha = 0.85f });
        Add(m_Now = new Image("tower/mark_now") { Scale = scale });
        for (var i = 0; i < rows; i++)
        {
            var y = i * m_Step;
            m_Marks.Add((new Image("tower/mark") { Y = y, Scale = scale }, new Label($"{i + 1}", TextLook.Soft, 22) { Y = y + 2, Scale = scale }));
            Add(m_Marks[i].Mark);
            Add(m_Marks[i].Number);
        }
        Add(m_Crown = new Image("icons/crown", 62) { Y = rows * m_Step + 34 });
        m_Jackpot = new Label("", TextLook.Gold, 22) { Name = "TowerMapJackpot", Y = rows * m_Step, Smallest = 10, MaxWidth = 70 };
        Add(m_Jackpot);
        Show(0, 0);
    }

    /// <summary>The chips that the top pays, in their short form. When the amount changes, the label grows for a moment.</summary>
    public long Jackpot
    {
        set
        {
            m_Jackpot.Text = Amounts.ShortFormatNumberRichText(value, 1_000);
            if (m_Top is not null && m_Top != value)
            {
                m_Jackpot.Scale = Vector2.One;
                m_Jackpot.TweenScale(JACKPOT_SCALE, JACKPOT_SECONDS).Repeat(2, Rounds.Yoyo).Replacing();
            }
            m_Top = value;
        }
    }

    /// <summary>Marks the floor where a climb has failed.</summary>
    public void Miss()
    {
        m_Now.Tint = "#E0455F";
        var missed = m_Now;
        this.DelayedAction(() => missed.Tint = Colour.White, MISS_SECONDS);
    }

    /// <param name="now">The floor to be played; -1 for none.</param>
    /// <param name="passed">How many floors are lit.</param>
    public void Show(int now, int passed)
    {
        for (var i = 0; i < m_Marks.Count; i++)
        {
            m_Marks[i].Mark.Show(i < passed ? "tower/mark_lit" : "tower/mark");
            m_Marks[i].Number.Look = i < passed ? TextLook.DarkBold : TextLook.Soft;
        }
        m_Crown.Grey = m_Marks.Count > 0 && passed == m_Marks.Count ? 0 : 0.6f;
        m_Now.Active = now >= 0 && now < m_Marks.Count;
        m_Now.TweenY(now * m_Step + 1, SLIDE_SECONDS, Ease.InOutQuad).Replacing();
    }
}
