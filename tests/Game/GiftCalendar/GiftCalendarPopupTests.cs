using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.GiftCalendar;

public sealed class GiftCalendarPopupTests : GameTest
{
    private const int DAY = 86_400;

    [Fact, AlsoOtherServer]
    public void A_calendar_door_can_be_opened_after_a_refusal_and_the_days_follow_the_clock()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0,"progress":{"1":20} }""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var before = Wallet.Instance.Chips;
        Server.Switch("""{"switch":"error","path":"gift-calendar/claim","messageCode":4711,"times":1}""");
        Click("CalendarButton");
        Click("CalendarMain");
        Click("OkButton");
        Click("CalendarMain");
        Until(() => Shows("+3,000"), "what was behind the door", 20);
        // The player has time to read it.
        Wait(5);
        Assert.True(Shows("+3,000"));
        GoOn();
        Click("CloseCalendar");
        Until(() => Wallet.Instance.ShownChips == before + 3_000, "the chips on the counter", 20);

        // The game stays open for two days, without a new log-in.
        Assert.Equal((0, DayState.Claimed, DayState.Locked), (EventCalendarManager.Instance.Today, StateOf(0), StateOf(1)));
        PassTime(2 * DAY);
        Click("CalendarButton");
        Until(() => EventCalendarManager.Instance.Today == 2, "the third day", 30);
        // The doors are updated once a second.
        Wait(1.1f);
        Assert.Equal((DayState.Missed, DayState.Active, DayState.Locked), (StateOf(1), StateOf(2), StateOf(3)));
        // The player leaves before the answer has come.
        Server.Switch("""{"switch":"hold","path":"gift-calendar/claim","times":1}""");
        var money = Wallet.Instance.ShownBoardMoney;
        Click("CalendarDay2");
        Click("CalendarMain");
        Click("CloseCalendar");
        Until(() => Stage.Root.Find("GoldenDoors") is null, "the end of the lane", 5);
        Server.Switch("""{"switch":"release","path":"gift-calendar/claim"}""");
        Until(() => StateOf(1) == DayState.Claimed, "the door that was missed", 20);
        Until(() => Wallet.Instance.ShownBoardMoney > money, "the gift on its counter", 20);
    }

    [Fact]
    public void The_town_hall_has_a_star_for_each_step_of_another_servers_golden_doors()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        EventCalendarManager.Instance.EventCalendarData!.Rewards = [3, 5, 7, 9, 11, 13];
        Click("CalendarButton");
        Until(() => Reachable("GoldenDoors") is not null, "the town hall", 10);
        Wait(0.5f);
        var steps = Reachable("GoldenDoors")!.Find<Label>().ToArray();
        Assert.Equal(["3", "5", "7", "9", "11", "13"], steps.Select(static step => step.Shown));
        Assert.All(steps.Zip(steps.Skip(1)), static pair => Assert.True(pair.First.WorldPosition.X + 20 < pair.Second.WorldPosition.X));
    }

    [Fact, AlsoOtherServer]
    public void A_press_on_the_chosen_house_opens_its_door_if_a_gift_waits_there()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":1,"progress":{"1":1000000} }""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("CalendarButton");
        Click("CalendarDay2");
        Click("CalendarDay1");
        Wait(1);
        Assert.Equal(DayState.Completed, StateOf(0));
        Click("CalendarDay1");
        Until(() => Stage.Root.Find("CalendarPrize") is not null, "the gift", 20);
        Assert.Equal(DayState.Claimed, StateOf(0));
    }

    /// <summary>The server's calendar changes while the game still shows a gift that waits behind the first door.</summary>
    [Fact]
    public void After_a_refusal_the_doors_are_as_the_server_knows_them()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0,"progress":{"1":20} }""");
        StartGame();
        UntilLobby();
        Until(() => EventCalendarManager.Instance.HasClaimableDay, "the gift", 20);
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"progress":{"1":0} }""");
        _ = EventCalendarManager.Instance.ClaimCalendarDay(EventCalendarManager.Instance.EventCalendarData!.Events[0]);
        Until(() => StateOf(0) == DayState.Active, "the day's task", 10);
    }

    [Fact]
    public void A_finished_day_is_in_the_letter_box_until_its_door_is_open()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0}""");
        StartGame();
        UntilLobby();
        Until(() => EventCalendarManager.Instance.EventCalendarData is not null, "the calendar", 20);
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":0,"progress":{"1":20} }""");
        CatchUpManager.Instance.Ask();
        Until(HasLetter, "the letter", 10);
        _ = EventCalendarManager.Instance.ClaimCalendarDay(EventCalendarManager.Instance.EventCalendarData!.Events[0]);
        Until(() => !HasLetter(), "its end", 10);
        Assert.Equal(DayState.Claimed, StateOf(0));

        static bool HasLetter() => LetterBox.Instance.Letters.Any(static letter => letter.ID.StartsWith("calendar", StringComparison.Ordinal));
    }

    /// <param name="isNamed">Whether the merchant's package names the key in it. Some servers only say that it belongs to the calendar.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_has_no_key_for_a_missed_day_buys_one_and_the_door_opens(bool isNamed)
    {
        if (!isNamed) Server.Faults.EditResult = static result =>
        {
            foreach (var package in result["packageList"]?.AsArray() ?? [])
                if (((string)package!["sku"]!).Contains("calendar", StringComparison.Ordinal))
                    foreach (var list in (string[])["itemList", "itemListWithAmounts"]) package.AsObject().Remove(list);
        };
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":3,"progress":{} }""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("CalendarButton");
        Click("CalendarDay1");
        Click("CalendarMain");
        Until(() => StateOf(0) == DayState.Claimed && EventCalendarManager.Instance.Keys == 0, "the door for the only key", 20);
        GoOn();
        Click("CalendarDay2");
        Click("CalendarMain");
        Click("LeaveItButton");
        Assert.Equal(DayState.Missed, StateOf(1));
        Click("CalendarMain");
        Until(() => Reachable("PayButton") is not null, "the bill", 10);
        // The game may have missed a message, and gets the calendar again while the player pays.
        var before = EventCalendarManager.Instance.EventCalendarData;
        CatchUpManager.Instance.Ask();
        Until(() => EventCalendarManager.Instance.EventCalendarData != before, "the same calendar again", 10);
        Click("PayButton");
        Until(() => Shows("Board money"), "what was behind the door", 30);
        Assert.Equal((DayState.Claimed, 0, false), (StateOf(1), EventCalendarManager.Instance.Keys, PopupManager.Instance.IsPopupOpen<PurchaseThanksPopup>()));
    }

    [Fact]
    public void From_level_3_on_the_calendar_opens_once_by_itself_after_a_start()
    {
        StartGame();
        SignIn();
        foreach (var (level, comes) in ((int, bool)[])[(2, false), (3, true), (3, false)])
        {
            Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":{{level}} }""");
            StartGame();
            UntilLobby();
            Assert.Equal(comes, ComesByItself());
        }
    }

    /// <summary>There are thirteen gifts. Five open the golden doors, and all thirteen light every star. Only the last day was missed.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(13, false)]
    public void Golden_doors_ask_before_a_star_is_given_away_and_shut_all_others(int opened, bool asks)
    {
        StartGame();
        SignIn();
        var done = string.Join(',', Enumerable.Range(1, 13).Select(static day => $"\"{day}\":1000000"));
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":14,"progress":{ {{done}} } }""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        var calendar = EventCalendarManager.Instance;
        Until(() => calendar.EventCalendarData is not null, "the calendar", 60);
        var old = calendar.EventCalendarData!;
        foreach (var day in old.Events.Take(opened))
        {
            _ = calendar.ClaimCalendarDay(day);
            Until(() => day.IsClaimed, "an open door", 60);
        }
        Assert.Contains(LetterBox.Instance.Letters, letter => letter.ID == $"goldenDoors{old.GiftCalendarId}");
        Click("CalendarButton");
        Click("GoldenDoors");
        Click("CalendarMain");
        if (asks)
        {
            Until(() => Shows("they would light another star"), "the question", 5);
            Click("NoButton");
            Assert.False(old.BonusClaimed);
            Click("CalendarMain");
            Click("YesButton");
        }
        Until(() => old.BonusClaimed, "the golden doors", 60);
        Assert.Null(NotificationManager.Instance.GetNotification($"goldenDoors{old.GiftCalendarId}"));
        Until(() => calendar.EventCalendarData!.GiftCalendarId != old.GiftCalendarId && calendar.Today == 0, "the next lane", 20);
        // Gifts that still waited behind other doors come by letter.
        Until(() => LetterBox.Instance.Letters.Any(static letter => letter.Title == Text.Key("GIFT_CALENDAR")) == asks, "the letters", 20);
    }

    [Fact]
    public void When_the_days_of_grace_are_over_the_next_lane_begins_in_the_running_game()
    {
        StartGame();
        SignIn();
        var done = string.Join(',', Enumerable.Range(1, 5).Select(static day => $"\"{day}\":1000000"));
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":14,"progress":{ {{done}} } }""");
        StartGame();
        UntilLobby();
        var calendar = EventCalendarManager.Instance;
        Until(() => calendar.EventCalendarData is not null, "the calendar", 20);
        foreach (var day in calendar.EventCalendarData!.Events.Take(5))
        {
            _ = calendar.ClaimCalendarDay(day);
            Until(() => day.IsClaimed, "an open door", 20);
        }
        var old = calendar.EventCalendarData.GiftCalendarId;
        Assert.Contains(LetterBox.Instance.Letters, letter => letter.ID == $"goldenDoors{old}");
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{3 * DAY}}}""");
        // Any answer carries the new time to the game.
        _ = ServerNotices.Instance.Fetch();
        Until(() => calendar.EventCalendarData.GiftCalendarId != old && calendar.Today == 0, "the next lane", 20);
        Assert.DoesNotContain(LetterBox.Instance.Letters, letter => letter.ID == $"goldenDoors{old}");
    }

    [Fact]
    public void The_first_calendar_is_fetched_without_a_message_if_that_fails()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"error","path":"gift-calendar/info","messageCode":4711,"times":1}""");
        Assert.Null(EventCalendarManager.Instance.EventCalendarData);
        // The game fetches the calendar at the second level.
        User.Level = 2;
        Until(() => !IsAsking, "the refusal", 5);
        Wait(1);
        Assert.IsNotType<ErrorMessagePopup>(PopupManager.Instance.Top);
    }

    [Fact]
    public void The_days_task_leads_to_the_game_in_which_it_counts()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":12}""");
        Server.Switch($$"""{"switch":"calendar","userId":{{User.UserID}},"days":14,"startedDaysAgo":4}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("CalendarButton");
        Click("CalendarMain");
        Until(() => PopupManager.Instance.IsPopupOpen<SelectBlackjackPopup>(), "the blackjack tables", 20);
        // The player has now seen the list, so its own button no longer asks for attention.
        Assert.False(Stage.Root.Find<BlackjackHUDButton>().Single().Calls);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        var cash = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(cash, cash.MinBuyin));
        Until(static () => GamesController.Instance.Active is PokerGame { Table.Seats.User: not null }, "a seat at a table of another game", 60);
        PopupManager.Instance.Show<EventCalendarPopup>();
        Click("CalendarMain");
        Until(() => PopupManager.Instance.IsPopupOpen<SelectBlackjackPopup>(), "the blackjack tables from there", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        // The task asks for different tables, and the cash table has counted already.
        EventCalendarManager.Instance.EventCalendarData!.Events[EventCalendarManager.Instance.Today].CountedTemplateIds = [cash.Template.WorldTemplateId];
        PopupManager.Instance.Show<EventCalendarPopup>();
        Click("CalendarMain");
        Until(() => PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), "another table", 20);
    }

    [Fact]
    public void A_key_without_a_calendar_says_that_it_opens_nothing_now()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Assert.Null(EventCalendarManager.Instance.EventCalendarData);
        _ = ItemAction.Uses[ItemTags.HOUSE_KEY].Do(new ItemData());
        Until(() => Shows("The door stays shut"), "the reason", 5);
    }

    /// <summary>Presses until what was behind a door has flown away.</summary>
    private void GoOn() => Until(() =>
    {
        Key(Engine.Input.Key.Enter);
        return Stage.Root.Find("CalendarPrize") is null;
    }, "the lane", 10);

    /// <summary>Closes all news, and returns whether the calendar has opened by itself.</summary>
    private bool ComesByItself()
    {
        var hasCome = false;
        for (var quiet = 0f; quiet < 3; quiet += 0.5f)
        {
            Wait(0.5f);
            if (PopupManager.Instance.Top is not { } news) continue;
            hasCome |= news is EventCalendarPopup;
            news.Dismiss();
            quiet = 0;
        }
        return hasCome;
    }

    private static DayState StateOf(int day) => EventCalendarManager.StateOf(EventCalendarManager.Instance.EventCalendarData!.Events[day]);
}
