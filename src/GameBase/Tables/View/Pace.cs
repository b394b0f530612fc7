using Quillfern.Engine;

namespace Quillfern.GameBase.Tables.View;

/// <summary>
/// Sets how fast one table is shown: at its normal speed, or instantly when more messages are waiting. It also plays the table's sounds.
/// </summary>
public sealed class Pace
{
    private readonly TableView m_View;
    private readonly TableQueue m_Queue;
    private bool m_CutShort;

    public Pace(TableView view, TableQueue queue)
    {
        (m_View, m_Queue) = (view, queue);
        queue.InstantAnimationChanged += instant => m_CutShort |= instant && ShowdownBusy;
    }

    public bool Instant => m_CutShort || m_Queue.InstantAnimation;

    /// <summary>
    /// Whether the winnings are being divided. If the table has to hurry during this time, everything up to the end of the division is
    /// shown instantly.
    /// </summary>
    public bool ShowdownBusy
    {
        get;
        set
        {
            field = value;
            m_CutShort = false;
        }
    }

    /// <summary>
    /// Waits, but ends the wait when the table has to hurry. Throws <see cref="OperationCanceledException"/> when the table is closed, so
    /// that nothing more is shown.
    /// </summary>
    public Task Wait(float seconds) => WaitUntil(Stage.Current.Time.Scaled + seconds);

    /// <summary>
    /// Waits like <see cref="Wait"/>, but until a moment in seconds of <see cref="Engine.GameTime.Scaled"/>. Each wait ends with a frame, so
    /// many short waits in a row would take too long.
    /// </summary>
    public async Task WaitUntil(double moment)
    {
        if (Instant) return;
        if (!await Waits.WaitUntil(() => Instant || Stage.Current.Time.Scaled >= moment, m_View.DestroyToken))
            throw new OperationCanceledException("The table has been closed.");
    }

    /// <summary>Plays a sound if the table is on the screen.</summary>
    public void Play(string sound, bool oneShot = false) => m_View.PlaySound(sound, oneShot);
}
