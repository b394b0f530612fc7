namespace Quillfern.Weather.Tests.Line;

/// <summary>What can be wrong with a line.</summary>
public enum Fault
{
    None,

    /// <summary>Everything comes two seconds late.</summary>
    Delay,

    /// <summary>The link is lost in the middle of a message, and so is each new one.</summary>
    Cut,

    /// <summary>One byte at a time.</summary>
    Drops,

    /// <summary>The link is open and nothing comes, until the weather is over.</summary>
    Silence,

    /// <summary>A message is shorter than it says.</summary>
    WrongSize,

    /// <summary>A message stops being one in its middle.</summary>
    Garbage,
    MissingField,
    MistypedField,

    /// <summary>Everything is said twice, in both directions.</summary>
    Repeats,

    /// <summary>The server is there and can't serve.</summary>
    Status500,
}

/// <summary>The weather on a line, which changes while messages are under way.</summary>
public sealed class Weather
{
    private TaskCompletionSource m_Over = new();
    private volatile Fault m_Fault;

    public Fault Fault => m_Fault;

    /// <summary>Ends when the line is good again.</summary>
    public Task Over => m_Over.Task;

    public void Turn(Fault fault)
    {
        if (m_Fault == Fault.None) m_Over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        m_Fault = fault;
        if (fault == Fault.None) m_Over.TrySetResult();
    }
}
