using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <param name="ChipsWon">Returns how much the player has won at the table so far. Called again whenever <see
/// cref="PopupEvents.OnLeavingCostChanged"/> is raised.</param>
/// <param name="Cost">A text that says what happens to the player's chips when they leave.</param>
public sealed record CashGameLeave(Func<long> ChipsWon, Text Cost, Func<Task> Leave) : FleetingArguments, IPopupArguments<CashGameLeaveDecisionPopup>
{
    public bool IsAboutTable => true;
}

/// <summary>Asks a player who is winning at a table whether they want to leave, and shows how much they have won.</summary>
public sealed class CashGameLeaveDecisionPopup : BasePopup<CashGameLeave>
{
    public override PopupKind Kind => PopupKind.Message;
    protected override IEnumerable<IEvent> Follows => [PopupEvents.OnLeavingCostChanged];

    protected override Node Build() =>
        Arguments.ChipsWon() is > 0 and var won ? Winnings(won) : QuestionPanel.Make(Text.Key("LEAVE_TABLE"), Arguments.Cost, Hide, Answers());

    private PopupPanel Winnings(long won) => new(Text.Key("LEAVE_TABLE"), Hide)
    {
        Size = new Vector2(920, 672),
        Y = -40,
        IsFromPembrik = true,
        Content =
        {
            new Label(Text.Key("LEAVE_SURE_CASH"), TextLook.DarkBold, 30) { Y = 228 },
            new Frame("ui/frame_felt")
            {
                Size = new Vector2(776, 212),
                Y = 82,
                Content =
                {
                    new Node
                    {
                        Stretch = 4,
                        Clips = true,
                        Content = { new Image("fx/rays", 620) { X = 108, Rotation = -8, Alpha = 0.5f, Light = true } },
                    },
                    new Image("lobby/pile_1", 272) { Position = new Vector2(-240, 38) },
                    new Label(Amounts.Written(won), TextLook.Hero, 112)
                    {
                        Name = "ChipsWon",
                        Position = new Vector2(108, 4),
                        MaxWidth = 480,
                    },
                },
            },
            new Label(Arguments.Cost, TextLook.Faint, 26) { Y = -74, Size = new Vector2(800, 76), Wraps = true },
            Answers(y: -198),
        },
    };

    private AnswerRow Answers(float y = 0) => new(Text.Key("STAY"), Hide, Text.Key("LEAVE"), LeaveTable, "ui/btn_red") { Y = y };

    /// <summary>Leaves the table. The question stays open until the table has gone, so that the screen doesn't flash in between.</summary>
    private async Task LeaveTable()
    {
        await Arguments.Leave();
        Hide();
    }
}
