using Quillfern.Engine;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Core.Player;

/// <summary>
/// What the player owns, as the server last reported it. Nothing else changes the balance. Animations only delay what the counters show, so
/// that no chips are lost if an animation never runs.
/// </summary>
public sealed class Wallet : Singleton<Wallet>
{
    /// <summary>Requests that were sent because the player pressed something, and that haven't been answered yet.</summary>
    private readonly List<Task> m_Awaited = [];

    /// <summary>
    /// The highest amounts that the counters may show until the requests in <see cref="m_Awaited"/> are answered: the amounts at the time
    /// of the first request, plus winnings that have been released since.
    /// </summary>
    private long m_MostChips, m_MostMoney;

    private long m_HeldChips, m_HeldMoney;

    /// <summary>
    /// Winnings that are being presented although the balance doesn't contain them yet. That happens if the game has to ask for balances:
    /// the next one contains these winnings.
    /// </summary>
    private readonly List<Promise> m_Coming = [];

    /// <summary>The number of the newest balance. 0 before the first one.</summary>
    public long Number { get; private set; }

    /// <summary>The chips in the bank.</summary>
    public long Chips => User.Chips;

    /// <summary>The chips that the counter shows: those in the bank without winnings that are still being presented.</summary>
    public long ShownChips => Math.Max(0, Math.Min(Chips - m_HeldChips, m_Awaited.Count > 0 ? m_MostChips : long.MaxValue));

    /// <summary>The board money that the counter shows: the player's own without winnings that are still being presented.</summary>
    public long ShownBoardMoney => Math.Max(0, Math.Min(User.HalvestraMoney - m_HeldMoney, m_Awaited.Count > 0 ? m_MostMoney : long.MaxValue));

    /// <summary>
    /// Raised when winnings are held back. Counters that have already begun to add these winnings then correct themselves.
    /// </summary>
    public readonly Event Held = new();

    /// <summary>Raised when the counters may show winnings that were held back.</summary>
    public readonly Event Shown = new();

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>Keeps winnings out of the counters, although the server has already booked them, until the result is disposed of.</summary>
    public IDisposable Hold(long chips, long boardMoney = 0)
    {
        var promise = new Promise(this, chips, boardMoney);
        if (UserManager.Instance.Server.ReportsPurse) promise.Begin();
        else m_Coming.Add(promise);
        return promise;
    }

    /// <summary>
    /// Keeps the counters from rising until the given request is answered. The new balance may arrive before that answer, and the winnings
    /// in it may still be in a chest or under the dice on the screen. The first balance after the log-in isn't held back, since it contains
    /// no winnings.
    /// </summary>
    public Task<T> Await<T>(Task<T> answer)
    {
        if (Number > 0 && !answer.IsCompleted && Stage.Current.Pointer.AskedAt is not null) KeepDown(answer);
        return answer;
    }

    /// <summary>
    /// Applies a balance if it is newer than the current one. Balances are sent over several connections and may arrive in the wrong order.
    /// Those that the game has asked for have the number 0.
    /// </summary>
    public void Apply(Balance balance)
    {
        if (Number > 0 && balance.Number <= Number) return;
        Number = balance.Number;
        if (balance.Chips != User.Chips) User.Chips = balance.Chips;
        if (balance.BoardMoney != User.HalvestraMoney) User.HalvestraMoney = balance.BoardMoney;
        User.SetExperience(balance.Level, balance.Experience);
        if (m_Coming.Count == 0) return;
        foreach (var promise in m_Coming) promise.Begin();
        m_Coming.Clear();
        // The counters have already followed the balance, with these winnings.
        Shown.Raise();
    }

    /// <summary>
    /// Forgets which balance is the newest and what is held back, so that the first balance of the next player is accepted.
    /// </summary>
    public void Reset()
    {
        (m_HeldChips, m_HeldMoney, Number) = (0, 0, 0);
        m_Awaited.Clear();
        m_Coming.Clear();
    }

    private async void KeepDown(Task answer)
    {
        if (m_Awaited.Count == 0) (m_MostChips, m_MostMoney) = (ShownChips, ShownBoardMoney);
        m_Awaited.Add(answer);
        // The code that has sent the request runs first, so that it can hold back the winnings that it is about to show.
        await Waits.WaitForTask(answer);
        if (m_Awaited.Remove(answer) && m_Awaited.Count == 0) Shown.Raise();
    }

    private sealed class Promise(Wallet wallet, long chips, long boardMoney) : IDisposable
    {
        private bool m_Kept;

        public void Begin()
        {
            wallet.m_HeldChips += chips;
            wallet.m_HeldMoney += boardMoney;
            wallet.Held.Raise();
        }

        public void Dispose()
        {
            if (m_Kept) return;
            m_Kept = true;
            if (wallet.m_Coming.Remove(this)) return;
            wallet.m_HeldChips = Math.Max(0, wallet.m_HeldChips - chips);
            wallet.m_HeldMoney = Math.Max(0, wallet.m_HeldMoney - boardMoney);
            wallet.m_MostChips += chips;
            wallet.m_MostMoney += boardMoney;
            wallet.Shown.Raise();
        }
    }
}
