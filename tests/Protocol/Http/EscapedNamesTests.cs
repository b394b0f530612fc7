/*
 * Checks that escape sequences which arrive as literal text in a name are decoded while a record
 * is read. The same text goes through the player, club and socket records. A club name is decoded
 * in full, while a player's name keeps some of the sequences as they came.
 */
using System.Text.Json.Nodes;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests.Http;

public sealed class EscapedNamesTests
{
    [Theory]
    [InlineData(@"Ren\u00e9e", "Renée", "Renée")]
    [InlineData(@"\u00C9cole", @"\u00C9cole", "École")]
    [InlineData(@"\u040a\u0142\u20bd", @"Њ\u0142₽", "Њł₽")]
    [InlineData(@"\u003cb\u00d7", @"\u003cb\u00d7", "<b×")]
    public void Names_are_decoded_when_they_are_read(string sent, string player, string club)
    {
        var answer = JsonText.Parse(new JsonObject { ["nickname"] = sent, ["teamName"] = sent }.ToJsonString());
        Assert.Equal(player, HttpRecord.Read<PlayerData>(answer).NickName);
        Assert.Equal(club, HttpRecord.Read<ClubOfPlayer>(JsonText.Parse($$"""{"user":{{answer}}}""")).Name);
        Assert.Equal(player, SocketRecord.Read<SFSGameServerUser>(new SocketObject { ["nickname"] = sent }).nickname);
    }
}
