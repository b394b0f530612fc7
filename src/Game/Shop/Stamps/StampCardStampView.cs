using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop.Stamps;

/// <summary>A place on the card, with or without its stamp.</summary>
internal sealed class StampCardStampView : Node
{
    private static readonly float[] m_Rotations = [-5, 5, 30, 10, 5];

    private readonly Image m_Stamp, m_Mark;

    /// <param name="place">The position on the card, counted from 0.</param>
    public StampCardStampView(int place)
    {
        var angle = m_Rotations[place % m_Rotations.Length];
        Add(new Image("free/stamp_place", 156));
        Add(m_Stamp = new Image("free/stamp", 166) { Rotation = angle / 3 });
        Add(m_Mark = new Image("free/postmark", 146) { Position = new Vector2(26, -56), Rotation = angle });
    }

    /// <param name="delay">Seconds until the stamp is pressed onto the card; null for a stamp that was there before.</param>
    public void SetStamp(bool isStamped, float? delay = null)
    {
        m_Stamp.Active = m_Mark.Active = isStamped;
        if (!isStamped || delay is not { } seconds) return;
        (m_Stamp.Alpha, m_Stamp.Scale, m_Mark.Fill) = (0, new Vector2(1.6f), 0);
        m_Stamp.TweenAlpha(1, 0.1f).Delay(seconds);
        m_Stamp.TweenScale(1, 0.2f, Ease.InQuad).Delay(seconds);
        Tween.To(m_Mark, static mark => mark.Fill, static (mark, fill) => mark.Fill = fill, 1, 0.5f, Ease.InOutQuad).Delay(seconds + 0.2f);
    }
}
