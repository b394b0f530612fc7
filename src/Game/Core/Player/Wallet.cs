using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Player;

/// <summary>
/// The one place that changes what the player owns. Effects only delay what is shown: an animation that never runs costs nobody a chip.
/// </summary>
public sealed class Wallet : Singleton<Wallet>
{
    private int m_OpenTables;
    private long m_Held;

    /// <summary>Chips in the bank.</summary>
    public long Chips => User.Chips;

    /// <summary>What the counter shows: the bank less the wins that are still on their way to it.</summary>
    public long ShownChips => Math.Max(0, Chips - m_Held);

    /// <summary>Goes up whenever a table opens or closes.</summary>
    public int TableChanges { get; private set; }
    public bool HasOpenTables => m_OpenTables > 0;

    /// <summary>Called when a win that was held back may be seen.</summary>
    public event Action? Shown;

    private static UserInformation User => UserManager.Instance.Information;

    public void Change(long chips) => User.Chips += chips;
    public void Set(long chips) => User.Chips = chips;

    /// <summary>Books a win at once and holds it back from the counter until the returned promise is disposed.</summary>
    public IDisposable Win(long chips)
    {
        var held = Hold(chips);
        User.Chips += chips;
        return held;
    }

    /// <summary>Holds back what is booked elsewhere.</summary>
    public IDisposable Hold(long chips)
    {
        m_Held += chips;
        return new Promise(this, chips);
    }

    /// <summary>What the player owns, as a reply tells it.</summary>
    public void Take(JsonElement bank)
    {
        if (bank.Long("chips", User.Chips) is var chips && chips != User.Chips) User.Chips = chips;
        if (bank.Long("gold", User.HalvestraMoney) is var gold && gold != User.HalvestraMoney) User.HalvestraMoney = gold;
    }

    public void TableOpened()
    {
        m_OpenTables++;
        TableChanges++;
    }

    public void TableClosed()
    {
        m_OpenTables--;
        TableChanges++;
    }

    /// <summary>A new player begins with nothing on its way. His tables close by themselves.</summary>
    public void Reset() => m_Held = 0;

    private sealed class Promise(Wallet wallet, long chips) : IDisposable
    {
        private bool m_Kept;

        public void Dispose()
        {
            if (m_Kept) return;
            m_Kept = true;
            wallet.m_Held = Math.Max(0, wallet.m_Held - chips);
            wallet.Shown?.Invoke();
        }
    }
}
