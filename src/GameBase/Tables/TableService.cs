using System.Globalization;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables;

/// <summary>Asks the game server for seats at tables, and reports to it when the player has left a table.</summary>
public static class TableService
{
    private const int MOST_ASKS = 4;
    private const float PAUSE = 2;
    private static readonly TimeSpan m_LongestLeave = TimeSpan.FromSeconds(8);

    /// <param name="path">The request path of the game.</param>
    public static async Task<Reply<TableJoined>> Join(string path, TournamentRequest request)
    {
        var player = UserManager.Instance.Information;
        for (var asked = 1; ; asked++)
        {
            var reply = await ExternalCommunicationManager.Instance.Call(path, BodyOf(request).ToJson(), HttpRecord.Read<TableJoined>);
            // While the server restores a table that has failed, it answers without a result. The player may still have a seat there, so
            // the request is repeated.
            if (request.GameID.Length == 0 || reply.Kind != ReplyKind.Empty || asked == MOST_ASKS) return reply;
            await Waits.WaitForSeconds(PAUSE);
            // The game has restarted in the meantime, and then looks for the player's tables again.
            if (player != UserManager.Instance.Information) return new Reply<TableJoined>(ReplyKind.GaveUp);
        }
    }

    /// <summary>
    /// Reports to the server that the player has left, and repeats this until the server answers. Some servers don't have this request.
    /// </summary>
    /// <param name="gameId">The table that the player has left.</param>
    /// <param name="isOver">Returns whether the report has become unnecessary.</param>
    /// <returns>Whether the server has answered.</returns>
    public static async Task<bool> Leave(string gameId, Func<bool> isOver)
    {
        var player = UserManager.Instance.Information;
        while (!isOver() && player == UserManager.Instance.Information)
        {
            var reply = await ExternalCommunicationManager.Instance.Ask(
                new LeaveTable { GameId = long.Parse(gameId, CultureInfo.InvariantCulture) }, m_LongestLeave);
            if (reply.IsAnswered || reply.IsUnknown) return true;
            await Waits.WaitForSeconds(PAUSE);
        }
        return false;
    }

    /// <summary>
    /// Leaves a cup that hasn't begun. A player who still sits in another cup, or at a cash or blackjack table, stays there. Returns whether the
    /// player has no seat at the table any more.
    /// </summary>
    public static async Task<bool> LeaveUnlessBegun(string gameId)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(
            new LeaveTable { GameId = long.Parse(gameId, CultureInfo.InvariantCulture), UnlessBegun = true }, m_LongestLeave);
        return reply.IsResult(out var left) && !left.HasStayed;
    }

    private static JoinTable BodyOf(TournamentRequest request)
    {
        var isAny = request.GameID.Length == 0;
        return new()
        {
            GameId = request.GameID,
            // The request for a certain poker table doesn't name the location.
            LocationId = isAny || request.Tournament.Type == TournamentType.Blackjack ? request.Tournament.SaloonId : 0,
            BuyIn = request.Buyin,
            IsPrivate = isAny && request.IsPrivate,
            WithTicket = request.WithTicket,
        };
    }
}
