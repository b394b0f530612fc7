using Quillfern.Engine;

namespace Quillfern.GameBase.Tables;

/// <summary>Notices when the server sends something later than it has announced.</summary>
public sealed class ServerWatch(TableEvents events) : Component, IUpdate
{
    private double m_ExpectedBy = double.MaxValue;
    private bool m_IsLate;

    public void Expect(double seconds) => m_ExpectedBy = Stage.Current.Time.Real + seconds;

    public void Clear()
    {
        m_ExpectedBy = double.MaxValue;
        if (!m_IsLate) return;
        m_IsLate = false;
        events.Delayed(false);
    }

    /// <summary>When play has ended for the player, or the connection is lost, nothing more comes.</summary>
    protected override void OnCreate()
    {
        Hear(events.OnOver, Clear);
        Hear(events.OnInterrupted, Clear);
    }

    public void Update()
    {
        if (m_IsLate || Stage.Current.Time.Real < m_ExpectedBy) return;
        m_IsLate = true;
        events.Delayed(true);
    }
}
