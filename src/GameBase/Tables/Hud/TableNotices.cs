using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Tables;

/// <summary>Opens the popups that tables of all games need: about a lost connection, and about a table that closes soon.</summary>
internal sealed class TableNotices(BaseGame game) : Component
{
    /// <summary>
    /// Seconds after which the player sees that the table isn't ready yet, or that its connection is lost. Usually it is back by then, and
    /// nobody could read the news.
    /// </summary>
    internal const float LATE_AFTER = 1.5f;

    private readonly Loader m_Loader = new(96) { Name = "TableLoader", Active = false };

    protected override void OnCreate()
    {
        game.Table.Events.OnMaintenanceMode.Add(Close);
        game.Table.Events.OnInterrupted.Add(() => Run(ShowWhenLate(isReturning: true)));
        game.Table.Events.OnEntered.Add(StopWaiting);
        game.View?.Above.Add(m_Loader);
        game.Ended += (_, _, _) => StopWaiting();
    }

    /// <summary>Announces that the table closes after the running hand. Cups are played to their end.</summary>
    private void Close()
    {
        // The lobby shows the table as closed until it opens again.
        TournamentManager.Instance.TakeStates([new() { LocationId = game.Tournament.SaloonId, State = LocationState.MAINTENANCE }]);
        if (game.Tournament.IsKnockout) return;
        TableNews.Announce(game, "TABLE_CLOSES_SOON", () => PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("MAINTENANCE"),
            Message = Text.Key("MAINTENANCE_CASH_GAME_MESSAGE", ("TABLE", TableFacts.NameOf(game.Tournament))),
            ClosesWith = GameEvents.OnRestart,
        }));
    }

    protected override void OnStart() => Run(ShowWhenLate(isReturning: game.MayHaveSeat));

    /// <param name="isReturning">Whether the player may have a seat with chips here already, and needs to know that it is kept.</param>
    private IEnumerator ShowWhenLate(bool isReturning)
    {
        yield return new Seconds(LATE_AFTER);
        if (game.Table.IsReady || game.Popups.IsPopupOpen<ReconnectingPopup>()) yield break;
        if (isReturning) game.Popups.Show<ReconnectingPopup>();
        else m_Loader.Active = true;
    }

    private void StopWaiting()
    {
        StopRoutines();
        m_Loader.Active = false;
        game.Popups.Hide<ReconnectingPopup>();
    }
}
