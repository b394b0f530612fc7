using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// The player's requests for seats. They are sent one at a time: each request waits until the previous one has been answered.
/// </summary>
internal sealed class TableJoins(GamesController tables)
{
    private readonly Queue<TournamentRequest> m_Waiting = new();

    private TournamentRequest? m_Current;

    /// <summary>Whether a table is being joined, unless the player has left it since its connection was lost.</summary>
    public bool IsLoading => m_Current is { } current && m_Waiting.Prepend(current).Any(IsWanted);

    public void Enqueue(TournamentRequest request)
    {
        m_Waiting.Enqueue(request);
        if (m_Current is null) LoadAll();
    }

    public void Clear() => m_Waiting.Clear();

    private async void LoadAll()
    {
        // After a join that nobody wants any more, the player may already be on their way to another table.
        var isWanted = false;
        m_Current = m_Waiting.Peek();
        GamesControllerEvents.OnLoading.Raise(true);
        while (m_Waiting.TryDequeue(out m_Current) && !tables.IsDestroyed)
        {
            try
            {
                isWanted |= await Load(m_Current);
            }
            catch (Exception fault)
            {
                Log.Error("A table can't be opened.", fault);
                isWanted = true;
                if (tables.IsDestroyed) continue;
                if (m_Current.Renewed is { } lost && tables.Games.Contains(lost)) lost.FailToReturn();
                else RaiseFailure();
            }
        }
        m_Current = null;
        if (tables.IsDestroyed) return;
        GamesControllerEvents.OnLoading.Raise(false);
        if (isWanted) tables.EndJoins();
    }

    /// <summary>Whether the player still wants to sit there. They may have left the table or logged out since its connection was lost.</summary>
    private bool IsWanted(TournamentRequest request) =>
        request.Renewed is not { } lost || tables.Games.Contains(lost) && lost.Server.SFSConnectionState != ConnectionState.Killed;

    /// <returns>Whether the player still wanted to join the table when the answer came.</returns>
    private async Task<bool> Load(TournamentRequest request)
    {
        // A restart ends the running request first, and the next one would still be sent for the player who is being logged out.
        if (ApplicationManager.Instance.Restarting) return true;
        if (!IsWanted(request)) return false;
        // The player already sits at this table, for example because they have joined it themselves.
        if (request is { ComesByItself: true, Renewed: null } && tables.Find(request.GameID) is not null) return true;
        if (tables.GameOf(request.Tournament) is not { } game) RaiseFailure();
        // A player who still has a seat returns to it even if a new join wouldn't be allowed, since their chips are there.
        else if (!request.ComesByItself && SeatChecks.WhyNot(request) is { } why) GamesControllerEvents.OnJoinRefused.Raise(why.Title, why.Message);
        else
        {
            var reply = await TableService.Join(game.JoinPath, request);
            if (!IsWanted(request)) return false;
            Handle(game, request, reply);
        }
        return true;
    }

    private void Handle(TableGame game, TournamentRequest request, Reply<TableJoined> reply)
    {
        if (tables.IsDestroyed) return;
        if (request.Renewed is { } lost)
        {
            // Without a reply, the player has been offered a restart, but the server may also be back before they accept it.
            if (reply.Kind == ReplyKind.GaveUp) lost.AskAgain();
            else if (reply.Kind == ReplyKind.Refused || reply.Value is { IsClosed: true }) tables.Drop(lost);
        }
        if (reply.IsResult(out var place))
        {
            if (!place.IsClosed)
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
