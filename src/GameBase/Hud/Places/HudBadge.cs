using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A badge with a number. A red badge counts what waits for the player. A green badge counts messages and requests of other players, which
/// are less urgent. Hidden if the number is 0.
/// </summary>
public sealed class HudBadge : Node
{
    private const float LEAST = 44;
    private const int MOST = 99;

    private readonly bool m_IsTalk;
    private readonly Label m_Label = new("", TextLook.Light, 24) { Y = 1 };
    private int m_Count;

    private HudBadge(bool isTalk, Vector2 place)
    {
        (m_IsTalk, Active) = (isTalk, false);
        // The badge gets wider with long numbers. It grows to the left, so that it doesn't cover the button to the right.
        (Pivot, Position) = isTalk ? (Anchors.Centre, place) : (Anchors.Right, place + new Vector2(LEAST / 2, 0));
        Add(isTalk ? new Image("ui/level_mark", 50) : new Frame("ui/badge") { Stretch = 0 });
        Add(m_Label);
    }

    public int Count
    {
        get => m_Count;
        set
        {
            m_Count = value;
            Active = value > 0;
            Write(value > MOST ? $"{MOST}+" : value.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Whether the badge shows "!" instead of a number, because something is new.</summary>
    public bool Calls
    {
        set
        {
            Active = value;
            Write("!");
        }
    }

    public static HudBadge Waiting(Vector2 place) => new(false, place);
    public static HudBadge Talk(Vector2 place) => new(true, place);

    private void Write(string words)
    {
        m_Label.Text = words;
        Size = m_IsTalk ? new Vector2(50) : new Vector2(Math.Max(LEAST, 20 + 15 * words.Length), LEAST);
        m_Label.MaxWidth = m_IsTalk ? 40 : 0;
    }
}
