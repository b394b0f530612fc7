using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.VillagePages;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Tests.VillagePages;

public sealed class VillagePagesTests : GameTest
{
    [Fact, AlsoOtherServer]
    public void The_first_look_at_a_page_brings_a_gift_when_the_player_is_back()
    {
        foreach (var kind in (string[])[GameEventKinds.ROLLING_PARTY, "ticketCup"])
            Server.Switch($$"""{"switch":"event","kind":"{{kind}}","startsIn":0,"seconds":6000}""");
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<HamburgerPopup>();
        Click("heart");
        var before = User.Chips;
        Click("URL_PAGE_WEEK");
        // A double click opens the page once.
        Click("URL_PAGE_WEEK");
        Assert.Single(Host.Opened);
        Host.IsInBackground = true;
        Wait(3);
        Assert.Equal(before, User.Chips);
        Host.IsInBackground = false;
        Until(() => User.Chips == before + 10_000, "the gift", 10);

        foreach (var kind in (string[])["Rolling party", "Little Acorn"]) Assert.Contains(kind, Read("week"), StringComparison.Ordinal);
        foreach (var title in (string[])["The dice are restless", "A small cup opens a big door"])
            Assert.Contains(title, Read("paper"), StringComparison.Ordinal);
        Assert.Contains("<li>", Read("best"), StringComparison.Ordinal);

        StartGame();
        UntilLobby();
        Assert.Equal(0, VillagePagesManager.Instance.Gift);
    }

    [Fact]
    public void The_gift_doesnt_cover_what_the_player_has_opened_since()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<VillagePagesPopup>();
        Click("URL_PAGE_WEEK");
        Host.IsInBackground = true;
        Wait(2);
        PopupManager.Instance.Hide<VillagePagesPopup>();
        PopupManager.Instance.Show<HamburgerPopup>();
        Host.IsInBackground = false;
        Until(static () => VillagePagesManager.Instance.Gift == 0, "the gift", 15);
        Wait(1);
        Assert.IsType<HamburgerPopup>(PopupManager.Instance.Top);
        PopupManager.Instance.Hide<HamburgerPopup>();
        Until(static () => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the reward", 5);
    }

    [Fact]
    public void A_server_without_such_pages_leads_to_those_in_social_networks()
    {
        Server.Switch("""
            {"switch":"answer","path":"config/get-config","remove":["/dataPairList/URL_PAGE_WEEK"],
             "set":{"/dataPairList/URL_FACEBOOK_PAGE":"https://example.org/village"} }
            """);
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show<HamburgerPopup>();
        Click("heart");
        Click("URL_FACEBOOK_PAGE");
        Assert.Equal("https://example.org/village", Host.Opened.Last());
    }

    [Fact]
    public void The_pages_open_once_by_themselves_when_the_merchant_has_no_deals()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"account","userId":1001,"level":5}""");
        Server.Switch("""
            {"switch":"promotion",
             "promotions":[{"messageId":1,"endTime":9999999999,"title":"DEAL_DOUBLE","languageKeyLabel":"DEAL_DOUBLE_TEXT","packages":["3101"]}]}
            """);
        Assert.Equal([nameof(DealPopup)], Opened());
        Server.Switch("""{"switch":"promotion"}""");
        Assert.Equal([nameof(VillagePagesPopup)], Opened());
        Assert.Empty(Opened());
    }

    /// <summary>Starts the game again, and closes what opens by itself. Returns the names of the pages' popup and the deal's, if they did.</summary>
    private List<string> Opened()
    {
        List<string> opened = [];
        StartGame();
        UntilLobby();
        for (var quiet = 0f; quiet < 8; quiet += 0.5f)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not { } top) continue;
            if (top is VillagePagesPopup or DealPopup) opened.Add(top.GetType().Name);
            top.Dismiss();
            quiet = 0;
        }
        return opened;
    }

    private string Read(string page)
    {
        using var browser = new HttpClient();
        return Neighbour.Finish(() => browser.GetStringAsync(Host.Opened.Last().Replace("week", page, StringComparison.Ordinal)));
    }
}
