using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Loading;

/// <summary>Who the player is, and the token that proves it from now on.</summary>
public sealed record LoginReply(long UserId, string Token, bool NeedsTutorial)
{
    public static LoginReply Read(JsonElement from)
    {
        if (from.Long("userId") is not (> 0 and <= int.MaxValue) || from.Text("token").Length == 0)
            throw new JsonException("A log-in reply names no player or no token.");
        return new LoginReply(from.Long("userId"), from.Text("token"), from.Bool("needsTutorial"));
    }

    public override string ToString() => $"user {UserId}";
}
