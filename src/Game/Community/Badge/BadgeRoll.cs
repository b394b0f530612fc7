using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>An endless roll of cloth with badge parts, which the player drags sideways. The part in the middle is chosen.</summary>
internal sealed class BadgeRoll : BadgeRow, IDrag, IWheel, IUpdate
{
    private const float STEP = 112, IN_SIGHT = 2.4f;
    private const float SPEED = 12.5f, ARRIVED = 0.002f;

    private readonly IReadOnlyList<CommunityBadgePart> m_Parts;
    private readonly Action<CommunityBadgePart> m_Choose;
    private readonly Node[] m_Pieces;
    private readonly NotchCounter m_Notches = new();

    /// <summary>Position of the roll: the index of the part in the middle, with fractions while the roll moves.</summary>
    private float m_At;
    private int m_Chosen;
    private bool m_IsDragged;

    public BadgeRoll(IReadOnlyList<CommunityBadgePart> parts, int chosen, Func<CommunityBadgePart, Node> picture, Action<CommunityBadgePart> choose)
    {
        (m_Parts, m_Choose, Size) = (parts, choose, new Vector2(580, 108));
        m_Chosen = Math.Max(0, parts.ToList().FindIndex(part => part.PartId == chosen));
        m_At = m_Chosen;
        Add(new Frame("ui/frame_row") { Stretch = 0, Alpha = 0.6f });
        Add(new Frame("ui/frame_lit") { Size = new Vector2(STEP, 108) });
        m_Pieces = [.. parts.Select((part, i) => new Node
        {
            Name = $"Part {part.PartId}",
            Size = new Vector2(STEP, 108),
            With = { new PointerEvents { Clicked = _ => Choose(i) } },
            Content = { picture(part) },
        })];
        Add(m_Pieces);
        Place();
    }

    public void Update()
    {
        if (m_IsDragged || m_Parts.Count == 0) return;
        var left = From(m_At, m_Chosen);
        if (left == 0) return;
        m_At += MathF.Abs(left) < ARRIVED ? left : left * Math.Min(1, Stage.Current.Time.RealDelta * SPEED);
        Place();
    }

    protected override void Step(int direction) => Choose(m_Chosen + direction);

    void IDrag.BeginDrag(in PointerEvent at) => m_IsDragged = true;

    void IDrag.Drag(in PointerEvent at)
    {
        m_At -= at.Moved.X / (STEP * Math.Max(0.001f, WorldScale));
        Place();
    }

    void IDrag.EndDrag(in PointerEvent at)
    {
        m_IsDragged = false;
        Choose((int)MathF.Round(m_At));
    }

    void IWheel.Wheel(in PointerEvent at) => Choose(m_Chosen + m_Notches.Add(at));

    private void Choose(int index)
    {
        index = ((index % m_Parts.Count) + m_Parts.Count) % m_Parts.Count;
        if (index == m_Chosen) return;
        m_Chosen = index;
        m_Choose(m_Parts[index]);
    }

    /// <summary>
    /// Returns the distance from one position to another, in parts. The roll is endless, so the shorter of the two directions counts.
    /// </summary>
    private float From(float one, float other)
    {
        var way = (other - one) % m_Parts.Count;
        return way > m_Parts.Count / 2f ? way - m_Parts.Count : way < -m_Parts.Count / 2f ? way + m_Parts.Count : way;
    }

    private void Place()
    {
        for (var i = 0; i < m_Pieces.Length; i++)
        {
            var aside = From(m_At, i);
            var piece = m_Pieces[i];
            piece.Active = MathF.Abs(aside) < IN_SIGHT;
            (piece.X, piece.Scale, piece.Alpha) = (aside * STEP, new Vector2(1 - MathF.Abs(aside) * 0.14f), 1 - MathF.Abs(aside) * 0.22f);
        }
    }
}
