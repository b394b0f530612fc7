using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Blackjack.Table;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>
/// Opens a popup when the player lacks chips at a blackjack table, wants to leave it during a round, or was away for too long.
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
            Message = LeaveQuestion.Describe(() => game.LeavingCost, Text.Key("LEAVE_SURE")),
            Follows = GamesControllerEvents.OnLeavingCostChanged,
            ClosesWith = game.Events.OnOver,
            YesText = Text.Key("LEAVE"),
            NoText = Text.Key("STAY"),
            YesPicture = "ui/btn_red",
            YesTask = game.LeaveAtOnce,
            IsUrgent = true,
        }));
        // This popup doesn't belong to the table, since the table's own popups close together with the table.
        game.WasAway += () => TableNews.Announce(game, "AWAY_TOO_LONG", () => PopupManager.Instance.Show(new ErrorMessagePopupParams
        {
            Title = Text.Key("INACTIVE"),
            Message = Text.Key("BLACKJACK_INACTIVE_MESSAGE", ("TABLE", TableFacts.NameOf(game.Tournament))),
        }));
    }
}
