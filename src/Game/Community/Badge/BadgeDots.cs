using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>The colours for a badge's pattern, as dots. The chosen one is larger and has a light rim.</summary>
internal sealed class BadgeDots : BadgeRow
{
    private readonly IReadOnlyList<CommunityBadgePart> m_Colours;
    private readonly Action<CommunityBadgePart> m_Choose;
    private readonly Row m_Dots = new() { Spacing = 10 };
    private int m_Chosen;

    public BadgeDots(IReadOnlyList<CommunityBadgePart> colours, int chosen, Action<CommunityBadgePart> choose)
    {
        (m_Colours, m_Choose, Size) = (colours, choose, new Vector2(580, 64));
        m_Chosen = colours.ToList().FindIndex(colour => colour.PartId == chosen);
        Add(m_Dots);
        Show();
    }

    protected override void Step(int direction) => Choose(m_Chosen + direction);

    private void Choose(int index)
    {
        if (index == m_Chosen || index < 0 || index >= m_Colours.Count) return;
        m_Chosen = index;
        Show();
        m_Choose(m_Colours[index]);
    }

    private void Show()
    {
        m_Dots.Clear();
        foreach (var (i, colour) in m_Colours.Index())
        {
            var isChosen = i == m_Chosen;
            m_Dots.Add(new Node
            {
                Name = $"Colour {colour.PartId}",
                Size = new Vector2(isChosen ? 56 : 46),
                With = { new PointerEvents { Clicked = _ => Choose(i) } },
                Content =
                {
                    new Image("ui/dot", isChosen ? 54 : 40) { Tint = isChosen ? "#FFF0BE" : "#0B1526" },
                    new Image("ui/dot", isChosen ? 40 : 32) { Tint = CommunityBadgeView.ColourOf(colour) },
                },
            });
        }
    }
}
