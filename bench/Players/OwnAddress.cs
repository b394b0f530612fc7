namespace Quillfern.Players;

/// <summary>Addresses of this machine for servers of tests and benches, apart from those at which a game started by hand looks for room.</summary>
public static class OwnAddress
{
    /// <summary>As many for each process. Those that run at the same time have numbers that lie near each other.</summary>
    private const int FOR_EACH = 480;

    private const int PROCESSES = 32_768;

    private static int m_Last;

    /// <returns>One that no other server has, of this process or of another one that runs tests.</returns>
    public static string New()
    {
        var number = (Environment.ProcessId % PROCESSES * FOR_EACH) + (Interlocked.Increment(ref m_Last) % FOR_EACH);
        return $"127.{(number / (254 * 254)) + 10}.{(number / 254 % 254) + 1}.{(number % 254) + 1}";
    }
}
