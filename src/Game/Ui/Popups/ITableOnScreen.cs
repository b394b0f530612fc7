using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Ui;

/// <summary>What popups need to know about the table that the player is looking at.</summary>
public interface ITableOnScreen
{
    string GameId { get; }
    bool IsTutorial { get; }
    bool IsCashGame { get; }

    /// <summary>Whether the table has ended and the player is only looking at the result.</summary>
    bool IsOver => false;

    /// <summary>Whether the server itself asks for confirmation if something is at stake when the player leaves.</summary>
    bool ServerAsks => false;

    /// <summary>Whether the game has started. Also false at tables that the player may leave without being asked.</summary>
    bool IsStarted { get; }

    /// <summary>How many chips the player has won at this table so far.</summary>
    long ChipsWon { get; }

    /// <summary>What the player loses if they leave now. Empty if leaving costs nothing.</summary>
    Text LeavingCost => default;

    /// <summary>Whether it is the player's turn and their time is running.</summary>
    bool WaitsForPlayer { get; }

    /// <summary>Whether players are showing their cards. Popups that can wait don't cover them.</summary>
    bool IsShowdown => false;

    /// <summary>Closes what the player has opened among their buttons. Returns false if nothing was open.</summary>
    bool StepBack() => false;

    /// <summary>Asks the server to leave. It may ask for confirmation first.</summary>
    void RequestLeave() => Leave();

    /// <summary>Leaves without another question. The task ends when the table has gone, or when the player stays after all.</summary>
    Task Leave();
}

/// <summary>Asks for confirmation before the player leaves a table by the button or the Escape key.</summary>
public static class LeaveQuestion
{
    /// <param name="isKey">
    /// Whether the player has pressed Escape. They may only have wanted to close something, so they are asked even if nothing is at stake.
    /// </param>
    public static void Ask(IPopupManager popups, ITableOnScreen table, bool isKey = false)
    {
        switch (table)
        {
            case { IsOver: true }:
                table.Leave();
                break;
            case { ServerAsks: true } when !isKey:
                table.RequestLeave();
                break;
            case { IsTutorial: true }:
                popups.Show(Question("LEAVE_TUTORIAL", Text.Key("LEAVE_TUTORIAL_SURE"), table));
                break;
            case { IsStarted: true, IsCashGame: true, ChipsWon: > 0 }:
                popups.Show(new CashGameLeave(() => table.ChipsWon, Describe(() => table.LeavingCost, Text.Key("LEAVE_SURE")), table.Leave));
                break;
            case { IsStarted: true }:
                popups.Show(Question("LEAVE_TABLE", Describe(() => table.LeavingCost, Text.Key("LEAVE_SURE")), table));
                break;
            case { IsCashGame: false }:
                popups.Show(Question("LEAVE_QUEUE", Text.Key("LEAVE_SURE_QUEUE"), table) with { ClosesWith = PopupEvents.OnHideWaitingForPlayersPopup });
                break;
            default:
                table.Leave();
                break;
        }
    }

    /// <summary>Tells the player what leaving costs, and that they keep everything else.</summary>
    /// <param name="otherwise">The text if leaving costs nothing.</param>
    public static Text Describe(Text cost, Text otherwise = default) => cost.IsEmpty ? otherwise : Text.Key("LEAVING_COSTS", ("COST", cost));

    /// <summary>
    /// Does the same for a question that stays open. Its popup must redraw on <see cref="GamesControllerEvents.OnLeavingCostChanged"/>.
    /// </summary>
    public static Text Describe(Func<Text> cost, Text otherwise) => Text.MarkedBy(() => Describe(cost(), otherwise).Value);

    private static DecisionPopupParams Question(string title, Text message, ITableOnScreen table) => new()
    {
        Title = Text.Key(title),
        Message = message,
        Follows = GamesControllerEvents.OnLeavingCostChanged,
        YesText = Text.Key("LEAVE"),
        NoText = Text.Key("STAY"),
        YesPicture = "ui/btn_red",
        YesTask = table.Leave,
        // The question must appear even above the message that the connection is lost.
        IsUrgent = true,
    };
}
