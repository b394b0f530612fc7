using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>What popups need to know about the table that the player is looking at.</summary>
public interface ITableOnScreen
{
    string GameId { get; }
    bool IsTutorial { get; }
    bool IsCashGame { get; }

    /// <summary>Whether the table and its players are known.</summary>
    bool IsReady => true;

    /// <summary>Whether the table has ended and the player is only looking at the result.</summary>
    bool IsOver => false;

    /// <summary>Whether the player has asked to leave, and the table is about to close.</summary>
    bool IsLeaving => false;

    /// <summary>Raised when the table has ended for the player or closes. Null if it never does.</summary>
    Event? Over => null;

    /// <summary>Whether the server asks the player for confirmation if they would lose something by leaving.</summary>
    bool ServerAsks => false;

    /// <summary>Whether the player takes part in a running game. If not, they leave a cash table without a question.</summary>
    bool IsStarted { get; }

    /// <summary>How many chips the player has won at this table so far.</summary>
    long ChipsWon { get; }

    /// <summary>What the player loses if they leave now. Empty if leaving costs nothing.</summary>
    Text LeavingCost => default;

    /// <summary>What happens to the player's chips if leaving costs them nothing.</summary>
    Text KeptChips => Text.Key("LEAVE_SURE");

    /// <summary>Whether it is the player's turn and their time is running. Never in a lesson, where nobody is in a hurry.</summary>
    bool WaitsForPlayer { get; }

    /// <summary>Whether the player is choosing how much to raise or to bet. The controls for that are higher than the other answers.</summary>
    bool IsChoosingAmount => false;

    /// <summary>Whether the player can still win the running hand, and watches it.</summary>
    bool IsPlayerInHand => false;

    /// <summary>Whether players are showing their cards. Popups that can wait don't cover them.</summary>
    bool IsShowdown => false;

    /// <summary>Whether the player has chips left at the table. True for somebody who only watches.</summary>
    bool HasChips => true;

    /// <summary>Whether the player has won all chips of a cup. Its result is about to open.</summary>
    bool HasWonCup => false;

    /// <summary>
    /// Closes a control that the player has opened near their buttons, such as the one for a raise. Returns false if nothing was open.
    /// </summary>
    bool StepBack() => false;

    /// <summary>Asks the server to let the player leave. The server may ask for confirmation first.</summary>
    void RequestLeave() => Leave();

    /// <summary>
    /// Leaves the table without another question. The task ends when the table has closed, when the result of a cup has arrived, or when
    /// leaving has failed and the player stays.
    /// </summary>
    Task Leave();
}

/// <summary>Lets the player leave a table by the button or the Escape key, and asks for confirmation first if necessary.</summary>
public static class LeaveQuestion
{
    public static void Ask(IPopupManager popups, ITableOnScreen table)
    {
        switch (table)
        {
            case { IsOver: true }:
                table.Leave();
                break;
            case { ServerAsks: true }:
                table.RequestLeave();
                break;
            case { IsTutorial: true }:
                popups.Show(Question("LEAVE_TUTORIAL", Text.Key("LEAVE_TUTORIAL_SURE"), table));
                break;
            case { IsStarted: true, IsCashGame: true, ChipsWon: > 0 }:
                popups.Show(new CashGameLeave(() => table.ChipsWon, Describe(() => table.LeavingCost, table.KeptChips), table.Leave)
                {
                    ClosesWith = table.Over,
                });
                break;
            case { IsStarted: true }:
                popups.Show(Of(table));
                break;
            case { IsCashGame: false }:
                popups.Show(Question("LEAVE_QUEUE", Text.Key("LEAVE_SURE_QUEUE"), table) with { ClosesWith = PopupEvents.OnHideWaitingForPlayersPopup });
                break;
            default:
                table.Leave();
                break;
        }
    }

    /// <summary>The question for a running game. Its text changes with what the player would lose.</summary>
    public static DecisionPopupParams Of(ITableOnScreen table) =>
        Question("LEAVE_TABLE", Describe(() => table.LeavingCost, table.KeptChips), table);

    /// <summary>Returns a text that says what leaving costs, and that the player keeps everything else.</summary>
    /// <param name="cost">What the player loses. Empty if leaving costs nothing.</param>
    /// <param name="otherwise">The text if leaving costs nothing.</param>
    public static Text Describe(Text cost, Text otherwise = default) => cost.IsEmpty ? otherwise : Text.Key("LEAVING_COSTS", ("COST", cost));

    /// <summary>
    /// Returns a text that changes with the cost, for a question that stays open. Its popup must redraw on
    /// <see cref="PopupEvents.OnLeavingCostChanged"/>.
    /// </summary>
    public static Text Describe(Func<Text> cost, Text otherwise) => Text.MarkedBy(() => Describe(cost(), otherwise).Value);

    private static DecisionPopupParams Question(string title, Text message, ITableOnScreen table) => new()
    {
        Title = Text.Key(title),
        Message = message,
        Follows = PopupEvents.OnLeavingCostChanged,
        ClosesWith = table.Over,
        YesText = Text.Key("LEAVE"),
        NoText = Text.Key("STAY"),
        YesPicture = "ui/btn_red",
        YesTask = table.Leave,
        IsAboutTable = true,
        // The question must appear even above the message that the connection is lost.
        StaysOnTop = true,
    };
}
