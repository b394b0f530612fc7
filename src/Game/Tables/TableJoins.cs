using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>
/// The player's requests for seats. They are sent one at a time: each request waits until the previous one has been answered.
/// </summary>
internal sealed class TableJoins(GamesController tables)
{
    private readonly Queue<TournamentRequest> m_Waiting = new();

    public bool IsLoading { get; private set; }

    public void Enqueue(TournamentRequest request)
    {
        m_Waiting.Enqueue(request);
        if (!IsLoading) LoadAll();
    }

    public void Clear() => m_Waiting.Clear();

    private async void LoadAll()
    {
        IsLoading = true;
        GamesControllerEvents.OnLoading.Raise(true);
        while (m_Waiting.TryDequeue(out var request) && !tables.IsDestroyed)
        {
            try
            {
                await Load(request);
            }
            catch (Exception fault)
            {
                Log.Error("A table can't be opened.", fault);
            }
        }
        IsLoading = false;
        if (tables.IsDestroyed) return;
        GamesControllerEvents.OnLoading.Raise(false);
        tables.EndJoins();
    }

    private async Task Load(TournamentRequest request)
    {
        // A restart ends the running request first, and the next one would still be sent for the player who is being logged out.
        if (ApplicationManager.Instance.Restarting) return;
        // The player already sits at this table, for example because they have joined it themselves.
        if (request.ComesByItself && tables.Find(request.GameID) is not null) return;
        if (tables.GameOf(request.Tournament) is not { } game) RaiseFailure();
        // A player who still has a seat returns to it even if a new join wouldn't be allowed, since their chips are there.
        else if (!request.ComesByItself && SeatChecks.WhyNot(request) is { } why) GamesControllerEvents.OnJoinRefused.Raise(why.Title, why.Message);
        else Handle(game, request, await TableService.Join(game.JoinPath, request));
    }

    private void Handle(TableGame game, TournamentRequest request, Reply<TableJoined> reply)
    {
        if (tables.IsDestroyed) return;
        if (reply.IsResult(out var place))
        {
            if (place.States.Count == 0)
            {
                tables.Open(game, request, place);
                return;
            }
            TournamentManager.Instance.TakeStates(place.States);
            // A player who sits at another table stays there.
            if (tables.Games.Count > 0) RaiseFailure();
            else PopupManager.Instance.ShowSomethingWentWrong(
                Text.Key("BACK_TO_HUB"), closeAction: static () => PopupManager.Instance.HideAllPopups(closeAll: false));
        }
        // For refusals and lost connections, a message has already been shown.
        else if (reply.Kind == ReplyKind.Empty)
        {
            if (request.GameID.Length > 0) GamesControllerEvents.OnConnectionFailed.Raise(ApplicationManager.Instance.RestartGame);
            else RaiseFailure();
        }
    }

    private static void RaiseFailure() =>
        GamesControllerEvents.OnJoinRefused.Raise(Text.Key("SOMETHING_WENT_WRONG_TITLE"), Text.Key("SOMETHING_WENT_WRONG_MESSAGE"));
}
