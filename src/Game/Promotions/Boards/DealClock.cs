/*
 * Counts down to a fixed end time on a label that fits its width to the text. It listens to the
 * second's tick while enabled, and each tick redraws the text. The first tick with no time left
 * stops the listening and calls the owner, even if the time was already over at construction.
 */
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>A countdown on a dark label.</summary>
internal sealed class DealClock : Frame
{
    private readonly long m_EndsAt;
    private readonly Label m_Left;
    private readonly Image m_Clock;
    private readonly float m_Type;
    private readonly Action? m_Ended;

    /// <param name="type">The type size.</param>
    /// <param name="ended">Called once, when the time is over.</param>
    public DealClock(long endsAt, float type, Action? ended = null) : base("ui/label")
    {
        (Name, m_EndsAt, m_Type, m_Ended) = ("DealClock", endsAt, type, ended);
        Add(m_Clock = new Image("icons/clock", type * 1.5f));
        Add(m_Left = new Label("", TextLook.Light, type) { X = type * 0.75f, MaxWidth = 9 * type });
        Show();
    }

    private long SecondsLeft => TimeManager.Instance.SecondsUntil(m_EndsAt);

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TimeEvents.OnSecondPassed, Tick);
    }

    private void Tick()
    {
        Show();
        if (SecondsLeft > 0) return;
        // Stops listening before the callback, which may close or remove the owner.
        HearNoMore();
        m_Ended?.Invoke();
    }

    private void Show()
    {
        m_Left.Text = SecondsLeft > 0 ? Times.FormatTimeDays(SecondsLeft) : Text.Key("DEAL_ENDED");
        // With type 26 and a text 100 wide, the label becomes 183.2 by 49.4 and the clock's middle
        // moves to -56.5.
        var width = Math.Min(9 * m_Type, m_Left.PreferredSize.X);
        Size = new Vector2(width + m_Type * 3.2f, m_Type * 1.9f);
        m_Clock.X = -width / 2 - m_Type * 0.25f;
    }
}
