using Quillfern.Engine;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tables;

/// <summary>Asks the game server for a seat.</summary>
public static class TableService
{
    private const int MOST_ASKS = 4;
    private const float PAUSE = 2;

    /// <param name="path">The game's own.</param>
    public static async Task<Reply<TableJoined>> Join(string path, TournamentRequest request)
    {
        var player = UserManager.Instance.Information;
        for (var asked = 1; ; asked++)
        {
            var reply = await ExternalCommunicationManager.Instance.Call(path, BodyOf(request).ToJson(), HttpRecord.Read<TableJoined>);
            // At a given table the player may still sit, so an answer that can't be read is asked for again.
            if (request.GameID.Length == 0 || reply.Kind != ReplyKind.Empty || asked == MOST_ASKS) return reply;
            await Waits.WaitForSeconds(PAUSE);
            // The game has been restarted meanwhile, and finds his tables by itself.
            if (player != UserManager.Instance.Information) return new Reply<TableJoined>(ReplyKind.GaveUp);
        }
    }

    private static JoinTable BodyOf(TournamentRequest request) => request.GameID.Length > 0
        ? new() { GameId = request.GameID, BuyIn = request.Buyin, WithTicket = request.WithTicket }
        : new() { LocationId = request.Tournament.SaloonId, BuyIn = request.Buyin, IsPrivate = request.IsPrivate, WithTicket = request.WithTicket };
}
