using System.Diagnostics;

namespace Quillfern.Load;

/// <summary>Measures the memory of the server while it works, in megabytes.</summary>
internal sealed class Memory(Process process)
{
    private readonly List<double> m_Samples = [];

    /// <summary>Returns the average memory during one quarter of the run.</summary>
    /// <param name="number">The quarter, counted from 0.</param>
    public double Quarter(int number) => m_Samples.Chunk((m_Samples.Count + 3) / 4).ElementAt(number).Average();

    public async Task Watch(CancellationToken end)
    {
        while (!end.IsCancellationRequested)
        {
            process.Refresh();
            m_Samples.Add(process.WorkingSet64 / 1e6);
            await Task.Delay(500, CancellationToken.None);
        }
    }
}
