/*
 * Lets a popup test set the state of a table by hand, without a game behind it. Unless told
 * otherwise, it is a ready cash game with chips and no hand in play.
 */
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Support;

/// <summary>Replaces the table on the screen in tests of popups.</summary>
internal sealed record TableInSight(string GameId = "7") : ITableOnScreen
{
    public bool IsTutorial { get; init; }
    public bool IsReady { get; init; } = true;
    public bool IsCashGame => true;
    public bool IsStarted { get; init; }
    public long ChipsWon { get; set; }
    public bool IsLeaving { get; init; }
    public bool HasLeft { get; private set; }
    public bool WaitsForPlayer { get; set; }
    public bool IsChoosingAmount { get; set; }
    public bool IsPlayerInHand { get; set; }
    public bool IsShowdown { get; set; }
    public bool HasChips { get; set; } = true;
    public bool HasWonCup { get; init; }

    public Task Leave()
    {
        // Leaving only leaves this mark for the test to check, and is complete at once.
        HasLeft = true;
        return Task.CompletedTask;
    }
}
