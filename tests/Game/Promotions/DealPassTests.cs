using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Promotions;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Promotions;

namespace Quillfern.Game.Tests.Promotions;

public sealed class DealPassTests : GameTest
{
    private const string PROMOTIONS = """
        {"switch":"promotion","promotions":[
            {"messageId":1,"panelType":"MESSAGE_PROMO","endTime":9999999999,"title":"MERCHANTS_CART","languageKeyLabel":"PLAY_MONEY_ONLY","action":"OPEN_SHOP"},
            {"messageId":2,"panelType":"ROLLING_OFFER","endTime":9999999999,"title":"Other train","priority":1},
            {"messageId":3,"panelType":"ROLLING_OFFER","endTime":9999999999,"title":"Train","priority":9},
            {"messageId":4,"panelType":"ROLLING_OFFER","endTime":9999999999,"title":"No train yet","priority":10},
            {"messageId":5,"panelType":"LIMITED_AMOUNT","endTime":9999999999,"label":"Limited"}]}
        """;

    private readonly List<string> m_Seen = [];

    [Fact]
    public void The_best_promotion_of_each_kind_opens_once_a_day_and_the_others_follow_later()
    {
        Begin();
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart", "Poster"], m_Seen);
        StartWithKinds();
        ReadAll();
        Assert.Equal(["Poster"], m_Seen.Skip(4));
        TimeManager.Instance.ServerTime += 1000d * TimeManager.TIME_ONE_DAY_IN_SECONDS;
        DealManager.Instance.ShowDeals();
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart"], m_Seen.Skip(5));
    }

    [Fact]
    public void The_server_limits_the_promotions_per_day_and_the_most_important_one_comes_first()
    {
        Begin(PROMOTIONS.Replace("\"promotions\"", "\"mostByThemselves\":1,\"promotions\"", StringComparison.Ordinal)
            .Replace("\"OPEN_SHOP\"", "\"OPEN_SHOP\",\"priority\":11,\"duration\":3600", StringComparison.Ordinal));
        ReadAll();
        StartWithKinds();
        ReadAll();
        Assert.Equal(["The merchant's cart", "Poster", "Poster"], m_Seen);
        Assert.True(PromotionMessageManager.Instance.PromotionMessages.Single(static promotion => promotion.MessageId == 1).Cooldown > 0,
            "The server doesn't know that they have read it.");
    }

    [Fact]
    public void With_one_promotion_per_day_they_take_turns_beginning_with_the_first_to_end()
    {
        Begin("""
            {"switch":"promotion","mostByThemselves":1,"promotions":[
                {"messageId":1,"panelType":"ROLLING_OFFER","endTime":9999999990,"title":"Train"},
                {"messageId":2,"panelType":"LIMITED_AMOUNT","endTime":9999999999,"label":"Limited","priority":1},
                {"messageId":3,"panelType":"BUY_1_OR_BUY_ALL","endTime":9999999995,"title":"One or all","priority":1}]}
            """);
        ReadAll();
        for (var day = 0; day < 2; day++)
        {
            TimeManager.Instance.ServerTime += 1000d * TimeManager.TIME_ONE_DAY_IN_SECONDS;
            DealManager.Instance.ShowDeals();
            ReadAll();
        }
        Assert.Equal(["One or all", "Limited", "Train"], m_Seen.Where(static title => title != "Poster"));
    }

    [Fact]
    public void Players_who_may_not_pay_see_no_deals()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/gameConfig/paymentBlocked":true}}""");
        Begin();
        ReadAll();
        Assert.Equal(["Poster"], m_Seen);
    }

    [Theory]
    [InlineData("Offer/check-for-offers")]
    [InlineData("PromotionMessage/get-current-promotions")]
    [InlineData("announcement/get-list")]
    public void Popups_wait_only_seconds_for_deals_and_news_that_do_not_come(string path)
    {
        Begin();
        ReadAll();
        Server.Switch($$"""{"switch":"hold","path":"{{path}}"}""");
        StartWithKinds();
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the poster", 10);
    }

    private void Begin(string promotions = PROMOTIONS)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":50000,"level":4}""");
        Server.Switch(promotions);
        StartWithKinds();
    }

    private void StartWithKinds()
    {
        LoadEvents.OnGameDataRead.Add(AddKinds);
        StartGame();
        UntilLobby();
        LoadEvents.OnGameDataRead.Remove(AddKinds);
    }

    private static void AddKinds(GameData data)
    {
        PopupManager.Instance.EnqueuePopup(new MessagePopupParams { Title = "Poster" }, Arrival.Announcement);
        DealManager.Instance.Kinds[PanelType.LIMITED_AMOUNT] = DealManager.Instance.Kinds[PanelType.BUY_1_OR_BUY_ALL] = Make;
        DealManager.Instance.Kinds[PanelType.ROLLING_OFFER] = static promotion => promotion.MessageId == 4 ? null : Make(promotion);

        static Deal Make(PromotionMessageData promotion) =>
            new(promotion.Title, "", promotion.EndTime, () => PopupManager.Instance.Show(new MessagePopupParams { Title = promotion.Title }));
    }

    private void ReadAll()
    {
        for (var quiet = 0; quiet < 6; quiet++)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not { } popup) continue;
            // A new day opens other windows, too.
            if (popup is MessagePopup) m_Seen.Add(popup.Find<Engine.Ui.Label>().First().Shown);
            popup.Dismiss();
            quiet = 0;
        }
    }
}
