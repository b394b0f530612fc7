using Quillfern.Engine;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Poker.View;

/// <summary>How fast one table is shown: in its own time, or at once when more is waiting. And whether it is heard.</summary>
internal sealed class Pace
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

    /// <summary>The winnings are being divided. Once that has been cut short it isn't slowed down again.</summary>
    public bool ShowdownBusy
    {
        get;
        set
        {
            field = value;
            m_CutShort = false;
        }
    }

    /// <summary>Seconds that end early when the table has to hurry. Nothing follows once the table is closed.</summary>
    public async Task Wait(float seconds)
    {
        if (Instant) return;
        var until = Stage.Current.Time.Scaled + seconds;
        if (!await Waits.WaitUntil(() => Instant || Stage.Current.Time.Scaled >= until, m_View.DestroyToken))
            throw new OperationCanceledException("The table has been closed.");
    }

    /// <summary>Only the table on the screen is heard.</summary>
    public void Play(string sound, bool oneShot = false) => m_View.PlaySound(sound, oneShot);
}
