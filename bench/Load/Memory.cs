using System.Diagnostics;

namespace Quillfern.Load;

/// <summary>The memory of the server while it works, in megabytes.</summary>
internal sealed class Memory(Process process)
{
    private readonly List<double> m_Samples = [];

    public double Half => m_Samples[m_Samples.Count / 2];

    public double End => m_Samples[^1];

    public double Most => m_Samples.Skip(m_Samples.Count / 2).Max();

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
