using System.Collections;
using Quillfern.Engine;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Opens a popup when the player has no chips left at a poker table, or nobody to play with.</summary>
internal sealed class PokerNotices(PokerGame game) : Component
{
    /// <summary>Seconds for which the player has to be alone before the popup opens, so that they can see how the hand ends.</summary>
    private const float ALONE_FOR = 1.5f;

    private Routine? m_Waiting, m_Rebuy;

    /// <summary>
    /// Whether the player waits alone at a cash table. Cups have a popup of their own for waiting, and end when one player is left.
    /// </summary>
    private bool IsAlone =>
        !game.Tournament.IsKnockout && game.Table.Seats.User is not null
            && game.Table.Seats.Players.Count < game.Tournament.Template.MinPlayersRequired;

    private bool IsOnScreen => PopupManager.Instance.TableOnScreen?.GameId == game.GameId;

    protected override void OnCreate()
    {
        game.View?.Above.Add(new SeatClock(game));
        game.Events.OnRebuyOffered.Add(offer =>
        {
            m_Rebuy?.Stop();
            m_Rebuy = Run(OfferRebuy(offer));
        });
        game.Events.OnUsersUpdated.Add(CheckPlayers);
        game.Ended += (_, _, _) => StopRoutines();
    }

    /// <summary>
    /// Offers a player without chips to buy in again. Otherwise they lose their seat, so while this table is on the screen, the offer
    /// covers everything else. While another table is on the screen, this table's tile calls the player.
    /// </summary>
    private IEnumerator OfferRebuy(RebuyStatusData offer)
    {
        if (offer.cooldownTime > 0) yield return new RealSeconds(offer.cooldownTime);
        while (true)
        {
            yield return new Until(() => IsOnScreen && game.Table.Queue.IsIdle);
            if (game.Table.Seats.User is not { IsRebuying: true } || game.IsLeaving) yield break;
            // To players who return to the table, the server repeats the offer when the popup may already be open.
            if (offer.missedBuyin > 0 || !Stage.Current.Root.Find<StartCashGamePopup>().Any(popup => popup.IsOpenAt(game)))
            {
                game.Popups.HideThoseOfThisTable();
                PopupManager.Instance.Show(new CashGameBuyIn(game.Tournament, game, offer.missedBuyin));
            }
            yield return new Until(() => !IsOnScreen);
        }
    }

    private void CheckPlayers()
    {
        m_Waiting?.Stop();
        if (IsAlone) m_Waiting = Run(ShowWaiting());
        else game.Popups.Hide<CashGameWaitingForPlayersPopup>();
    }

    private IEnumerator ShowWaiting()
    {
        yield return new Until(() => game.Table.Queue.IsIdle);
        yield return new Seconds(ALONE_FOR);
        // After a lost connection, the popup may still be open.
        if (IsAlone && !game.IsLeaving && !game.Popups.IsPopupOpen<CashGameWaitingForPlayersPopup>()) game.Popups.Show(new WaitingForPlayers(game));
    }
}
