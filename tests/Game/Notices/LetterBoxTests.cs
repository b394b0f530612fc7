using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.Game.Missions;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Tests.Notices;

public sealed class LetterBoxTests : GameTest
{
    [Fact]
    public void A_receipt_appears_and_opens_in_the_browser_and_can_be_deleted_in_the_letter_box()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"payment","userParams":{"order_id":1,"cents":499,
             "receipt_url":"receipt.html?receipt=1"},"request":{"rewardType":"chips","rewardValue":700,"rewardAmount":1} } }
            """);
        Until(() => Stage.Root.Find<NotificationToast>().Any(static toast => toast.Notification.Extra is not null), "the receipt", 30);
        Click("AnswerButton");
        Assert.EndsWith("/receipt.html?receipt=1", Host.Opened.Single(), StringComparison.Ordinal);
        Click("LetterBoxButton");
        // A press at once after the first one would count as a double click.
        Wait(1);
        Click("ExtraButton");
        Assert.Equal(2, Host.Opened.Count());
        Click("PutAwayButton");
        Until(() => LetterBox.Instance.Letters.Count == 1, "the deleted receipt", 5);
    }

    [Fact, AlsoOtherServer]
    public void Gifts_in_the_letter_box_are_paid_once_and_players_get_one_after_a_week_away()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,
             "rewardAmount":1} } }
            """);
        Until(() => LetterBox.Instance.NewLetters == 2, "the letters", 5);
        Click("LetterBoxButton");
        Until(() => Shows("2 new messages")
            && Shows("5,000 chips from the village, to welcome you") && Shows("700 chips from the village"), "what they bring", 3);
        Server.Switch("""{"switch":"error","path":"notification/accept-request","messageCode":4711,"times":1}""");
        Click("TakeAllButton");
        Click("OkButton");
        // The refusal is shown only once.
        Wait(1);
        Assert.False(Shows("This gift stays closed"));
        Click("TakeAllButton");
        Until(PopupManager.Instance.IsPopupOpen<RewardPopup>, "the first gift", 5);
        Until(() => Wallet.Instance.ShownChips == before + 5_700, "both gifts on the counter", 20);
        Assert.Equal((before + 5_700, 0), (Wallet.Instance.Chips, LetterBox.Instance.Letters.Count));

        foreach (var (days, gifts) in ((int, int)[])[(6, 0), (7, 1)])
        {
            Server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 24 * 60 * 60}}}""");
            StartGame();
            UntilLobby();
            Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 10);
            Wait(1);
            Until(() => LetterBox.Instance.Letters.Count == gifts, "the right letters", 5);
        }

        // At the start, letters arrive before the items that they name.
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"custom_gift","request":{"rewardType":"item",
             "rewardValue":{{ItemIds.VAULT_KEY}},"rewardAmount":1} } }
            """);
        StartGame();
        UntilLobby();
        PutNewsAway();
        Click("LetterBoxButton");
        Until(() => Shows("1× Vault key from the village"), "the key", 5);
    }

    [Fact]
    public void Only_gifts_that_the_letter_box_can_hand_over_are_offered_there()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var mission = MissionCollectionManager.Instance.Daily.Missions.First(static mission => !mission.IsDone);
        Server.Switch($$"""{"switch":"progress","userId":{{User.UserID}},"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => LetterBox.Instance.Letters.Count == 2, "the letter about the mission", 10);
        PopupManager.Instance.Show<MessagesPopup>();
        Until(() => Shows("There's a gift inside."), "the box", 5);
    }

    [Fact]
    public void The_letter_with_an_item_after_a_fault_needs_no_social_connection()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"freegift","userParams":{"title":"STABILITY_GIFT"},
             "message":"STABILITY_GIFT_RECEIVED","request":{"itemId":{{ItemIds.GOLDEN_CARD_PACK}},"type":"stability_gift"} } }
            """);
        // Each time the connection begins, the letters are fetched again.
        Server.Switch("""{"switch":"refuse","where":"socket","times":100}""");
        StartGame();
        UntilLobby();
        Until(() => LetterBox.Instance.Letters.Count == 2, "both letters", 5);
        Assert.False(SocialLayerManager.Instance.IsUserConnectedToZone);
    }

    [Theory]
    [InlineData("notificationId", 0)]
    [InlineData("time", 1)]
    public void A_letter_without_a_number_is_not_shown_and_one_without_a_time_has_no_age(string missing, int letters)
    {
        Server.Switch($$"""{"switch":"answer","path":"notification/get-notifications","remove":["/notifications/0/{{missing}}"]}""");
        StartGame();
        SignIn();
        PutNewsAway();
        Until(() => ServerNotices.Instance.All.Count == letters, "the letters", 5);
        Click("LetterBoxButton");
        Until(() => Shows("5,000 chips from the village") == (letters > 0), "the list", 5);
        Assert.False(Shows(" ago"));
    }

    [Fact]
    public void A_gift_that_is_on_its_way_is_not_asked_for_again_in_the_box()
    {
        StartGame();
        SignIn();
        var before = Wallet.Instance.Chips;
        Until(() => Reachable("TakeGiftButton") is not null, "the first letter", 20);
        Until(() => Reachable("TakeGiftButton") is null, "its end", 20);
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,
             "rewardAmount":1} } }
            """);
        Until(() => Reachable("TakeGiftButton") is not null, "the second letter", 20);
        Server.Switch("""{"switch":"hold","path":"notification/accept-request"}""");
        Click("TakeGiftButton");
        Click("LetterBoxButton");
        Click("TakeAllButton");
        Server.Switch("""{"switch":"release","path":"notification/accept-request"}""");
        Until(() => Shows("No post right now") || PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the empty box", 10);
        Assert.False(PopupManager.Instance.IsPopupOpen<MessagePopup>());
        Assert.Equal(before + 5_700, Wallet.Instance.Chips);
    }

    [Fact]
    public void The_next_gift_can_be_taken_while_the_last_one_is_shown()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,
             "rewardAmount":1} } }
            """);
        Until(() => LetterBox.Instance.Letters.Count == 2, "both letters", 10);
        PutNewsAway();
        Click("LetterBoxButton");
        Click("TakeGiftButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the first gift", 5);
        Wait(0.5f);
        ClickAt(PlaceOf("TakeGiftButton"));
        Until(() => LetterBox.Instance.Letters.Count == 0, "the second gift", 1);
    }

    [Fact]
    public void Banners_of_gifts_leave_the_table_as_soon_as_the_letter_box_closes()
    {
        SitDownWithVillager();
        var before = Wallet.Instance.Chips;
        SendGifts(letters: 6);
        PopupManager.Instance.Show<MessagesPopup>();
        Wait(1);
        Click("TakeAllButton");
        Wait(3);
        Click("CloseButton");
        Wait(0.5f);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Assert.Equal(before + 8_500, Wallet.Instance.ShownChips);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gift_that_arrives_after_the_letter_box_has_closed_darkens_nothing_and_covers_no_cards(bool isAtTable)
    {
        if (isAtTable) SitDownWithVillager();
        else
        {
            StartGame();
            SignIn();
        }
        PutNewsAway();
        PopupManager.Instance.Show<MessagesPopup>();
        Wait(1);
        Server.Switch("""{"switch":"hold","path":"notification/accept-request"}""");
        Click("TakeGiftButton");
        Stage.Keyboard.Escape();
        Wait(0.5f);
        Server.Switch("""{"switch":"release","path":"notification/accept-request"}""");
        Until(PopupManager.Instance.IsPopupOpen<RewardPopup>, "the banner", 10);
        Assert.False(PopupManager.Instance.IsTableCovered);
        Assert.Equal(isAtTable, PopupManager.Instance.Top!.LeavesAnswers);
    }

    /// <param name="seconds">When the answer arrives after the player has taken a seat. At first, the window with the buy-in is still open.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(1)]
    public void A_gift_that_arrives_on_the_way_to_a_table_darkens_nothing_and_covers_no_cards(float seconds)
    {
        StartGame();
        SignIn();
        Until(() => Reachable("TakeGiftButton") is not null, "the letter", 20);
        Server.Switch("""{"switch":"hold","path":"notification/accept-request"}""");
        Click("TakeGiftButton");
        foreach (var button in (string[])["PlayButton", "SelectButton", "PlayButton"]) Click(button);
        Wait(seconds);
        Server.Switch("""{"switch":"release","path":"notification/accept-request"}""");
        Until(static () => GamesController.Instance.Active is not null && PopupManager.Instance.IsPopupOpen<RewardPopup>(), "the banner at the table", 10);
        Assert.Equal((0, true), (PopupManager.Instance.Top!.Dims, PopupManager.Instance.Top.LeavesAnswers));
    }

    [Fact]
    public void No_more_gifts_are_taken_when_the_letter_box_has_closed()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        SendGifts(letters: 4);
        PutNewsAway();
        Click("LetterBoxButton");
        Click("TakeAllButton");
        Until(() => LetterBox.Instance.Letters.Count == 3, "the first gift", 5);
        // The next gift would be taken while the window fades out.
        Wait(0.25f);
        PopupManager.Instance.Hide<MessagesPopup>();
        Wait(1);
        Assert.Equal(3, LetterBox.Instance.Letters.Count);
    }

    /// <summary>Below two gifts lies an invitation to a club. The player presses the button of each gift where they have seen it.</summary>
    /// <param name="leaves">Whether the pointer leaves the list on its way from one button to the next.</param>
    /// <param name="isAnswerLate">Whether the pointer has left before the server answers.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_press_for_the_next_gift_does_not_answer_the_letter_below_it(bool leaves, bool isAnswerLate)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        const string GIFT = """{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,"rewardAmount":1} }""";
        foreach (var letter in (string[])["""{"type":"team_invite","userParams":{"team_id":1,"team_name":"Hedge Friends"} }""", GIFT, GIFT])
        {
            var before = LetterBox.Instance.Letters.Count;
            Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{{letter}}}""");
            Until(() => LetterBox.Instance.Letters.Count > before, "the letter", 10);
            Wait(1);
        }
        PutNewsAway();
        Click("LetterBoxButton");
        Wait(1);
        Vector2[] gifts = [.. Stage.Root.Find<Button>().Where(static button => button is { Name: "TakeGiftButton", IsActiveInTree: true })
            .Select(static button => button.WorldPosition).OrderByDescending(static place => place.Y).Take(2).Select(Stage.Screen.ToPixels)];
        foreach (var gift in gifts)
        {
            if (isAnswerLate) Server.Switch("""{"switch":"hold","path":"notification/accept-request"}""");
            ClickAt(gift);
            Wait(0.4f);
            if (leaves) Stage.Pointer.Post(new Engine.Input.InputEvent(Engine.Input.InputKind.Move, Vector2.Zero));
            Wait(0.3f);
            if (isAnswerLate) Server.Switch("""{"switch":"release","path":"notification/accept-request"}""");
            Wait(0.3f);
        }
        Assert.Equal(1, LetterBox.Instance.Letters.Count(static letter => letter.Gift is not null));
        Assert.Contains(LetterBox.Instance.Letters, static letter => letter.Buttons.Count == 2);
    }

    [Fact]
    public void The_letter_of_a_single_gift_makes_room_as_soon_as_the_player_takes_all_others()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        SendGifts(letters: 3);
        PutNewsAway();
        Click("LetterBoxButton");
        Click("TakeGiftButton");
        Until(() => LetterBox.Instance.Letters.Count == 2, "the first gift", 5);
        Wait(0.5f);
        Assert.Equal(3, Shown());
        ClickAt(PlaceOf("TakeAllButton"));
        Assert.True(Shown() < 3);
        Until(() => LetterBox.Instance.Letters.Count == 0 && Shown() == 0, "the other gifts", 2);

        int Shown() => Stage.Root.Find<Button>().Count(static button => button is { Name: "TakeGiftButton", IsActiveInTree: true });
    }

    [Fact]
    public void A_gift_that_was_taken_from_its_letter_in_the_lobby_is_not_offered_again_in_the_box()
    {
        StartGame();
        SignIn();
        Until(() => Reachable("TakeGiftButton") is not null, "the letter", 20);
        Server.Switch("""{"switch":"hold","path":"notification/accept-request"}""");
        Click("TakeGiftButton");
        Click("LetterBoxButton");
        Click("TakeGiftButton");
        Server.Switch("""{"switch":"release","path":"notification/accept-request"}""");
        Until(() => LetterBox.Instance.Letters.Count == 0, "the gift", 10);
        Wait(1);
        Assert.Null(Reachable("TakeGiftButton"));
    }

    [Fact]
    public void A_gift_that_was_taken_does_not_come_back_with_an_older_answer()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var gift = LetterBox.Instance.Letters.Single();
        Server.Switch("""{"switch":"break","path":"notification/get-notifications","how":"json","times":1}""");
        // The first answer can't be read, so the request lets the player's own request pass.
        var letters = ServerNotices.Instance.Fetch();
        Reward? reward = null;
        var taken = Take();
        Until(() => taken.IsCompleted && letters.IsCompleted, "both answers", 30);
        Assert.NotNull(reward);
        Assert.Empty(LetterBox.Instance.Letters);

        async Task Take() => reward = await gift.Gift!();
    }

    [Fact]
    public void An_answer_without_the_list_keeps_the_letters()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch("""{"switch":"break","path":"notification/get-notifications","how":"missing","key":"notifications","times":1}""");
        var asked = ServerNotices.Instance.Fetch();
        Until(() => asked.IsCompleted, "the answer", 10);
        Assert.Single(LetterBox.Instance.Letters);
    }

    [Fact]
    public void A_clubs_answer_pops_up_after_each_log_in_until_the_player_has_confirmed_it()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_declined","userParams":{"team_name":"Hedge Club"} } }""");
        Until(() => Stage.Root.Find<NotificationToast>().Any(static toast => toast.Notification.Title.ToString() == "Hedge Club"), "the letter", 30);
        Click("LetterBoxButton");
        Until(() => Shows("Hedge Club"), "the letter in the box", 5);
        Stage.Keyboard.Escape();
        StartGame();
        UntilLobby();
        Until(() => Stage.Root.Find<NotificationToast>().Any(static toast => toast.Notification.Title.ToString() == "Hedge Club"), "the letter again", 30);
        Click("AnswerButton");
        Until(() => LetterBox.Instance.Letters.Count == 1, "the gift alone", 10);
    }

    [Fact]
    public void A_player_with_a_hurtful_name_is_told_once_but_again_after_a_restart_until_they_have_read_it()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"nickname offensive"} }""");
        Until(() => Shows("Others feel hurt by it"), "the message", 10);
        StartGame();
        UntilLobby();
        Until(() => Shows("Others feel hurt by it"), "the same message", 20);
        var again = ServerNotices.Instance.Fetch();
        Until(() => again.IsCompleted, "the second list", 10);
        Click("OkButton");
        Until(() => ServerNotices.Instance.Of(Notice.OFFENSIVE_NAME).Count == 0, "the end of the notice", 10);
        Wait(1);
        Assert.False(Shows("Others feel hurt by it"));
    }

    [Fact]
    public void New_letters_are_announced_even_if_the_clock_was_set_back()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"clock","forwardSeconds":7200}""");
        Decline("Hedge Club");
        Until(() => LetterBox.Instance.NewLetters == 2, "the letters", 10);
        PutNewsAway();
        Click("LetterBoxButton");
        Until(() => LetterBox.Instance.NewLetters == 0, "the open box", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":-7200}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.Equal((2, 0), (LetterBox.Instance.Letters.Count, LetterBox.Instance.NewLetters));
        Decline("Rose Club");
        Until(() => Stage.Root.Find<NotificationToast>().Any(static toast => toast.Notification.Title.ToString() == "Rose Club"), "the new letter", 30);
        Assert.Equal(1, LetterBox.Instance.NewLetters);

        void Decline(string club) => Server.Switch(
            $$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_declined","userParams":{"team_name":"{{club}}"} } }""");
    }

    /// <summary>The earlier version has stored only the time of the newest letter.</summary>
    [Fact]
    public void Letters_that_were_seen_in_an_earlier_version_of_the_game_are_not_new()
    {
        StartGame();
        SignIn();
        Until(() => LetterBox.Instance.NewLetters == 1, "the first letter", 10);
        SaveAndLoadProxy.Instance.Save("letters_seen_until", LetterBox.Instance.Letters[0].FireTime.ToString(CultureInfo.InvariantCulture));
        Assert.Equal(0, LetterBox.Instance.NewLetters);
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_declined","userParams":{"team_name":"Rose Club"} } }""");
        Until(() => LetterBox.Instance.NewLetters == 1, "the new letter", 10);
        Click("LetterBoxButton");
        Until(() => LetterBox.Instance.NewLetters == 0, "the open box", 5);
    }

    [Fact]
    public void A_friend_request_pops_up_after_each_log_in_until_it_is_answered()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"friendreq","userParams":{"user_name":"Marigold"} } }""");
        Until(() => Shows("Marigold"), "the request", 30);
        Until(() => !Shows("Marigold"), "its end", 20);
        StartGame();
        UntilLobby();
        Until(() => Shows("Marigold"), "the request again", 30);
        // The first of the two buttons declines.
        Click("AnswerButton");
        Until(() => ServerNotices.Instance.Of(FriendNotices.REQUEST).Count == 0, "the end of the request", 10);
    }

    /// <summary>Our server sends invitations and gifts in another way, but other servers list them.</summary>
    [Fact]
    public void All_kinds_of_letters_that_a_server_can_list_are_shown()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        foreach (var (type, request, title) in ((string, string, string)[])
        [
            ("special_gift", """{"itemId":0}""", "A special gift"),
            ("stability_gift", """{"itemId":0}""", "For your trouble"),
            ("custom_gift", """{"rewardType":"chips","rewardValue":25000,"rewardAmount":1}""", "25k chips from the village"),
            ("received_community_challenge_reward", "{}", "The fair is over"),
        ])
        {
            Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"{{type}}","request":{{request}} } }""");
            PopupManager.Instance.Show<MessagesPopup>();
            Until(() => Shows(title), type, 10);
            Stage.Keyboard.Escape();
        }
    }

    [Fact]
    public void A_gift_notice_leads_to_the_letter_box_where_invitations_can_be_answered()
    {
        StartGame();
        SignIn();
        Click("Letter");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagesPopup>() && Shows("to welcome you"), "the gift in the box", 10);
        Assert.Null(Reachable("OpenLetterButton"));
        Server.Switch($$"""
            {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_invite","userParams":{"team_name":"Hedge Club","team_id":1} } }
            """);
        Click("OpenLetterButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CommunityProfilePopup>()
            && Reachable("JoinClubButton") is not null || Shows("members"), "the club that invites", 10);
        Key(Engine.Input.Key.Escape);
        Until(() => Reachable("AnswerButton") is not null, "the box again", 10);
        // An invited player can also join from the club's page.
        Click("OpenLetterButton");
        Click("JoinClubButton");
        Until(static () => CommunityManager.Instance.UserCommunity?.CommunityId == 1, "the club", 20);
    }

    [Fact]
    public void A_letter_notice_disappears_when_the_letter_box_opens_and_stays_listed_there()
    {
        StartGame();
        SignIn();
        Until(() => Stage.Root.Find<NotificationToast>().Any(), "the letter", 20);
        Click("LetterBoxButton");
        Wait(1);
        Assert.Empty(Stage.Root.Find<NotificationToast>());
        Assert.Single(LetterBox.Instance.Letters);
    }

    [Fact]
    public void A_notice_that_is_not_kept_in_the_letter_box_comes_again_if_it_was_interrupted()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var gone = 0;
        NotificationManager.Instance.EnqueueNotification(new()
        { ID = "wave", Importance = ImportanceLevel.High, Title = "Marigold waves", WhenGone = () => gone++ });
        Until(() => Waves, "the letter", 30);
        PopupManager.Instance.Show<MessagesPopup>();
        Until(() => !Waves, "room for the letter box", 5);
        Assert.Equal(0, gone);
        Stage.Keyboard.Escape();
        Until(() => Waves, "the letter once more", 10);
        Until(() => gone == 1, "its end", 20);
        Assert.True(NotificationManager.Instance.GetNotification("wave")!.Shown);
    }

    private bool Waves => Stage.Root.Find<NotificationToast>().Any(static toast => toast.Notification.ID == "wave");

    /// <summary>Sends gifts of 700 chips until there are so many letters, with the gift that welcomes the player.</summary>
    private void SendGifts(int letters)
    {
        for (var count = 2; count <= letters; count++)
        {
            Server.Switch($$"""
                {"switch":"notice","userId":{{User.UserID}},"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,
                 "rewardAmount":1} } }
                """);
            Until(() => LetterBox.Instance.Letters.Count == count, "the letter", 10);
        }
    }
}
