namespace Quillfern.Shared.Line;

/// <summary>Faults of a connection.</summary>
public enum Fault
{
    None,

    /// <summary>Everything arrives two seconds late.</summary>
    Delay,

    /// <summary>The connection is cut in the middle of a message, and so is each new one.</summary>
    Cut,

    /// <summary>Data arrive one byte at a time.</summary>
    Drops,

    /// <summary>The connection stays open, but nothing arrives until the fault ends.</summary>
    Silence,

    /// <summary>Each message states a wrong size.</summary>
    WrongSize,

    /// <summary>The second half of each message from the server is garbage. Answers to commands end in their middle.</summary>
    Garbage,
    MissingField,
    MistypedField,

    /// <summary>The server gets each command twice, and each message from the server arrives twice.</summary>
    Repeats,

    /// <summary>The server answers every command with HTTP status 500.</summary>
    Status500,
}

/// <summary>The present fault of a connection, which can change while messages are on their way.</summary>
public sealed class Weather
{
    private TaskCompletionSource m_Over = new();
    private volatile Fault m_Fault;

    public Fault Fault => m_Fault;

    /// <summary>Completes when the connection works again.</summary>
    public Task Over => m_Over.Task;

    public void Turn(Fault fault)
    {
        if (m_Fault == Fault.None) m_Over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        m_Fault = fault;
        if (fault == Fault.None) m_Over.TrySetResult();
    }
}
