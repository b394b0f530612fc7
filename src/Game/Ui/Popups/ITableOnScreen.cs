using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Ui;

/// <summary>What popups have to know of the table that the player looks at.</summary>
public interface ITableOnScreen
{
    string GameId { get; }
    bool IsTutorial { get; }
    bool IsCashGame { get; }

    /// <summary>Whether the player only looks at how the table has ended.</summary>
    bool IsOver => false;

    /// <summary>Whether the server asks before the player leaves, if something is at stake.</summary>
    bool AsksItself => false;

    /// <summary>False while a tournament waits for players, and at tables that one may leave without a question.</summary>
    bool IsStarted { get; }

    /// <summary>What the player is up at this table.</summary>
    long ChipsWon { get; }

    /// <summary>What the player loses when he leaves; empty where that costs him nothing.</summary>
    Text LeavingCost => default;

    /// <summary>It is the player's turn, and his time runs.</summary>
    bool WaitsForPlayer { get; }

    /// <summary>Whether players are showing their cards. Nothing that can wait covers them.</summary>
    bool IsShowdown => false;

    /// <summary>Closes what the player has opened among his answers. False when nothing is.</summary>
    bool StepBack() => false;

    /// <summary>Leaves, unless the server asks first.</summary>
    void RequestLeave() => Leave();

    /// <summary>Leaves without another question. The task ends when the table has gone, or when the player stays after all.</summary>
    Task Leave();
}

/// <summary>Asks before a table is left, as the button and the Escape key do.</summary>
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
            case { AsksItself: true } when !isKey:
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

    /// <summary>What is lost, and that nothing else is.</summary>
    /// <param name="otherwise">Where nothing is lost.</param>
    public static Text Describe(Text cost, Text otherwise = default) => cost.IsEmpty ? otherwise : Text.Key("LEAVING_COSTS", ("COST", cost));

    /// <summary>The same for a question that stays open: it has to follow <see cref="GamesControllerEvents.OnLeavingCostChanged"/>.</summary>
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
        // Also over the box that says that the line is lost.
        IsUrgent = true,
    };
}
