using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Ui;

/// <param name="Cost">What becomes of the player's chips.</param>
public sealed record CashGameLeave(long ChipsWon, Text Cost, Action Leave) : IPopupArguments<CashGameLeaveDecisionPopup>;

/// <summary>Asks whether to leave a table at which the player has won, and shows how much.</summary>
public sealed class CashGameLeaveDecisionPopup : BasePopup<CashGameLeave>
{
    public override bool IsUrgent => true;
    protected override IEnumerable<IHeard> Follows => [GamesControllerEvents.OnLeavingCostChanged];

    protected override Node Build() => new PopupPanel(Text.Key("LEAVE_TABLE"), Hide)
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
                    new Label(Amounts.Written(Arguments.ChipsWon), TextLook.Hero, 112)
                    {
                        Name = "ChipsWon",
                        Position = new Vector2(108, 4),
                        MaxWidth = 480,
                    },
                },
            },
            new Label(Arguments.Cost, TextLook.Faint, 26) { Y = -74, Size = new Vector2(800, 76), Wraps = true },
            new AnswerRow(Text.Key("STAY"), Hide, Text.Key("LEAVE"), LeaveTable, "ui/btn_red") { Y = -198 },
        },
    };

    private void LeaveTable()
    {
        Hide();
        Arguments.Leave();
    }
}
