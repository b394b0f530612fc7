using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Community;

/// <summary>A row with a value that two buttons raise and lower in steps. At the ends of its range, one of them is disabled.</summary>
internal sealed class StepRow : Frame
{
    private readonly Func<long> m_Value;
    private readonly Func<int, long> m_Next;
    private readonly Func<long, Text> m_Words;
    private readonly Label m_Shown = new("", TextLook.DarkBold, 27) { Name = "Value", MaxWidth = 130 };
    private readonly RoundButton m_Less, m_More;

    /// <param name="next">Returns the value after a step: 1 upwards, -1 downwards. At the end of the range, that is the present value.</param>
    /// <param name="choose">Called with the new value.</param>
    /// <param name="words">Describes a value. By default, it is written as a plain number.</param>
    public StepRow(
        string icon, string name, Func<long> value, Func<int, long> next, Action<long> choose, Func<long, Text>? words = null, float width = 688)
        : base("ui/frame_sheet")
    {
        (m_Value, m_Next, m_Words) = (value, next, words ?? (static number => $"{number}"));
        Size = new Vector2(width, 76);
        var (left, right) = (-width / 2, width / 2);
        m_Shown.X = right - 154;
        Add(new Image(icon, 54) { X = left + 48 });
        Add(new Label(Text.Key(name), TextLook.DarkBold, 27) { Pivot = Anchors.Left, X = left + 92, MaxWidth = width - 388 });
        Add(m_Shown);
        Add(m_Less = new RoundButton("ui/btn_round_naked", "icons/minus", () => Move(-1), 76) { Name = "LessButton", X = right - 258 });
        Add(m_More = new RoundButton("ui/btn_round_naked", "icons/plus", () => Move(1), 76) { Name = "MoreButton", X = right - 46 });
        Refresh();

        void Move(int direction)
        {
            choose(next(direction));
            Refresh();
        }
    }

    /// <summary>Shows the present value and the steps that are possible now, which may depend on other rows.</summary>
    public void Refresh()
    {
        m_Shown.Text = m_Words(m_Value());
        (m_Less.Interactable, m_More.Interactable) = (m_Next(-1) != m_Value(), m_Next(1) != m_Value());
    }
}
