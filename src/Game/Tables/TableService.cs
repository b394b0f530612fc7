using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Tables;

/// <summary>Where a table stands, or the news that its kind is in maintenance.</summary>
public sealed record PlayGameReply(string GameId, string ServerIp, IReadOnlyList<JsonElement> LocationStates)
{
    public static PlayGameReply Read(JsonElement from)
    {
        var states = from.Objects("locationStates").ToArray();
        // A number at poker, a text at blackjack.
        if (!long.TryParse(from.Text("id"), out var id)) id = from.Long("id");
        if (states.Length == 0 && (id is not (> 0 and <= int.MaxValue) || from.Text("serverIp").Length == 0))
            throw new JsonException("A join was answered without a table.");
        return new PlayGameReply($"{id}", from.Text("serverIp"), states);
    }
}

/// <summary>Asks the game server for a seat.</summary>
public static class TableService
{
    private const int MOST_ASKS = 4;
    private const float PAUSE = 2;

    /// <param name="path">The game's own.</param>
    public static async Task<Reply<PlayGameReply>> Join(string path, TournamentRequest request)
    {
        var player = UserManager.Instance.Information;
        for (var asked = 1; ; asked++)
        {
            var reply = await ExternalCommunicationManager.Instance.Call(path, BodyOf(request), PlayGameReply.Read);
            // At a given table the player may still sit, so an answer that can't be read is asked for again.
            if (request.GameID.Length == 0 || reply.Kind != ReplyKind.Empty || asked == MOST_ASKS) return reply;
            await Waits.WaitForSeconds(PAUSE);
            // The game has been restarted meanwhile, and finds his tables by itself.
            if (player != UserManager.Instance.Information) return new Reply<PlayGameReply>(ReplyKind.GaveUp);
        }
    }

    private static JsonObject BodyOf(TournamentRequest request) => request.GameID.Length > 0
        ? new() { ["id"] = request.GameID, ["buyin"] = request.Buyin }
        : new()
        {
            ["locationId"] = request.Tournament.SaloonId,
            ["buyin"] = request.Buyin,
            ["privacyLevel"] = request.IsPrivate ? 1 : 0,
            ["ignoreGame"] = "",
        };
}
