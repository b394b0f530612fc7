using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Promotions;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Ui;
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
    public void Each_start_opens_the_best_promotion_of_each_special_kind_and_then_all_messages()
    {
        Begin();
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart", "Poster"], m_Seen);
        m_Seen.Clear();
        StartWithKinds();
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart", "Poster"], m_Seen);
    }

    /// <summary>The pass that follows a purchase leaves out the special kinds, and a message whose button the player has pressed.</summary>
    [Theory]
    [InlineData(DealPass.Update, "The merchant's cart", "DealPopup")]
    [InlineData(DealPass.Article, "The merchant's cart", "DealPopup")]
    [InlineData(DealPass.Offers)]
    public void Later_only_the_deals_open_that_belong_to_their_reason(DealPass pass, params string[] opened)
    {
        Begin(PROMOTIONS.Replace("]}", """,{"messageId":6,"endTime":9999999999,"title":"DEAL_DOUBLE","packages":["3101"]}]}""", StringComparison.Ordinal));
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart", "DealPopup", "Poster"], m_Seen);
        m_Seen.Clear();
        DealManager.Instance.ShowDeals(pass);
        ReadAll(answers: true);
        Assert.Equal(opened, m_Seen);
        m_Seen.Clear();
        DealManager.Instance.ShowDeals(pass);
        ReadAll();
        Assert.Equal(opened.Skip(1), m_Seen);
    }

    [Fact]
    public void A_purchase_ends_the_deals_and_what_is_left_on_the_boards_stays_in_sight()
    {
        Begin("""
            {"switch":"promotion","promotions":[
                {"messageId":1,"panelType":"LIMITED_AMOUNT","endTime":9999999999,"label":"Limited"},
                {"messageId":2,"endTime":9999999999,"title":"DEAL_DOUBLE","packages":["3101"]},
                {"messageId":3,"endTime":9999999999,"title":"DEAL_MONEY","packages":["3107"]}]}
            """);
        Until(() => PopupManager.Instance.Top is MessagePopup, "the limited deal", 20);
        PopupManager.Instance.Top!.Dismiss();
        Click("BuyDeal3101");
        Click("PayButton");
        Until(() => PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>(), "the thanks", 20);
        PopupManager.Instance.Top!.Dismiss();
        ReadAll();
        Assert.Equal(["DealPopup", "Poster"], m_Seen);
        Assert.Equal("DEAL_MONEY", DealManager.Instance.Bargains.Single().Promotion?.Title);
    }

    [Fact]
    public void In_the_players_turn_the_cart_opens_a_deal_at_once_and_the_next_one_after_their_move()
    {
        Begin("""
            {"switch":"promotion","promotions":[
                {"messageId":1,"panelType":"MESSAGE_PROMO","endTime":9999999999,"title":"MERCHANTS_CART","languageKeyLabel":"PLAY_MONEY_ONLY"},
                {"messageId":2,"endTime":9999999999,"title":"DEAL_DOUBLE","packages":["3101"]}]}
            """);
        ReadAll();
        Until(() => Reachable("CartButton") is not null, "the cart", 20);
        var table = new TableInSight { WaitsForPlayer = true };
        PopupManager.Instance.TableOnScreen = table;
        Wait(0.5f);
        Click("CartButton");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the message", 2);
        PopupManager.Instance.Top!.Dismiss();
        Wait(2);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        table.WaitsForPlayer = false;
        Until(() => PopupManager.Instance.IsPopupOpen<DealPopup>(), "the board", 2);
    }

    [Fact]
    public void Deals_that_come_while_the_player_is_at_the_board_game_are_left_out()
    {
        Begin();
        ReadAll();
        m_Seen.Clear();
        BoardwalkPopup.Open();
        DealManager.Instance.ShowDeals(DealPass.Update);
        PopupManager.Instance.Hide<BoardwalkPopup>();
        ReadAll();
        Assert.Equal([], m_Seen);
    }

    [Fact]
    public void Players_who_may_not_pay_see_no_deals()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-config","set":{"/gameConfig/paymentBlocked":true}}""");
        Begin();
        ReadAll();
        Assert.Equal(["Poster"], m_Seen);
    }

    [Fact]
    public void Deals_open_when_a_store_has_its_prices_that_had_none_at_first()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":503}""");
        Begin("""{"switch":"promotion","promotions":[{"messageId":1,"endTime":9999999999,"title":"DEAL_DOUBLE","packages":["3101"]}]}""");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the poster", 10);
        ReadAll();
        Assert.Equal(["Poster"], m_Seen);
        Server.Switch("""{"switch":"reset"}""");
        // The game asks the store again when a popup opens.
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Poster" });
        ReadAll();
        Assert.Equal(["Poster", "Poster", "DealPopup"], m_Seen);
    }

    [Fact]
    public void Without_a_store_everything_opens_but_what_it_would_sell()
    {
        Server.Switch("""{"switch":"error","path":"store/products","status":404}""");
        Begin(PROMOTIONS.Replace("]}", """,{"messageId":6,"endTime":9999999999,"title":"DEAL_DOUBLE","packages":["3101"]}]}""", StringComparison.Ordinal));
        ReadAll();
        Assert.Equal(["Train", "Limited", "The merchant's cart", "Poster"], m_Seen);
    }

    [Theory]
    [InlineData("store/products")]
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

    /// <summary>Closes what opens, and notes the titles of messages and the boards.</summary>
    /// <param name="answers">Whether to press the buttons of messages.</param>
    private void ReadAll(bool answers = false)
    {
        for (var quiet = 0; quiet < 6; quiet++)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not { } popup) continue;
            // A new day opens other windows, too.
            if (popup is MessagePopup) m_Seen.Add(popup.Find<Label>().First().Shown);
            if (popup is DealPopup) m_Seen.Add(nameof(DealPopup));
            if (answers && popup is MessagePopup) popup.Find<Button>().Single(static button => button.Name == "OkButton").Press();
            else popup.Dismiss();
            quiet = 0;
        }
    }
}
