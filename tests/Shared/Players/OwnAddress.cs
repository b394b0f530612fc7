namespace Quillfern.Shared.Players;

/// <summary>Loopback addresses for the servers of tests and benches. A game that is started by hand doesn't use them.</summary>
public static class OwnAddress
{
    /// <summary>The number of addresses that each process has for itself. The process's ID decides which ones.</summary>
    private const int FOR_EACH = 480;

    private const int PROCESSES = 32_768;

    private static int m_Last;

    /// <returns>A loopback address that no other test server uses.</returns>
    public static string New()
    {
        var number = (Environment.ProcessId % PROCESSES * FOR_EACH) + (Interlocked.Increment(ref m_Last) % FOR_EACH);
        return $"127.{(number / (254 * 254)) + 10}.{(number / 254 % 254) + 1}.{(number % 254) + 1}";
    }
}
