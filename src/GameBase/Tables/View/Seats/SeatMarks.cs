using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables.View;

/// <summary>A flame for a player who keeps winning, and a crown for the one with the most chips at the table.</summary>
public sealed class SeatMarks : Node
{
    private const float OVERLAP = 0.2f;

    private readonly Image m_Fire = new("icons/fire", 54) { Name = "OnFire", Position = new Vector2(-60, 34), Active = false };
    private readonly Image m_Crown = new("icons/crown", 58) { Name = "ChipLeader", Position = new Vector2(58, 42), Rotation = -24, Active = false };
    private double m_FreeAt;

    public SeatMarks()
    {
        Add(m_Fire);
        Add(m_Crown);
    }

    /// <returns>
    /// Seconds until there is room for the words that announce the flame or the crown. Null if there is nothing to announce.
    /// </returns>
    public float? Set(string type, bool isOn, bool instant)
    {
        var mark = type == PokerPlayerStatusData.ON_FIRE ? m_Fire : m_Crown;
        if (mark.Active == isOn) return null;
        mark.Active = isOn;
        if (!isOn || instant) return null;
        mark.Scale = Vector2.Zero;
        mark.TweenScale(1, 0.33f, Ease.OutBack).Replacing();
        return ReserveWords();
    }

    /// <summary>Reserves the room over the seat for words or pictures that appear there. Returns the seconds until it is free.</summary>
    /// <param name="seconds">How long they are visible. The next ones may appear while they fade.</param>
    public float ReserveWords(float seconds = RewardTextAnimation.USUAL)
    {
        var wait = Math.Max(0, m_FreeAt - Stage.Current.Time.Scaled);
        m_FreeAt = Stage.Current.Time.Scaled + wait + seconds - OVERLAP;
        return (float)wait;
    }
}
