using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Poker.Table;

/// <summary>Where a table stands, or the news that its kind is in maintenance.</summary>
public sealed record PlayGameReply(string GameId, string ServerIp, IReadOnlyList<JsonElement> LocationStates)
{
    public static PlayGameReply Read(JsonElement from)
    {
        var states = from.Objects("locationStates").ToArray();
        if (states.Length == 0 && (from.Long("id") is not (> 0 and <= int.MaxValue) || from.Text("serverIp").Length == 0))
            throw new JsonException("A join was answered without a table.");
        return new PlayGameReply(from.Long("id").ToString(), from.Text("serverIp"), states);
    }
}

/// <summary>Asks the game server for a seat.</summary>
public static class PokerService
{
    private const string PLAY_GAME = "v1.0/poker/play-game.json";
    private const int PUBLIC_GAME = 0;
    private const int MOST_ASKS = 4;
    private const float PAUSE = 2;

    /// <summary>At any table of a kind.</summary>
    public static Task<Reply<PlayGameReply>> PlayGame(Tournament tournament, long buyIn) => Ask(new JsonObject
    {
        ["locationId"] = tournament.SaloonId,
        ["buyin"] = buyIn,
        ["privacyLevel"] = PUBLIC_GAME,
        ["ignoreGame"] = "",
    });

    /// <summary>At one given table. The player may still sit there, so an answer that can't be read is asked for again.</summary>
    public static async Task<Reply<PlayGameReply>> JoinGame(string gameId, long buyIn)
    {
        var player = UserManager.Instance.Information;
        for (var asked = 1; ; asked++)
        {
            var reply = await Ask(new JsonObject { ["id"] = gameId, ["buyin"] = buyIn });
            if (reply.Kind != ReplyKind.Empty || asked == MOST_ASKS) return reply;
            await Waits.WaitForSeconds(PAUSE);
            // The game has been restarted meanwhile, and finds his tables by itself.
            if (player != UserManager.Instance.Information) return new Reply<PlayGameReply>(ReplyKind.GaveUp);
        }
    }

    private static Task<Reply<PlayGameReply>> Ask(JsonObject body) =>
        ExternalCommunicationManager.Instance.Call(PLAY_GAME, body, PlayGameReply.Read);
}
