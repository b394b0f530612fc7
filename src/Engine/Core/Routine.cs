using System.Collections;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine;

/// <summary>A condition for which a routine can wait: <c>yield return new Seconds(0.5f)</c>. It is checked once per frame.</summary>
public abstract class Wait
{
    public abstract bool IsOver();
}

/// <summary>Waits for seconds of game time, which stands still at time scale 0.</summary>
public sealed class Seconds(float seconds) : Wait
{
    private readonly double m_End = Stage.Current.Time.Scaled + seconds;
    public override bool IsOver() => Stage.Current.Time.Scaled >= m_End;
}

/// <summary>Waits for seconds of real time, whatever the time scale is.</summary>
public sealed class RealSeconds(float seconds) : Wait
{
    private readonly double m_End = Stage.Current.Time.Real + seconds;
    public override bool IsOver() => Stage.Current.Time.Real >= m_End;
}

public sealed class Until(Func<bool> condition) : Wait
{
    public override bool IsOver() => condition();
}

/// <summary>Waits until this frame has been drawn.</summary>
public sealed class EndOfFrame : Wait
{
    public override bool IsOver() => true;
}

/// <summary>
/// Work spread over frames: an enumerator that yields null (next frame), a <see cref="Wait"/>, another enumerator or routine.
/// </summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> m_Steps = new();
    private object? m_Waiting;

    internal Routine(IEnumerator steps) => m_Steps.Push(steps);

    public bool IsDone { get; private set; }
    internal bool WaitsForEndOfFrame => m_Waiting is EndOfFrame;

    /// <summary>Ends the routine immediately: none of its remaining steps run.</summary>
    public void Stop()
    {
        IsDone = true;
        m_Waiting = null;
    }

    internal void Step()
    {
        if (IsDone) return;
        try
        {
            if (m_Waiting is Wait wait && !wait.IsOver() || m_Waiting is Routine { IsDone: false }) return;
            m_Waiting = null;
            Advance();
        }
        catch (Exception fault)
        {
            Stop();
            Log.Error("A routine failed.", fault);
        }
    }

    private void Advance()
    {
        while (!IsDone && m_Steps.TryPeek(out var steps))
        {
            if (!steps.MoveNext())
            {
                m_Steps.Pop();
                continue;
            }
            if (IsDone) return;
            if (steps.Current is IEnumerator inner)
            {
                m_Steps.Push(inner);
                continue;
            }
            m_Waiting = steps.Current;
            return;
        }
        IsDone = true;
    }
}

/// <summary>Steps all routines, in the order in which they were started.</summary>
internal sealed class Routines
{
    private readonly List<Routine> m_Running = [];

    public void Add(Routine routine) => m_Running.Add(routine);

    public void Step(bool endOfFrame)
    {
        // Read the count in each round, so that a routine that is started during this loop takes its first step in it, too. At the end of
        // the frame, a new routine has to wait for the next one.
        for (var i = 0; i < m_Running.Count; i++)
            if (m_Running[i].WaitsForEndOfFrame == endOfFrame) m_Running[i].Step();
        m_Running.RemoveAll(static routine => routine.IsDone);
    }
}
