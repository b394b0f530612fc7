using Quillfern.Engine;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Core.Player;

/// <summary>
/// What the player owns, as the server last told it: nobody else books anything. Effects only delay what is shown, so that an animation
/// that never runs costs nobody a chip.
/// </summary>
public sealed class Wallet : Singleton<Wallet>
{
    /// <summary>Presses whose answers are on their way.</summary>
    private readonly List<Task> m_Awaited = [];

    /// <summary>What the counters showed when the first of them was pressed, with what has landed since.</summary>
    private long m_MostChips, m_MostMoney;

    private long m_HeldChips, m_HeldMoney;

    /// <summary>The number of the newest balance.</summary>
    public long Number { get; private set; }

    /// <summary>Chips in the bank.</summary>
    public long Chips => User.Chips;

    /// <summary>What the counter shows: the bank less the wins that are still on their way to it.</summary>
    public long ShownChips => Math.Max(0, Math.Min(Chips - m_HeldChips, m_Awaited.Count > 0 ? m_MostChips : long.MaxValue));

    /// <inheritdoc cref="ShownChips"/>
    public long ShownBoardMoney => Math.Max(0, Math.Min(User.HalvestraMoney - m_HeldMoney, m_Awaited.Count > 0 ? m_MostMoney : long.MaxValue));

    /// <summary>Called when a win is held back. The counters may have heard of its balance a moment before.</summary>
    public readonly Event Held = new();

    /// <summary>Called when a win that was held back may be seen.</summary>
    public readonly Event Shown = new();

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>Holds back from the counters what is booked, until the returned promise is disposed of.</summary>
    public IDisposable Hold(long chips, long boardMoney = 0)
    {
        m_HeldChips += chips;
        m_HeldMoney += boardMoney;
        Held.Raise();
        return new Promise(this, chips, boardMoney);
    }

    /// <summary>
    /// Of what a press brings, the balance may arrive before the answer that tells of it. Until that is there the counters don't rise: it still
    /// lies in a chest, or under the dice. What a player owns when he comes in is no win.
    /// </summary>
    public Task<T> Await<T>(Task<T> answer)
    {
        if (Number > 0 && !answer.IsCompleted && Stage.Current.Pointer.AskedAt is not null) KeepDown(answer);
        return answer;
    }

    /// <summary>Takes what is newer than what is known, by whichever way it comes.</summary>
    public void Apply(Balance balance)
    {
        if (balance.Number <= Number) return;
        Number = balance.Number;
        if (balance.Chips != User.Chips) User.Chips = balance.Chips;
        if (balance.BoardMoney != User.HalvestraMoney) User.HalvestraMoney = balance.BoardMoney;
        User.SetExperience(balance.Level, balance.Experience);
    }

    /// <summary>Another player may come: nothing is known of him, and nothing is on its way.</summary>
    public void Reset()
    {
        (m_HeldChips, m_HeldMoney, Number) = (0, 0, 0);
        m_Awaited.Clear();
    }

    private async void KeepDown(Task answer)
    {
        if (m_Awaited.Count == 0) (m_MostChips, m_MostMoney) = (ShownChips, ShownBoardMoney);
        m_Awaited.Add(answer);
        // Whoever has asked goes on first, and holds back what he is about to show.
        await Waits.WaitForTask(answer);
        if (m_Awaited.Remove(answer) && m_Awaited.Count == 0) Shown.Raise();
    }

    private sealed class Promise(Wallet wallet, long chips, long boardMoney) : IDisposable
    {
        private bool m_Kept;

        public void Dispose()
        {
            if (m_Kept) return;
            m_Kept = true;
            wallet.m_HeldChips = Math.Max(0, wallet.m_HeldChips - chips);
            wallet.m_HeldMoney = Math.Max(0, wallet.m_HeldMoney - boardMoney);
            wallet.m_MostChips += chips;
            wallet.m_MostMoney += boardMoney;
            wallet.Shown.Raise();
        }
    }
}
