using Quillfern.Game.Purchases;
using Quillfern.Game.Purchases.Outside;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Shop;

/// <summary>Tests platforms on which players pay outside the game.</summary>
[AlsoOtherServer]
public sealed class OutsidePaymentTests : GameTest
{
    private const string OFFERED = """
        {"switch":"answer","path":"config/get-config","set":{"/dataPairList/CORVELLA_PAYMENT_CONFIG_ANDROID":
         "{\"corvellaPaymentEnabled\":true,\"corvellaPaymentUsagePercentage\":100}"}}
        """;

    /// <summary>The chips of the pack, and the bonus for 4.99, which counts as five dollars.</summary>
    private const long PAID = 300_000 + 5_000;

    private BuildPlatform m_Platform = BuildPlatform.GooglePlay;

    protected override BaseConfig Config => Server.Config with { BuildPlatform = m_Platform };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Goods_paid_for_in_the_browser_arrive_within_seconds_whether_or_not_the_player_waits(bool goesOn)
    {
        var before = Begin();
        var page = OpenPage();
        Wait(20);
        if (goesOn) Click("DontWaitButton");
        Answer(page, "pay");
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 12 + 5);
        StartGame();
        UntilLobby();
        Wait(3);
        Assert.Equal(before + PAID, Wallet.Instance.Chips);
    }

    [Fact]
    public void Goods_paid_for_after_the_game_has_stopped_waiting_arrive_at_the_next_start()
    {
        var before = Begin();
        var page = OpenPage();
        Until(() => !ShopManager.Instance.PurchaseInProgress, "the end of the wait", 200);
        Click("OkButton");
        Answer(page, "pay");
        Wait(15);
        Assert.Equal(before, Wallet.Instance.Chips);
        StartGame();
        UntilLobby();
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 30);
    }

    [Fact]
    public void A_player_who_leaves_the_bill_pays_nothing_and_can_buy_again()
    {
        var before = Begin();
        Answer(OpenPage(), "cancel");
        Until(() => !ShopManager.Instance.PurchaseInProgress, "the end", 15);
        Until(() => !ShowsKey("PAYING_OUTSIDE"), "the end of the wait", 5);
        Assert.Equal(before, Wallet.Instance.Chips);
        Assert.NotEmpty(OpenPage());
    }

    [Fact]
    public void A_player_who_opens_the_same_bill_again_waits_only_until_it_is_paid()
    {
        Begin();
        OpenPage();
        Click("DontWaitButton");
        Answer(OpenPage(), "pay");
        Until(() => !ShopManager.Instance.PurchaseInProgress, "the end of the wait", 15);
        Assert.False(PopupManager.Instance.IsPopupOpen<StillCountingPopup>());
    }

    [Fact]
    public void A_player_who_leaves_an_earlier_bill_still_gets_what_they_pay_for_with_the_later_one()
    {
        var before = Begin();
        var earlier = OpenPage();
        Click("DontWaitButton");
        var later = OpenPage();
        Answer(earlier, "cancel");
        Wait(12);
        Answer(later, "pay");
        Until(() => Wallet.Instance.ShownChips == before + PAID, "the chips on the counter", 12 + 5);
    }

    [Theory]
    [InlineData("file:///etc/passwd")]
    [InlineData("http://example.org/pay")]
    [InlineData("")]
    public void An_address_that_is_no_payment_page_is_not_opened_and_the_purchase_fails(string url)
    {
        Server.Switch($$"""{"switch":"answer","path":"payment/init-mobile-adyen-payment","set":{"/url":"{{url}}"} }""");
        Begin();
        Buy();
        Until(static () => PopupManager.Instance.IsPopupOpen<PurchaseFailedPopup>(), "the reason", 20);
        Assert.Empty(Host.Opened);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_order_that_the_platform_shows_is_settled_when_the_player_approves_it(bool approves)
    {
        m_Platform = BuildPlatform.Steam;
        PurchaseAndVerificationManager.OutsidePayments["Steam"] = ended => new SteamStorePurchaseManager(new Overlay(approves)) { Ended = ended };
        var before = Begin();
        OpenCart();
        Click("Buy1003");
        Until(() => !ShopManager.Instance.PurchaseInProgress, "the end", 20);
        Until(() => Wallet.Instance.ShownChips == before + (approves ? 300_000 : 0), "the chips on the counter", 20);
    }

    [Theory]
    [InlineData("https://pay.example.com/order/7", "https://pay.example.com")]
    [InlineData("https://pay.example.co.uk/7", "https://pay.example.co")]
    [InlineData("https://example.io/?next=a.com", "https://example.io/?next=a.com")]
    [InlineData("https://10.0.0.7/order", "https://10.0.0.7")]
    [InlineData("no address", "no address")]
    public void The_platforms_notice_shows_the_beginning_of_the_address(string url, string visible) =>
        Assert.Equal(visible, MobileWebStorePurchaseManager.VisiblePart(url));

    private long Begin()
    {
        Server.Switch(OFFERED);
        StartGame();
        SignIn();
        return Wallet.Instance.Chips;
    }

    private void OpenCart()
    {
        if (PopupManager.Instance.IsPopupOpen<ShopPopup>()) return;
        Click("MoreButton");
    }

    private void Buy()
    {
        OpenCart();
        Click("Buy1003");
        Until(() => Shows("5,000"), "what comes on top", 10);
        Click("YesButton");
    }

    private string OpenPage()
    {
        var before = Host.Opened.Count;
        Buy();
        Until(() => Host.Opened.Count > before, "the page", 20);
        return Host.Opened[^1];
    }

    private static void Answer(string page, string answer) => Neighbour.Finish(async () =>
    {
        using var browser = new HttpClient();
        var text = await browser.GetStringAsync(page);
        Assert.Contains("4.99", text, StringComparison.Ordinal);
        using var form = new FormUrlEncodedContent([new("answer", answer)]);
        using var reply = await browser.PostAsync(new Uri(page), form);
        return reply.EnsureSuccessStatusCode().StatusCode;
    });

    private sealed class Overlay(bool approves) : ISteamOverlay
    {
        public string UserId => "76561190000000001";
        public Task<bool> Approves(string orderId) => Task.FromResult(approves);
    }
}
