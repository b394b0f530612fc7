using Quillfern.Engine;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>
/// What one table tells its view, whatever is played there. Events with a step are shown one at a time: who shows one ends its step when
/// everything of it has been seen. Nobody listening, the step ends by itself.
/// </summary>
public abstract class TableEvents
{
    /// <summary>The table is known, and all who sit there.</summary>
    public readonly Event OnEntered = new();

    public readonly Event<PokerPlayerData> OnUserJoined = new();
    public readonly Event<TableStep, PokerPlayerData> OnUserLeft = new();

    /// <summary>A stack has changed outside a hand.</summary>
    public readonly Event<PokerPlayerData> OnChipsUpdated = new();

    /// <summary>So many chips have come from the own player's purse to his stack.</summary>
    public readonly Event<PokerPlayerData, long> OnToppedOff = new();

    /// <summary>A player stands on another rank now.</summary>
    public readonly Event<PokerPlayerData> OnPlayersLeagueDataUpdated = new();

    /// <summary>The players at the table have changed.</summary>
    public readonly Event OnUsersUpdated = new();

    /// <summary>The next cards or bets come, or the own player is to act: he has something to look at.</summary>
    public readonly Event OnUserNeeded = new();

    /// <summary>The own player has played until the end, and won something or not. It is seen when the step is over.</summary>
    public readonly Event<TableStep, bool> OnUserPlayed = new();

    /// <summary>The own player is to act, until <see cref="BaseTable.TurnEndsAt"/>.</summary>
    public readonly Event OnTurnBegan = new();

    /// <summary>The own player has nothing to answer any more: he has chosen, somebody or something has done so for him, or nothing more comes.</summary>
    public readonly Event OnTurnOver = new();

    public readonly Event OnMaintenanceMode = new();

    /// <summary>How slowly the server answers, 0 to 1.</summary>
    public readonly Event<float> OnSfResponseTimeReport = new();

    /// <summary>The server is later than it said it would be, or has spoken again.</summary>
    public readonly Event<bool> OnSmartfoxDelayed = new();

    internal void Entered() => OnEntered.Raise();
    internal void UserJoined(PokerPlayerData player) => OnUserJoined.Raise(player);
    internal void UserLeft(TableStep step, PokerPlayerData player) => Show(step, OnUserLeft, player);
    internal void ChipsUpdated(PokerPlayerData player) => OnChipsUpdated.Raise(player);
    internal void ToppedOff(PokerPlayerData player, long chips) => OnToppedOff.Raise(player, chips);
    internal void PlayersLeagueDataUpdated(PokerPlayerData player) => OnPlayersLeagueDataUpdated.Raise(player);
    internal void UsersUpdated() => OnUsersUpdated.Raise();
    internal void UserNeeded() => OnUserNeeded.Raise();
    internal void UserPlayed(TableStep step, bool hasWon) => OnUserPlayed.Raise(step, hasWon);
    internal void TurnBegan() => OnTurnBegan.Raise();
    internal void TurnOver() => OnTurnOver.Raise();
    internal void MaintenanceMode() => OnMaintenanceMode.Raise();
    internal void ResponseTime(float lag) => OnSfResponseTimeReport.Raise(lag);
    internal void Delayed(bool isLate) => OnSmartfoxDelayed.Raise(isLate);

    protected static void Show<T>(TableStep step, Event<TableStep, T> happening, T told)
    {
        if (happening.IsHeard) happening.Raise(step, told);
        else step.End();
    }

    protected static void Show<T1, T2>(TableStep step, Event<TableStep, T1, T2> happening, T1 first, T2 second)
    {
        if (happening.IsHeard) happening.Raise(step, first, second);
        else step.End();
    }
}
