using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>
/// Opens a popup when the player lacks chips at a blackjack table, wants to leave it during a round, or has lost their seat.
/// </summary>
internal sealed class BlackjackNotices(BlackjackGame game) : Component
{
    /// <summary>Whether the player has been offered new chips since they last played a round.</summary>
    private bool m_HasOffered;

    protected override void OnCreate()
    {
        game.Events.OnShortOfChips.Add(missed => game.Popups.Show(new BlackjackBuyIn(game.Tournament, game, missed)));
        game.Events.OnAskBet.Add((_, asked) => OfferChips(asked.bets));
        game.Events.OnUserPlayed.Add((_, _) => m_HasOffered = false);
        game.Events.OnExitQuestion.Add(() => game.Popups.Show(LeaveQuestion.Of(new TableDialogs.TableOnScreen(game)) with { NoAction = game.Stay }));
        game.LostSeat += chipsLeft =>
        {
            if (chipsLeft > 0) Announce("AWAY_TOO_LONG", "INACTIVE", "BLACKJACK_INACTIVE_MESSAGE");
            else Announce("SEAT_IS_FREE", "SEAT_IS_FREE", "REFUSED_NO_CHIPS_LEFT");
        };
    }

    /// <summary>Offers new chips to a player who can't pay any of the bets. If they don't want them, they aren't asked again.</summary>
    private void OfferChips(IEnumerable<int> bets)
    {
        if (m_HasOffered || game.WaitsToLeave || bets.Any(bet => bet <= game.UserChips)) return;
        m_HasOffered = true;
        game.Events.ShortOfChips();
    }

    /// <summary>
    /// Tells the player why they have lost their seat. The popup doesn't belong to the table, since the table's own popups close together
    /// with the table.
    /// </summary>
    private void Announce(string brief, string title, string message) =>
        TableNews.AnnounceLoss(game, brief, () => PopupManager.Instance.Show(new ErrorMessagePopupParams
        {
            Title = Text.Key(title),
            Message = Text.Key(message, ("TABLE", TableFacts.NameOf(game.Tournament))),
        }));
}
