using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.GiftTrain;
using Quillfern.Game.Items;
using Quillfern.Game.Promotions;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.GiftTrain;

public sealed class GiftTrainPopupTests : GameTest
{
    private const string CLAIM = "rolling-offer/claim";

    [Fact]
    public void Eight_wagons_are_emptied_by_eight_claims_however_fast_they_are_pressed()
    {
        Begin("1,1,1,1,1,1,1,1");
        var before = Wallet.Instance.Chips;
        for (var i = 0; i < 8; i++)
        {
            var wagon = $"TakeWagon{i}";
            Until(() => Reachable(wagon) is not null, wagon, 20);
            for (var k = 0; k < 4; k++) Reachable(wagon)?.Press();
        }
        Until(() => Shows("That was the last one."), "the end of the train", 30);
        Assert.Equal(before + 8_000, Wallet.Instance.Chips);
        Until(() => Wallet.Instance.ShownChips == before + 8_000, "the chips on the counter", 10);
    }

    [Fact]
    public void A_wagon_is_claimed_once_though_its_answer_takes_long_and_stays_when_it_is_refused()
    {
        Begin("0,0,0");
        var before = Wallet.Instance.Chips;
        Server.Switch($$"""{"switch":"error","path":"{{CLAIM}}","messageCode":4711,"times":1}""");
        Click("TakeWagon0");
        Click("OkButton");
        Server.Switch($$"""{"switch":"hold","path":"{{CLAIM}}","times":1}""");
        Click("TakeWagon0");
        for (var i = 0; i < 10; i++)
        {
            Wait(0.5f);
            Stage.Root.Find<Button>().First(static button => button.Name == "TakeWagon0").Press();
        }
        Server.Switch($$"""{"switch":"release","path":"{{CLAIM}}"}""");
        Until(() => Reachable("TakeWagon1") is not null, "the second wagon", 20);
        Wait(2);
        Assert.Equal((before + 1_000, 2), (Wallet.Instance.Chips, Train.Offer.Unclaimed));
    }

    [Fact]
    public void Twelve_tickets_pay_both_gifts_in_order_also_when_the_game_ends_between_them()
    {
        Begin("12,0");
        // The second gift isn't given at first.
        Click("TakeWagon0");
        Until(() => Owned(ItemIds.GOLDEN_CARD_PACK) == 1, "the first gift", 20);
        Server.Switch("""{"switch":"hold","path":"bonus-meter/bonus-meter-target-claim","times":1}""");
        Assert.Equal(0, Owned(ItemIds.DIAMOND_CARD_PACK));
        StartGame();
        UntilLobby();
        PutNewsAway();
        Server.Switch("""{"switch":"release","path":"bonus-meter/bonus-meter-target-claim"}""");
        Open();
        Until(() => Owned(ItemIds.DIAMOND_CARD_PACK) == 1, "the second gift", 20);
        Until(() => Shows("You have every gift"), "the end of the meter", 20);
        Assert.Equal(1, Owned(ItemIds.GOLDEN_CARD_PACK));
    }

    [Fact]
    public void An_empty_train_with_too_few_tickets_lets_the_player_go()
    {
        Begin("1");
        Click("TakeWagon0");
        Until(() => Shows("That was the last one."), "the end of the train", 20);
        Click("CloseButton");
        Until(() => !PopupManager.Instance.IsAPopupOpen, "the lobby", 10);
        Assert.Null(RollingOffersManager.Instance.GetActiveController());
    }

    private void Begin(string tickets)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var all = string.Join(',', tickets.Split(',').Select((count, i) =>
            $$"""{"id":{{i + 1}},"index":{{i}},"bonusMeterTokenAmount":{{count}},"rewards":[{"type":"chips","value":1000,"amount":1}]}"""));
        Server.Switch($$$"""
            {"switch":"promotion","promotions":[{"messageId":501,"panelType":"ROLLING_OFFER","startTime":0,"endTime":4102444800,"rollingOfferId":61,"rollingOfferTiles":[{{{all}}}],
            "bonusMeter":{"bonusMeterTargets":[
            {"target":4,"index":0,"bonusMeterTargetRewards":[{"type":"item","value":{{{ItemIds.GOLDEN_CARD_PACK}}},"amount":1}]},
            {"target":8,"index":1,"bonusMeterTargetRewards":[{"type":"item","value":{{{ItemIds.DIAMOND_CARD_PACK}}},"amount":1}]}]}}]}
            """);
        Open();
    }

    private static RollingOfferController Train => RollingOffersManager.Instance.GetActiveController()!;
    private static long Owned(int item) => InventoryManager.Instance.GetInventoryAmount(item);

    private void Open()
    {
        _ = PromotionMessageManager.Instance.Refresh();
        Until(() => RollingOffersManager.Instance.GetActiveController() is not null, "the train", 20);
        RollingOffersManager.Instance.OpenPopup();
    }
}
