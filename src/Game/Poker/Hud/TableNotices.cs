using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Net.Socket;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Opens the popups that a table asks for by itself: no chips left, nobody to play with, the line lost, the table closing soon.</summary>
internal sealed class TableNotices(PokerGame game, IPopupManager popups) : Component
{
    /// <summary>A hand is seen to its end before its player hears that he is alone.</summary>
    private const float ALONE_FOR = 1.5f;

    /// <summary>A table that comes sooner needs no words.</summary>
    private const float LATE_AFTER = 1.5f;

    private Routine? m_Lonely;

    private bool IsAlone => game.Table.Seats.User is not null && game.Table.Seats.Players.Count < game.Tournament.Template.MinPlayersRequired;

    protected override void OnCreate()
    {
        game.Events.OnRebuyOffered += cooldown => Run(OfferRebuy(cooldown));
        game.Events.OnUsersUpdated += LookRound;
        game.Events.OnMaintenanceMode += () => popups.Show(new MessagePopupParams
        {
            Title = Text.Key("MAINTENANCE"),
            Message = Text.Key("MAINTENANCE_CASH_GAME_MESSAGE"),
        });
        game.Table.Server.OnSfConnectionStateReport += ShowLine;
        game.Events.OnInitRoom += (_, _) => popups.Hide<ReconnectingPopup>();
        game.Ended += (_, _, _) =>
        {
            StopRoutines();
            popups.Hide<ReconnectingPopup>();
        };
    }

    protected override void OnStart() => Run(TellWhenLate());

    private IEnumerator TellWhenLate()
    {
        yield return new Seconds(LATE_AFTER);
        if (!game.Table.IsReady) popups.Show<ReconnectingPopup>();
    }

    private IEnumerator OfferRebuy(int cooldown)
    {
        if (cooldown > 0) yield return new RealSeconds(cooldown);
        yield return new Until(() => game.Table.Queue.IsIdle);
        if (game.Table.Seats.User is { IsRebuying: true } && !game.IsLeaving) popups.Show(new CashGameBuyIn(game.Tournament, game));
    }

    private void LookRound()
    {
        m_Lonely?.Stop();
        if (IsAlone) m_Lonely = Run(TellThatAlone());
        else popups.Hide<CashGameWaitingForPlayersPopup>();
    }

    private IEnumerator TellThatAlone()
    {
        yield return new Until(() => game.Table.Queue.IsIdle);
        yield return new Seconds(ALONE_FOR);
        if (IsAlone && !game.IsLeaving) popups.Show(new WaitingForPlayers(game));
    }

    private void ShowLine(ConnectionState state)
    {
        if (state == ConnectionState.Disconnected) popups.Show<ReconnectingPopup>();
    }
}
