using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Coupons;
using Quillfern.Game.News;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Tests.News;

public sealed class NewsTests : GameTest
{
    [Fact]
    public void The_open_menu_stops_calling_for_an_article_that_has_been_read()
    {
        StartGame();
        SignIn();
        Until(() => AnnouncementManager.Instance.UnreadAnnouncements == 1, "the welcome", 10);
        Click("MenuButton");
        Assert.Equal(["News", "!"], Line());
        AnnouncementManager.Instance.MarkAsRead(AnnouncementManager.Instance.Announcements[0]);
        Wait(0.1f);
        Assert.Equal(["News"], Line());

        string[] Line() => [.. Stage.Root.Find("megaphone")!.Find<Label>().Select(static label => label.Text.Value)];
    }

    [Fact]
    public void News_come_as_a_poster_first_and_then_as_letters()
    {
        StartGame();
        SignIn();
        Server.Ask(server =>
        {
            server.Purse.GainExperience((int)User.UserID, 1_000_000);
            return true;
        });
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{73 * 60 * 60}}}""");
        StartGame();
        UntilLobby();
        Until(() =>
        {
            // Other windows that this level opens are closed first.
            if (PopupManager.Instance.Top is { } top and not PriorityAnnouncementPopup) top.Dismiss();
            return PopupManager.Instance.IsPopupOpen<PriorityAnnouncementPopup>();
        }, "the poster", 30);
        Wait(1);
        Assert.True(Shows("Cut along the dotted line"));
        Assert.False(Shows("House rules"));
        Click("CloseButton");
        Until(() =>
        {
            PopupManager.Instance.Top?.Dismiss();
            return Shows("House rules");
        }, "the letter", 60);

        PopupManager.Instance.Show(new Paper(Coupon));
        Until(() => Shows("Cut along the dotted line") && Shows("FERN-LEAF"), "the article with its coupon", 3);
        Click("NewsActionButton");
        Until(() => Stage.Root.Find("Code") is TextField { Value: "FERN-LEAF" } && Reachable("RedeemButton") is not null, "the coupon with its code", 5);
        StartGame();
        UntilLobby();
        Wait(1);
        Assert.True(AnnouncementManager.Instance.IsRead(Coupon));
        Assert.False(PopupManager.Instance.IsPopupOpen<PriorityAnnouncementPopup>());

        CouponManager.Instance.Open("FERN-LEAF");
        Click("RedeemButton");
        Until(() => !HasCoupon, "the end of the article", 20);
        StartGame();
        UntilLobby();
        Until(() => AnnouncementManager.Instance.Announcements.Count > 0, "the other news", 10);
        Assert.False(HasCoupon);
    }

    [Fact]
    public void Each_unread_article_brings_one_letter_which_stays_in_the_letter_box()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        // By then, the paper has articles about a coupon, the house rules and the train.
        PassDays(3);
        LogIn();
        var unread = AnnouncementManager.Instance.UnreadAnnouncements;
        Assert.True(unread > 1);
        Until(static () => Letters.All(static letter => letter.Shown) && !NotificationManager.Instance.IsLetterOpen, "all letters", 60);
        Wait(0.1f);
        LogIn();
        Assert.Equal((unread, true), (Letters.Length, Letters.All(static letter => letter.Shown)));
        Click("LetterBoxButton");
        Until(() => Stage.Root.Find($"Letter {Letters[0].ID}") is not null, "the letter in the box", 10);
        Stage.Root.Find($"Letter {Letters[0].ID}")!.Find<Button>().Single(static button => button.Name == "AnswerButton").Name = "ShowArticleButton";
        foreach (var news in AnnouncementManager.Instance.Announcements) news.Action = "show_boardwalk";
        Click("ShowArticleButton");
        Until(() => PopupManager.Instance.IsPopupOpen<AnnouncementPopup>() && Letters.Length == unread - 1, "the article that was read", 10);
        // The player returns from the board to the lobby, and not to the letter box.
        Click("NewsActionButton");
        Until(() => PopupManager.Instance.IsPopupOpen<BoardwalkPopup>(), "the board", 10);
        Assert.False(PopupManager.Instance.IsPopupOpen<MessagesPopup>());

        void LogIn()
        {
            StartGame();
            UntilLobby();
            PutNewsAway();
        }
    }

    /// <param name="hasUpdated">
    /// Whether the player has read the letters about these articles in the game's first version, which recorded them in another way.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Articles_from_a_beginners_paper_wait_in_the_letter_box_when_letters_begin(bool hasUpdated)
    {
        StartGame();
        SignIn();
        PassDays(3);
        StartGame();
        UntilLobby();
        var found = AnnouncementManager.Instance.Announcements.Select(static news => $"Announcement_{news.Id}").ToArray();
        Assert.True(found.Length > 1);
        foreach (var article in hasUpdated ? found : [])
        {
            SaveAndLoadProxy.Instance.Delete($"{article}_letter");
            SaveAndLoadProxy.Instance.SaveLong(article, -1);
        }
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        StartGame();
        // No letter opens before the lobby has appeared.
        Until(() => Letters.Length > found.Length, "the letters", 20);
        Assert.Equal(found.Order(), Letters.Where(static letter => letter.Shown).Select(static letter => letter.ID).Order());
    }

    [Fact]
    public void No_letter_leads_to_the_table_where_the_player_sits()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":3}""");
        PassDays(3);
        StartGame();
        UntilLobby();
        PutNewsAway();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        var all = Letters;
        Assert.True(all.Length > 1);
        AnnouncementManager.Instance.Announcements.Single(news => all[0].ID == $"Announcement_{news.Id}").Extras.TemplateIds = [table.Template.WorldTemplateId];
        SitDownAt(new(table, table.MinBuyin));
        Wait(1.5f);
        Assert.Equal(all[1..], Letters);
    }

    [Fact]
    public void Every_place_in_the_paper_can_be_reached_from_its_article()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6}""");
        Server.Switch($$"""{"switch":"event","kind":"{{GameEventKinds.DICE_SALE}}","startsIn":0,"seconds":{{20 * 86_400}}}""");
        PassDays(6);
        StartGame();
        UntilLobby();
        PutNewsAway();
        foreach (var key in (string[])["NEWS_TRAIN", "NEWS_TOWER", "NEWS_WHEEL", "NEWS_FAIR", "NEWS_DICE_SALE"])
        {
            PopupManager.Instance.Show(new Paper(Article(key)));
            Until(() => ShowsKey(key + "_BODY") && ShowsKey(key + "_ACTION") && Reachable("NewsActionButton") is not null, key, 10);
            PopupManager.Instance.Top!.Dismiss();
        }

        // The paper opens again at the article that was read last.
        PopupManager.Instance.Show(new Paper());
        Click($"News {Article("NEWS_TOWER").Id}");
        PopupManager.Instance.Top!.Dismiss();
        Wait(1);
        PopupManager.Instance.Show(new Paper());
        Until(() => ShowsKey("NEWS_TOWER_BODY"), "the article that was read last", 5);
        PopupManager.Instance.Top!.Dismiss();
        Wait(1);
        // The game asks for the news again when an event begins.
        var sale = GameEventsManager.Instance.GetEvents(GameEventKinds.DICE_SALE)[0];
        sale.Data.StartDate = TimeManager.Instance.GetLongServerTimeSeconds();
        GameEventsEvents.OnGameEventUpdated.Raise(sale);
        Until(() => AnnouncementManager.Instance.HasNewList, "the new list", 10);
        PopupManager.Instance.Show(new Paper());
        Until(() => ShowsKey(AnnouncementManager.Instance.Announcements[0].Body), "the newest article", 5);

        static Announcement Article(string key) => AnnouncementManager.Instance.Announcements.Single(news => news.Headline == key);
    }

    [Theory]
    [InlineData("show_event_calendar", true)]
    [InlineData("show_something_new", false)]
    public void The_button_of_an_article_says_that_a_place_is_closed_and_only_closes_the_paper_if_there_is_no_such_place(string action, bool isPlace)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        AnnouncementManager.Instance.Announcements[0].Action = action;
        PopupManager.Instance.Show(new Paper());
        Click("NewsActionButton");
        Until(() => Shows("It's closed at the moment") == isPlace && PopupManager.Instance.IsPopupOpen<AnnouncementPopup>() == isPlace, "the answer", 5);
    }

    /// <summary>Lets days pass. The player gets the paper on each of them, since only one new article appears on a day.</summary>
    private void PassDays(int days)
    {
        for (var day = 0; day < days; day++)
        {
            // The request is sent past the manager, as if the player had looked in on another device.
            var paper = ExternalCommunicationManager.Instance.Ask(new GetAnnouncements());
            Until(() => paper.IsCompleted, "the paper", 5);
            Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        }
    }

    private static Notification[] Letters =>
        [.. NotificationManager.Instance.GetNotifications().Where(static letter => letter.ID.StartsWith("Announcement_", StringComparison.Ordinal))];

    private static bool HasCoupon => AnnouncementManager.Instance.Announcements.Any(static news => news.Headline == "NEWS_COUPON");

    /// <summary>The article about a coupon. On some days there are also articles about events.</summary>
    private static Announcement Coupon => AnnouncementManager.Instance.Announcements.Single(static news => news.Headline == "NEWS_COUPON");
}
