using Quillfern.Engine;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// What one table of any game reports to its view. Events with a step are shown one at a time: the handler ends the step when everything
/// has been shown. If an event has no handler, its step ends immediately.
/// </summary>
public abstract class TableEvents
{
    /// <summary>Raised when the table and all its players are known, and again each time when a lost connection has been replaced.</summary>
    public readonly Event OnEntered = new();

    public readonly Event<PokerPlayerData> OnUserJoined = new();
    public readonly Event<TableStep, PokerPlayerData> OnUserLeft = new();

    /// <summary>Raised when a player's stack has changed for another reason than a bet or a win, such as a tip for the dealer.</summary>
    public readonly Event<PokerPlayerData> OnChipsUpdated = new();

    /// <summary>Raised with the number of chips that have been moved from the local player's purse to their stack.</summary>
    public readonly Event<PokerPlayerData, long> OnToppedOff = new();

    /// <summary>Raised when a player has a new league rank.</summary>
    public readonly Event<PokerPlayerData> OnPlayersLeagueDataUpdated = new();

    /// <summary>Raised when somebody has joined or left, and when the server has described the room.</summary>
    public readonly Event OnUsersUpdated = new();

    /// <summary>Raised when the local player should look at the table: new cards or bets are coming, or they have to act.</summary>
    public readonly Event OnUserNeeded = new();

    /// <summary>
    /// Raised at the end of a hand that the local player has played, even if they have folded. The value is true if they have won or, at
    /// blackjack, at least got a bet back. They see the result when the step is over.
    /// </summary>
    public readonly Event<TableStep, bool> OnUserPlayed = new();

    /// <summary>Raised when the local player has to act, until <see cref="BaseTable.TurnEndsAt"/>.</summary>
    public readonly Event OnTurnBegan = new();

    /// <summary>Raised when the local player has nothing to answer, because their turn is over or another player's turn begins.</summary>
    public readonly Event OnTurnOver = new();

    /// <summary>
    /// Raised when play has ended for the local player, and again when the table closes. A question about leaving then makes no sense any
    /// more.
    /// </summary>
    public readonly Event OnOver = new();

    /// <summary>
    /// Raised when the connection is lost. Everything stays in sight without the player's answers, until <see cref="OnEntered"/> is raised
    /// again.
    /// </summary>
    public readonly Event OnInterrupted = new();

    public readonly Event OnMaintenanceMode = new();

    /// <summary>Raised with the delay of the server's answers, from 0 for less than a second to 1 for several seconds.</summary>
    public readonly Event<float> OnSfResponseTimeReport = new();

    /// <summary>Raised with true when the server is later than it has announced, and with false when its message has arrived.</summary>
    public readonly Event<bool> OnSmartfoxDelayed = new();

    /// <summary>Whether the server is later than it has announced.</summary>
    public bool IsServerLate { get; private set; }

    public void Entered() => OnEntered.Raise();
    internal void UserJoined(PokerPlayerData player) => OnUserJoined.Raise(player);
    internal void UserLeft(TableStep step, PokerPlayerData player) => Show(step, OnUserLeft, player);
    public void ChipsUpdated(PokerPlayerData player) => OnChipsUpdated.Raise(player);
    internal void ToppedOff(PokerPlayerData player, long chips) => OnToppedOff.Raise(player, chips);
    public void PlayersLeagueDataUpdated(PokerPlayerData player) => OnPlayersLeagueDataUpdated.Raise(player);
    public void UsersUpdated() => OnUsersUpdated.Raise();
    public void UserNeeded() => OnUserNeeded.Raise();
    public void UserPlayed(TableStep step, bool hasWon) => OnUserPlayed.Raise(step, hasWon);
    internal void TurnBegan() => OnTurnBegan.Raise();
    internal void TurnOver() => OnTurnOver.Raise();
    internal void Over() => OnOver.Raise();
    internal void Interrupted() => OnInterrupted.Raise();
    internal void MaintenanceMode() => OnMaintenanceMode.Raise();
    internal void ResponseTime(float lag) => OnSfResponseTimeReport.Raise(lag);

    internal void Delayed(bool isLate)
    {
        IsServerLate = isLate;
        OnSmartfoxDelayed.Raise(isLate);
    }

    protected static void Show<T>(TableStep step, Event<TableStep, T> happening, T value)
    {
        if (happening.IsHeard) happening.Raise(step, value);
        else step.End();
    }

    protected static void Show<T1, T2>(TableStep step, Event<TableStep, T1, T2> happening, T1 first, T2 second)
    {
        if (happening.IsHeard) happening.Raise(step, first, second);
        else step.End();
    }
}
