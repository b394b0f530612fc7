using System.Collections.Concurrent;

namespace Quillfern.Engine.Input;

/// <summary>Takes the system's events and hands them to the nodes they meet.</summary>
public sealed class Pointer
{
    private readonly Stage m_Stage;
    private readonly ConcurrentQueue<InputEvent> m_Events = new();

    internal Pointer(Stage stage) => m_Stage = stage;

    /// <summary>Any thread.</summary>
    public void Post(InputEvent input) => m_Events.Enqueue(input);

    internal void Dispatch()
    {
        while (m_Events.TryDequeue(out var input)) _ = m_Stage.Screen.FromPixels(input.Place);
    }
}
