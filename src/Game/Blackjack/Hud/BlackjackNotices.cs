using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>
/// Opens a popup when the player lacks chips at a blackjack table, wants to leave it during a round, or has lost their seat.
/// </summary>
internal sealed class BlackjackNotices(BlackjackGame game, IPopupManager popups) : Component
{
    protected override void OnCreate()
    {
        game.Events.OnShortOfChips.Add(missed => popups.Show(new BlackjackBuyIn(game.Tournament, game, missed)));
        game.Events.OnExitQuestion.Add(() => popups.Show(new DecisionPopupParams
        {
            Title = Text.Key("LEAVE_TABLE"),
            // The player may think about it until the round has ended, so the text is updated when the cost of leaving changes.
            Message = LeaveQuestion.Describe(() => game.LeavingCost, game.KeptChips),
            Follows = GamesControllerEvents.OnLeavingCostChanged,
            ClosesWith = game.Events.OnOver,
            YesText = Text.Key("LEAVE"),
            NoText = Text.Key("STAY"),
            YesPicture = "ui/btn_red",
            YesTask = game.LeaveAtOnce,
            IsUrgent = true,
        }));
        game.LostSeat += chipsLeft =>
        {
            if (chipsLeft > 0) Announce("AWAY_TOO_LONG", "INACTIVE", "BLACKJACK_INACTIVE_MESSAGE");
            else Announce("SEAT_IS_FREE", "SEAT_IS_FREE", "REFUSED_NO_CHIPS_LEFT");
        };
    }

    /// <summary>
    /// Tells the player why they have lost their seat. The popup doesn't belong to the table, since the table's own popups close together
    /// with the table.
    /// </summary>
    private void Announce(string brief, string title, string message) =>
        TableNews.Announce(game, brief, () => PopupManager.Instance.Show(new ErrorMessagePopupParams
        {
            Title = Text.Key(title),
            Message = Text.Key(message, ("TABLE", TableFacts.NameOf(game.Tournament))),
        }));
}
