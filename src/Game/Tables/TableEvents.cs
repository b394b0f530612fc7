using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>
/// What one table tells its view, whatever is played there. Events with a step are shown one at a time: who shows one ends its step when
/// everything of it has been seen. Nobody listening, the step ends by itself.
/// </summary>
public abstract class TableEvents
{
    /// <summary>The table is known, and all who sit there.</summary>
    public event Action? OnEntered;

    public event Action<PokerPlayerData>? OnUserJoined;
    public event Action<TableStep, PokerPlayerData>? OnUserLeft;

    /// <summary>A stack has changed outside a hand.</summary>
    public event Action<PokerPlayerData>? OnChipsUpdated;

    /// <summary>So many chips have come from the own player's purse to his stack.</summary>
    public event Action<PokerPlayerData, long>? OnToppedOff;

    /// <summary>A player stands on another rank now.</summary>
    public event Action<PokerPlayerData>? OnPlayersLeagueDataUpdated;

    /// <summary>The players at the table have changed.</summary>
    public event Action? OnUsersUpdated;

    /// <summary>The next cards or bets come, or the own player is to act: he has something to look at.</summary>
    public event Action? OnUserNeeded;

    /// <summary>The own player has played until the end, and won something or not. It is seen when the step is over.</summary>
    public event Action<TableStep, bool>? OnUserPlayed;

    /// <summary>The own player has made his choice, or it was made for him: his clock stops.</summary>
    public event Action? OnHideTimer;

    public event Action? OnMaintenanceMode;

    /// <summary>How slowly the server answers, 0 to 1.</summary>
    public event Action<float>? OnSfResponseTimeReport;

    /// <summary>The server is later than it said it would be, or has spoken again.</summary>
    public event Action<bool>? OnSmartfoxDelayed;

    internal void Entered() => OnEntered?.Invoke();
    internal void UserJoined(PokerPlayerData player) => OnUserJoined?.Invoke(player);
    internal void UserLeft(TableStep step, PokerPlayerData player) => Show(step, OnUserLeft, player);
    internal void ChipsUpdated(PokerPlayerData player) => OnChipsUpdated?.Invoke(player);
    internal void ToppedOff(PokerPlayerData player, long chips) => OnToppedOff?.Invoke(player, chips);
    internal void PlayersLeagueDataUpdated(PokerPlayerData player) => OnPlayersLeagueDataUpdated?.Invoke(player);
    internal void UsersUpdated() => OnUsersUpdated?.Invoke();
    internal void UserNeeded() => OnUserNeeded?.Invoke();
    internal void UserPlayed(TableStep step, bool hasWon) => OnUserPlayed?.Invoke(step, hasWon);
    internal void HideTimer() => OnHideTimer?.Invoke();
    internal void MaintenanceMode() => OnMaintenanceMode?.Invoke();
    internal void ResponseTime(float lag) => OnSfResponseTimeReport?.Invoke(lag);
    internal void Delayed(bool isLate) => OnSmartfoxDelayed?.Invoke(isLate);

    protected static void Show<T>(TableStep step, Action<TableStep, T>? viewers, T told)
    {
        if (viewers is null) step.End();
        else viewers(step, told);
    }

    protected static void Show<T1, T2>(TableStep step, Action<TableStep, T1, T2>? viewers, T1 first, T2 second)
    {
        if (viewers is null) step.End();
        else viewers(step, first, second);
    }
}
