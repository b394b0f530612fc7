using Quillfern.Game.Shop;

namespace Quillfern.Game.Tests.Shop;

/// <summary>Sells what other servers describe.</summary>
public sealed class OtherServerTests : GameTest
{
    /// <summary>Our own server pays more at higher levels for every pack, others only for those that the merchant always sells.</summary>
    [Theory]
    [InlineData(true, 100)]
    [InlineData(false, 700)]
    public void A_deal_promises_the_chips_that_its_server_pays(bool isOwn, long chips)
    {
        const string PACK = """{"itemId":5900,"type":"currencyPack","currencyType":"chips","amount":700,"levelCeiling":[{"level":"10","payout":100}]}""";
        Server.Switch($$"""{"switch":"answer","path":"item/get-items","set":{"/itemList/0":{{PACK}}} }""");
        Server.Switch("""
            {"switch":"answer","path":"config/get-game-data","set":{"/packageList":[
              {"packageId":1,"sku":"chipspack01","itemList":[5900],"dollarPrice":"0.99"},{"packageId":2,"sku":"deal01","itemList":[5900],"dollarPrice":"0.99"}]} }
            """);
        if (!isOwn) Server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        StartGame();
        SignIn();
        Until(() => ShopManager.Instance.IsShopReady, "the merchant", 20);
        Assert.Equal([100, chips], new[] { 1, 2 }.Select(static package => ShopManager.Instance.GetProductByPackageId(package)!.Contents.Single().Value));
    }
}
