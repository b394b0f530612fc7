namespace Quillfern.Server.Accounts;

/// <summary>What gifts and prizes are counted in, so that they mean something to everybody: ten big blinds of the tables for his purse.</summary>
public static class PrizeUnit
{
    private static readonly (long Bank, long Unit)[] m_Steps = [(10_000_000, 500_000), (2_000_000, 100_000), (400_000, 20_000), (100_000, 4_000)];

    public static long For(long bank) => m_Steps.Where(step => bank >= step.Bank).Select(static step => step.Unit).FirstOrDefault(1_000);
}
