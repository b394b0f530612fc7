using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Support;

/// <summary>Gives the wallet balances as a server would send them.</summary>
public static class WalletTold
{
    private static long m_Number;

    public static void Change(this Wallet wallet, long chips) =>
        wallet.Apply(new Balance(wallet.Chips + chips, UserManager.Instance.Information.HalvestraMoney, ++m_Number));

    /// <summary>Adds chips at once, but keeps them off the counter until the returned promise is disposed of.</summary>
    public static IDisposable Win(this Wallet wallet, long chips)
    {
        var held = wallet.Hold(chips);
        wallet.Change(chips);
        return held;
    }
}
