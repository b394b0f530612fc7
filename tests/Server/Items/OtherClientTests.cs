using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests.Items;

/// <summary>Some clients count the items that they gain and use up, and understand only part of the answers.</summary>
public sealed class OtherClientTests(ServerFixture server) : IClassFixture<ServerFixture>
{
    [Theory]
    [InlineData("item/buy-item", """{"itemId":5201,"amount":1,"price":8}""", "BuyItem", """{"result":true,"inventoryRow":{"itemId":5201,"amount":1}}""")]
    [InlineData("item/buy-item", """{"itemId":5201,"amount":1,"price":7}""", "BuyItem", """{"result":false}""")]
    // The player owns two of these packs, and three of another item of the same kind.
    [InlineData("item/open-card-pack", """{"itemId":3001,"amountToOpen":5}""", "OpenCardPack", """{"success":true,"amountOpened":2}""")]
    [InlineData("item/use-item", """{"itemIds":[4201]}""", "Error", """{"messageCode":911}""")]
    [InlineData("user/select-avatar", """{"avatarType":0,"itemId":117}""", "SelectAvatar", """{"success":false,"message":{"messageCode":3011}}""")]
    public async Task Answers_have_what_other_clients_need(string path, string request, string name, string expected)
    {
        using var player = await server.NewGuest();
        await server.Switch($$"""{"switch":"account","userId":{{player.Id}},"gold":100}""");
        foreach (var (item, amount) in new[] { (ItemIds.CLASSIC_CARD_PACK, 2), (ItemIds.RIGGED_CARD_PACK, 3) })
            await server.Switch($$"""{"switch":"give","userId":{{player.Id}},"itemId":{{item}},"amount":{{amount}}}""");
        var results = await player.PostForAll(path, player.Write(JsonNode.Parse(request)!.AsObject()));
        // These clients would take an inventory of this name for a request of their own, and count the change twice.
        Assert.DoesNotContain("GetItems", results.Select(static result => result.Text("cmd")));
        var answer = JsonNode.Parse(results.Single(result => result.Text("cmd") == name).GetRawText())!;
        foreach (var (member, value) in JsonNode.Parse(expected)!.AsObject())
            Assert.True(JsonNode.DeepEquals(value, answer[member]), $"{member} in {answer.ToJsonString()}");
    }
}
