using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Tests.Http;

public sealed class ChecksumTests
{
    private const string REQUEST =
        """{"cmdId":1,"addToQueueTime":"812.5","gameVersion":"1.0.0","deviceProvider":"microsoft_store","deviceId":"desk 1","clientStats":"""
        + """{"gold":0,"chips":0}}""";

    [Fact]
    public void A_sealed_request_ends_in_the_agreed_digits()
    {
        var request = Checksum.Seal(REQUEST);
        Assert.Contains(request, ContractDocuments.Text);
        Assert.True(Checksum.Holds(request));
        Assert.False(Checksum.Holds(request.Replace("812.5", "812.6")));
        Assert.False(Checksum.Holds(REQUEST));
    }

    [Fact]
    public void Numbers_of_64_bits_and_foreign_letters_survive()
    {
        const string TEXT = """{"chips":9007199254740993,"name":"Çağrı \"Ö\" <b>","deep":{"a":[1,2.5,null]}}""";
        var read = JsonText.Parse(TEXT);
        Assert.Equal(9007199254740993, read.Long("chips"));
        Assert.Equal(TEXT, JsonText.Print(JsonNode.Parse(TEXT)!));
    }

    [Theory]
    [InlineData("[]")]
    [InlineData("null")]
    [InlineData("""{"a":{"b":1,"b":2}}""")]
    [InlineData("""{"\ud800":1}""")]
    [InlineData("""{"a":["\udc00"]}""")]
    public void Anything_but_one_proper_object_is_refused(string text) =>
        Assert.ThrowsAny<System.Text.Json.JsonException>(() => JsonText.Parse(text));

    [Fact]
    public void Deep_nesting_is_refused() => Assert.ThrowsAny<System.Text.Json.JsonException>(() => JsonText.Parse(new string('[', 10_000)));
}
