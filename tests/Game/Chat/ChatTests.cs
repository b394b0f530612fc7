using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Profiles;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Socket;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Chat;

public sealed class ChatTests : GameTest
{
    [Fact]
    public void Unread_letters_survive_a_restart_of_game_and_server()
    {
        Begin();
        int friend;
        using (var bo = Friend())
        {
            friend = bo.Id;
            Write(bo, "Shall we play?");
            Write(bo, "Still <there>?");
            Until(() => Unread == 2, "the letters", 3);
        }
        Server.Stop();
        Server.Start();
        // The player's own letter doesn't count as unread.
        Server.Switch($$"""{"switch":"say","from":{{User.UserID}},"to":{{friend}},"type":{{(int)MessageType.Free}},"value":"In a minute"}""");
        StartGame();
        UntilLobby();
        Until(() => Unread == 2, "the letters after the restart", 10);

        OpenLetters();
        Until(() => Shows("Shall we play?") && Shows("Still there?") && Unread == 0, "the letters to be read", 3);
        Field.Value = "Not yet, but";
        StartGame();
        UntilLobby();
        Until(() => PrivateTalk.Instance.PrivateChatInitialized, "the letters", 10);
        Assert.Equal((1, 0), (MessagingManager.Instance.GetChatsByChannel(Channel.Private).Count, Unread));
        Assert.Equal("Not yet, but", MessagingManager.Instance.FindChat(friend, Channel.Private)?.Draft);

        // Other servers may also send conversations without messages, or without a friend.
        Server.Ask(game =>
        {
            var all = new PrivateChats { Chats = [new() { ReceiverUserId = 2099 }, new() { Messages = [new("Hello", MessageType.Free)] }] };
            game.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Line.Send((int)User.UserID, PrivateChatCommands.INIT, all);
            return true;
        });
        Wait(1);
        Assert.Equal(friend, MessagingManager.Instance.GetChatsByChannel(Channel.Private).Single().ID);
    }

    [Fact]
    public void A_used_sticker_is_gone_even_if_the_server_does_not_report_that()
    {
        Server.Switch("""{"switch":"break","how":"missing","key":"bank"}""");
        Server.Switch($$"""{"switch":"hold","command":"{{ItemCommands.ON_INVENTORY_CHANGED}}"}""");
        Begin();
        using var bo = Friend();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.STICKERS}},"amount":2}""");
        _ = InventoryManager.Instance.Refresh();
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.STICKERS) == 2, "the stickers", 10);
        MessagingManager.Instance.SendMessage(
            MessagingManager.Instance.GetChat(bo.Id, Channel.Private), new Message($"{ItemIds.STICKERS}", MessageType.Sticker));
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.STICKERS) == 1, "the sticker that is left", 10);
    }

    [Fact]
    public void A_letter_that_can_not_be_sent_stays_in_the_text_field()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        Say("On my way!");
        Until(() => Lines.SequenceEqual(["On my way!"]), "the own line", 3);
        Assert.Same(Field, Stage.Keyboard.Focused);
        Assert.Equal("", Field.Value);
        Assert.Equal("On my way!", Neighbour.Finish(() => bo.Line.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED)).Message!.Value);
        Field.Value = "Soon";
        Click("EmoticonsButton");
        Key(Engine.Input.Key.Enter);
        Until(() => Lines.Contains("Soon"), "the line sent by Enter", 3);

        bo.Ask(new MutePlayer { UserId = (int)User.UserID });
        Say("Are you there?");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the word that he isn't heard", 3);
        // The message has closed the letters.
        Click("OkButton");
        OpenLetters();
        Until(() => Reachable("SendButton") is not null && Field.Value == "Are you there?", "what wasn't heard", 10);
        bo.Ask(new UnmutePlayer { UserId = (int)User.UserID });
        // After a pause, the earlier lines no longer count as written too fast.
        Wait(5);
        for (var i = 0; i < 5; i++) Say($"Hurry {i}");
        Assert.Equal("Hurry 4", Field.Value);
        Until(() => Lines.SequenceEqual(["On my way!", "Soon", "Hurry 0", "Hurry 1", "Hurry 2", "Hurry 3"]), "the other lines", 3);
    }

    [Fact]
    public void The_field_for_letters_does_not_invite_to_write_to_a_muted_friend()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        foreach (var isMuted in (bool[])[false, true, false])
        {
            _ = MuteList.Instance.SetPlayerMuted(bo.Id, isMuted);
            Until(() => Shows("You have muted this friend") == isMuted && Shows($"Write to {bo.Name}") != isMuted
                && Stage.Keyboard.IsWriting != isMuted, "the field", 5);
        }
    }

    [Fact]
    public void A_muted_player_has_their_new_name_in_the_list_after_their_profile_was_opened()
    {
        Begin();
        using var bo = Friend();
        _ = MuteList.Instance.SetPlayerMuted(bo.Id, true);
        Until(() => MuteList.Instance.IsPlayerMuted(bo.Id), "the silence", 5);
        var picture = MuteList.Instance.MutedPlayers[0].AvatarUrl;
        Server.Ask(server =>
        {
            server.Accounts.Rename(bo.Id, "Linden");
            return true;
        });
        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => MuteList.Instance.MutedPlayers[0].Nickname == "Linden", "the new name", 5);
        Assert.Equal(picture, MuteList.Instance.MutedPlayers[0].AvatarUrl);
    }

    [Fact]
    public void Chat_lines_of_today_are_listed_under_yesterday_after_midnight()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        Say("Good night!");
        Until(() => Shows("Today"), "the day over the line", 3);
        Server.Switch("""{"switch":"clock","forwardSeconds":86400}""");
        Say("Good morning!");
        Until(() => Shows("Yesterday") && Shows("Today"), "both days", 10);
    }

    [Fact]
    public void A_letter_is_listed_only_if_the_player_has_begun_to_write_it()
    {
        Begin();
        using var bo = Friend();
        foreach (var (written, letters) in ((string, int)[])[("", 0), ("Dear", 1)])
        {
            Click("FriendsButton");
            Click("WriteFriendButton");
            Until(() => Reachable("SendButton") is not null
                && Stage.Root.Find<Node>().Any(letter => letter.Name == $"Letter {bo.Id}"), "the letter in the rack", 5);
            Field.Value = written;
            Click("CloseButton");
            Assert.Equal(letters, MessagingManager.Instance.GetChatsByChannel(Channel.Private).Count);
        }
    }

    [Fact]
    public void The_list_shows_the_letter_that_the_player_reads_and_only_their_own_lines_scroll_it()
    {
        Begin();
        using var bo = Friend();
        Write(bo, "First");
        Until(() => Unread == 1, "the first letter", 5);
        // Letters are sorted by whole seconds.
        Server.Switch("""{"switch":"clock","forwardSeconds":2}""");
        for (var i = 1; i <= 9; i++)
        {
            Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{2_000_000_000 + i}}}""");
            Receive(2_000_000_000 + i);
        }
        Until(() => Unread == 10 && FriendsManager.Instance.GetFriendList().Count == 10, "the letters", 10);
        Server.Switch("""{"switch":"clock","forwardSeconds":2}""");
        PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.FindChat(bo.Id, Channel.Private)));
        Until(() => Reachable("SendButton") is not null, "the oldest letter", 5);
        Assert.True(IsInSight());

        var view = Rack();
        view.Offset = default;
        Receive(2_000_000_001);
        Until(() => Unread == 10, "another letter", 5);
        Wait(0.1f);
        Assert.Equal((0, false), (view.Offset.Y, IsInSight()));
        view.Offset = new Vector2(0, view.Range.Y / 2);
        Say("Here I am");
        Until(IsInSight, "the letter on top", 5);

        ScrollView Rack() => Stage.Root.Find<ScrollView>().Single(list => list.Find($"Letter {bo.Id}") is not null);
        bool IsInSight() => Rack() is var list && list.ShowsPartOf(list.Find($"Letter {bo.Id}")!);
        void Receive(int from) => Server.Switch(
            $$"""{"switch":"say","from":{{from}},"to":{{User.UserID}},"type":{{(int)MessageType.Free}},"value":"Hello"}""");
    }

    [Fact]
    public void A_letter_that_connection_or_server_have_lost_is_sent_again_and_arrives_once()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Server.Stop();
        // The game hasn't noticed yet that the server is gone.
        Assert.True(MessagingManager.Instance.SendMessage(MessagingManager.Instance.GetChat(bo.Id, Channel.Private), new("Lost and found", MessageType.Free)));
        Server.Start();
        Until(() => Lines.SequenceEqual(["Lost and found"]), "the letter over the next line", 60);

        // The server stores this letter, but its answer is lost.
        Until(() => PrivateTalk.Instance.PrivateChatInitialized, "the letters", 60);
        OpenLetters();
        Server.Switch($$"""{"switch":"hold","command":"{{PrivateChatCommands.RECEIVED}}"}""");
        Say("Twice?");
        Wait(0.5f);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Server.Switch($$"""{"switch":"release","command":"{{PrivateChatCommands.RECEIVED}}"}""");
        Until(() => Lines.SequenceEqual(["Lost and found", "Twice?"]), "the second letter", 60);
        Wait(Outbox.LONGEST_WAIT + 5);
        Assert.Equal(["Lost and found", "Twice?"], Lines);
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the letters again", 10);
        Assert.Equal("", Field.Value);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_letter_that_was_not_sent_before_the_game_was_killed_is_back_in_the_text_field(bool hasArrived)
    {
        Begin();
        using var bo = Friend();
        var letter = MessagingManager.Instance.GetChat(bo.Id, Channel.Private);
        Server.Switch($$"""{"switch":"hold","command":"{{PrivateChatCommands.RECEIVED}}"}""");
        if (!hasArrived) Server.Stop();
        Assert.True(MessagingManager.Instance.SendMessage(letter, new("Lost and found", MessageType.Free)));
        if (hasArrived) Until(() => Letters(bo) > 0, "the letter on the server", 10);
        else Server.Start();
        StartGame();
        UntilLobby();
        Until(() => PrivateTalk.Instance.PrivateChatInitialized, "the letters", 20);
        if (!hasArrived) Until(() => MessagingManager.Instance.FindChat(bo.Id, Channel.Private)?.Draft == "Lost and found", "the words", 20);
        Wait(15);
        Assert.Equal(hasArrived ? ["Lost and found"] : [], Lines);
        Assert.Equal(hasArrived ? "" : "Lost and found", MessagingManager.Instance.FindChat(bo.Id, Channel.Private)?.Draft);
    }

    [Fact]
    public void A_line_to_the_club_that_was_not_sent_is_kept_until_the_conversation_arrives()
    {
        const int CLUB = 7;
        Begin();
        var talk = MessagingManager.Instance.GetChat(CLUB, Channel.Community);
        Server.Stop();
        Assert.True(MessagingManager.Instance.SendMessage(talk, new("Lost and found", MessageType.Free)));
        Server.Start();
        StartGame();
        UntilLobby();
        Wait(12);
        Assert.Equal("Lost and found", MessagingManager.Instance.GetChat(CLUB, Channel.Community).Draft);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_friendship_that_begins_anew_has_no_words_from_the_earlier_one(bool areSent)
    {
        Begin();
        using var bo = Friend();
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 10);
        var letter = MessagingManager.Instance.GetChat(bo.Id, Channel.Private);
        bo.Ask(new DeleteFriend { FriendId = (int)User.UserID });
        // The game doesn't know yet that the friendship has ended.
        if (areSent) Assert.True(MessagingManager.Instance.SendMessage(letter, new("Lost and found", MessageType.Free)));
        else letter.Draft = "Lost and found";
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
        Wait(Outbox.LONGEST_WAIT + 5);
        Server.Switch($$"""{"switch":"friend","userId":{{bo.Id}},"friendId":{{User.UserID}}}""");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the next friendship", 10);
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the letters", 10);
        Assert.Equal("", Field.Value);
    }

    /// <param name="isRefused">Whether the friend has muted the player, so that the server refuses the letter.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_late_answer_to_a_letter_does_not_bring_back_an_ended_friendships_conversation(bool isRefused)
    {
        Begin();
        using var bo = Friend();
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 10);
        if (isRefused) bo.Ask(new MutePlayer { UserId = (int)User.UserID });
        Server.Switch($$"""{"switch":"hold","command":"{{PrivateChatCommands.RECEIVED}}"}""");
        Assert.True(MessagingManager.Instance.SendMessage(MessagingManager.Instance.GetChat(bo.Id, Channel.Private), new("Too late", MessageType.Free)));
        Wait(1);
        _ = FriendsManager.Instance.RemoveFriend(bo.Id);
        Until(() => !FriendsManager.Instance.IsFriend(bo.Id), "the end of the friendship", 10);
        Server.Switch($$"""{"switch":"release","command":"{{PrivateChatCommands.RECEIVED}}"}""");
        Wait(2);
        Assert.Equal(isRefused, PopupManager.Instance.IsPopupOpen<MessagePopup>());
        Assert.Null(MessagingManager.Instance.FindChat(bo.Id, Channel.Private));
    }

    private long Letters(Neighbour of) => Server.Ask(server => server.Database.Number($"SELECT count(*) FROM private_line WHERE {of.Id} IN (low, high)"));

    [Fact]
    public void A_ban_begins_and_ends_over_an_open_conversation()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Server.Switch($$"""{"switch":"chatBan","userId":{{User.UserID}},"until":{{Server.Now.ToUnixTimeSeconds() + 86_400}}}""");
        Until(() => Reachable("SendButton") is null, "the ban", 10);
        // The letters can still be read during the ban.
        Assert.True(Shows("You can write again after"));
        Assert.False(Shows("No talking for now"));
        Server.Switch($$"""{"switch":"chatBan","userId":{{User.UserID}},"until":0}""");
        Say("Here I am again");
        Until(() => Lines.SequenceEqual(["Here I am again"]), "the own line", 10);
    }

    [Fact]
    public void A_chat_line_that_was_sent_too_fast_returns_to_the_text_field()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        for (var i = 0; i < TalkPace.MOST; i++)
        {
            Say($"Line {i}");
            Until(() => Lines.Count() > i, "the own line", 5);
            // For the game, 3.2 seconds pass between two lines. For the server, hardly any time passes, so the player writes too fast.
            Stage.Step(3.2f);
        }
        Say($"Line {TalkPace.MOST}");
        Until(static () => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "the word that it was too fast", 5);
        Click("OkButton");
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the letters again", 10);
        Assert.Equal($"Line {TalkPace.MOST}", Field.Value);
        Assert.Equal(TalkPace.MOST, Lines.Count());
    }

    [Fact]
    public void A_lost_connection_closes_the_letters_which_go_on_after_it()
    {
        Begin();
        using var bo = Friend();
        OpenLetters();
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Assert.Same(Field, Stage.Keyboard.Focused);
        Field.Value = "There you are";
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChatPopup>());
        Write(bo, "Do you hear me?");
        OpenLetters();
        Until(() => ShowsKey("CHAT_DISABLED_MAINTENANCE"), "why there are no letters", 5);
        Click("OkButton");
        Until(() => PrivateTalk.Instance.PrivateChatInitialized, "the letters", 40);
        OpenLetters();
        Until(() => Shows("Do you hear me?"), "what was said in the gap", 10);
        Write(bo, "And now?");
        Until(() => Shows("And now?") && Unread == 0, "what was said after it", 10);
        Click("SendButton");
        Until(() => Field.Value.Length == 0 && Shows("There you are"), "the own line, which he had begun before", 10);
    }

    [Fact]
    public void A_letter_that_was_read_while_the_line_was_away_is_not_new_again()
    {
        Begin();
        using var bo = Friend();
        Write(bo, "Shall we play?");
        Until(() => Unread == 1, "the letter", 10);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !SocialLayerManager.Instance.IsUserConnectedToZone, "the loss", 20);
        // At a table, the letters can still be read.
        MessagingManager.Instance.MarkAsRead(MessagingManager.Instance.GetChat(bo.Id, Channel.Private));
        Assert.False(PrivateTalk.Instance.PrivateChatInitialized);
        Until(() => PrivateTalk.Instance.PrivateChatInitialized, "the letters over the next line", 20);
        Assert.Equal(0, Unread);
        Until(() => Server.Ask(server => server.Database.Number($"SELECT count(*) FROM private_read WHERE player = {User.UserID}")) > 0,
            "the word that it was read", 10);
    }

    [Fact]
    public void Chat_lines_at_a_table_appear_at_the_players_seat_unless_the_player_is_muted()
    {
        Begin();
        using var bo = Friend();
        var game = bo.Sit();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000, $"{game}"));
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Hear("Good luck!");
        Until(() => Shows("Good luck!"), "the balloon", 3);
        var thanks = ItemManager.Instance.GetAllItemsByTag(ItemTags.QUICK_CHAT_WON).First(static item => item.AppearanceType == AppearanceTypes.CHAT_TEXT);
        var fromOlderClient = new ItemSaid { ItemId = thanks.ItemId, UserId = bo.Id, ChatType = "SHORT_TEXT" }.ToSocketObject();
        GamesController.Instance.Active!.Server.Receive(TableChatCommands.RECEIVED_FROM_OLDER_CLIENT, fromOlderClient);
        Until(() => Shows(Text.Key(thanks.LanguageKeyName).Value), "the short text", 3);
        Click("ChatButton");
        Say("You too");
        Until(() => Shows("You too") && !PopupManager.Instance.IsPopupOpen<ChatPopup>(), "the own balloon", 3);

        var greeting = MissionCollectionManager.Instance.Daily.Missions.Single(static mission => mission.Keyword == MissionKeywords.SAY_HELLO);
        Assert.Equal(0, greeting.Progress);
        Click("ChatButton");
        Say("¡HOLA, Bo!");
        Until(() => greeting.Progress == 1, "the mission of the day", 5);

        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Click("muteButton");
        Click("YesButton");
        Until(() => MuteList.Instance.IsPlayerMuted(bo.Id) && Shows("Unmute"), "the silence", 10);
        PopupManager.Instance.Hide<PlayersProfilePopup>();
        Hear("Do you hear me?");
        Wait(1);
        Assert.False(Shows("Do you hear me?"));

        void Hear(string words) => Neighbour.Finish(() => bo.Table!.Ask(TableChatCommands.SEND, new SpokenMessage { Message = new(words, MessageType.Free) }));
    }

    [Fact]
    public void An_unfinished_chat_line_at_a_table_survives_a_lost_connection()
    {
        Begin();
        // A player who sits alone gets a window that closes the talk.
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"break":true}""");
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Click("ChatButton");
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        // The panel covers the button that opened it.
        Assert.Null(Reachable("ChatButton"));
        Field.Value = "Wait a mom";
        LoseConnection();
        Assert.Equal("Wait a mom", Field.Value);
        Click("SendButton");
        Until(() => Shows("Wait a mom") && !PopupManager.Instance.IsPopupOpen<ChatPopup>(), "the balloon", 10);
    }

    [Fact]
    public void A_banned_player_at_a_table_is_told_so_and_keeps_what_they_have_written()
    {
        Begin();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Server.Switch($$"""{"switch":"chatBan","userId":{{User.UserID}},"until":{{Server.Now.ToUnixTimeSeconds() + 86_400}}}""");
        Click("ChatButton");
        Say("Good luck!");
        Until(() => ShowsKey("CHAT_BANNED_TITLE"), "word of the ban", 10);
        Click("OkButton");
        Click("ChatButton");
        Until(() => Reachable("SendButton") is not null, "the line again", 10);
        Assert.Equal("Good luck!", Field.Value);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    [InlineData(800, 1400)]
    public void A_press_on_the_cloth_of_the_table_closes_the_talk(int width, int height)
    {
        Begin();
        Stage.Resize(width, height);
        SitDownAt(new(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Click("ChatButton");
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Wait(1);
        var table = GamesController.Instance.Active!.View!.Layout;
        ClickAt(Stage.Screen.ToPixels(table.Place + table.Scale * table.Card(3)));
        Until(() => !PopupManager.Instance.IsPopupOpen<ChatPopup>(), "the end of the talk", 1);
    }

    [Fact]
    public void The_talk_stays_open_when_the_player_has_acted_although_a_banner_is_still_passing()
    {
        SitDownWithVillager();
        var table = new TableInSight(GamesController.Instance.Active!.GameId);
        PopupManager.Instance.TableOnScreen = table;
        PopupManager.Instance.Show(new Reward(RewardType.Chips, "Level 2", 5) { IsOverHand = true });
        Wait(0.6f);
        Click("ChatButton");
        foreach (var isCalled in (bool[])[true, false])
        {
            table.WaitsForPlayer = isCalled;
            Wait(0.3f);
            Assert.Equal((true, true), (PopupManager.Instance.IsPopupOpen<ChatPopup>(), PopupManager.Instance.IsPopupOpen<RewardPopup>()));
        }
    }

    [Fact]
    public void The_open_talk_follows_the_player_to_another_table_and_keeps_what_was_being_written()
    {
        Begin();
        Server.Switch("""{"switch":"bots","perTable":2}""");
        var table = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001);
        for (var open = 1; open <= 2; open++)
        {
            TableStarter.Instance.StartTournament(new TournamentRequest(table, 10_000));
            Until(() => GamesController.Instance is { Games.Count: var count, Active.Table.Seats.User: not null } && count == open, "the seat", 60);
        }
        Click("ChatButton");
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        // The talk slides in first.
        Wait(1);
        // In a tall window, it lies below the players.
        Stage.Resize(800, 1400);
        Wait(1);
        var talk = Stage.Root.Find<PopupPanel>().Single();
        PokerPlayerView[] players = [.. GamesController.Instance.Active!.Find<PokerPlayerView>().Where(static player => player.IsActiveInTree)];
        Assert.NotEmpty(players);
        Assert.All(players, player => Assert.True(player.WorldPosition.Y > talk.ToWorld(new(0, talk.Box.Top)).Y));
        Stage.Resize(1920, 1080);

        Field.Value = "Wait a mom";
        Turn(to: 0);
        Assert.Equal("", Field.Value);
        Field.Value = "Well pla";
        Turn(to: 1);
        Assert.Equal("Wait a mom", Field.Value);
        Turn(to: 0);
        Assert.Equal("Well pla", Field.Value);

        // The other table's popup is hidden until the player goes there.
        GamesController.Instance.Games[1].Popups.Show(new MessagePopupParams { Message = "You have won" });
        Wait(1);
        Assert.True(PopupManager.Instance.IsPopupOpen<ChatPopup>());
        GamesController.Instance.ActivateView(GamesController.Instance.Games[1]);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChatPopup>());

        void Turn(int to)
        {
            GamesController.Instance.ActivateView(GamesController.Instance.Games[to]);
            // A press on the table's tile also does this during the player's turn there.
            PopupManager.Instance.UncoverTable();
            Wait(1);
            Assert.True(PopupManager.Instance.IsPopupOpen<ChatPopup>());
        }
    }

    [Fact]
    public void A_player_who_goes_on_writing_at_a_table_loses_no_letters()
    {
        Begin();
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Click("ChatButton");
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Type("Nice");
        Key(Engine.Input.Key.Enter);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChatPopup>());
        // The second message is finished before its field has opened. The accent arrives later than its letter.
        Type(" Ole");
        Type("\u0301");
        Key(Engine.Input.Key.Enter);
        Type("an");
        Until(() => Shows("Ol\u00e9"), "the second message", 10);
        Type("d ");
        Until(() => Written() == "and ", "the letters", 5);

        Until(() => Reachable("FoldButton") is not null, "the player's turn", 60);
        Wait(1);
        Click("FoldButton");
        Type("I fold");
        Assert.Equal("and I fold", Written());
        // As after a press on the raise slider.
        Stage.Keyboard.Focus(null);
        Type(" now");
        Until(() => Written() == "and I fold now", "the cursor in its field", 5);

        // A player who closes the talk has finished writing.
        Key(Engine.Input.Key.Escape);
        Type("x");
        Wait(1);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChatPopup>());

        string? Written() => (Stage.Keyboard.Focused as TextField)?.Value;

        // Several letters can arrive in one frame.
        void Type(string words)
        {
            foreach (var letter in words) Stage.Pointer.Post(new InputEvent(InputKind.Text) { Text = $"{letter}" });
            Stage.Step();
        }
    }

    /// <summary>The suggestions disappear within seconds, while the player may still be looking at the price.</summary>
    [Fact]
    public void A_sticker_suggested_after_a_hand_is_still_for_sale_when_the_suggestions_are_gone()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        StartGame();
        SignIn();
        foreach (var button in (string[])["PlayButton", "SelectButton", "PlayButton"]) Click(button);
        var sticker = $"Say {ItemIds.STICKERS}";
        Until(() =>
        {
            Reachable("CallButton")?.Press();
            return Reachable(sticker) is not null;
        }, "the suggestions", 90);
        ByKey(() => Reachable(sticker)!.Press());
        Wait(6);
        Assert.NotNull(Reachable(sticker));
    }

    [Fact]
    public void The_player_can_talk_at_a_blackjack_table()
    {
        StartGame();
        SignIn();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 4001), 10_000));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Click("ChatButton");
        Say("Good luck!");
        Until(() => Shows("Good luck!") && !PopupManager.Instance.IsPopupOpen<ChatPopup>(), "the own balloon", 3);
    }

    [Fact]
    public void A_villager_returns_the_first_greeting_at_a_table()
    {
        StartGame();
        SignIn();
        TableStarter.Instance.StartTournament(
            new TournamentRequest(TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001), 10_000));
        Until(() => GamesController.Instance.Active?.Table.Seats is { User: not null, Players.Count: > 1 }, "the seat", 20);
        List<long> spoken = [];
        TableTalk.Instance.Said += (_, line) =>
        {
            if (line.ItemId > 0 && ItemManager.Instance.GetItemData(line.ItemId)!.HasTag(ItemTags.HELLO)) spoken.Add(line.Sender);
        };
        Click("ChatButton");
        Say("Hello");
        Until(() => spoken.Count == 1, "the answer", 8);
        Assert.Contains(GamesController.Instance.Active!.Table.Seats.Players, player => player.IsBot && player.UserID == spoken[0]);
    }

    private static int Unread => MessagingManager.Instance.GetUnreadMessagesByChannel(Channel.Private);
    private static IEnumerable<string> Lines =>
        MessagingManager.Instance.GetChatsByChannel(Channel.Private).SelectMany(static chat => chat.Messages).Select(static line => line.Value);
    private TextField Field => Stage.Root.Find<TextField>().Single(static line => line.Name == "ChatField");

    private void OpenLetters()
    {
        Click("FriendsButton");
        Click("WriteFriendButton");
    }

    private void Say(string words)
    {
        Until(() => Reachable("SendButton") is not null, "the line", 10);
        Field.Value = words;
        Click("SendButton");
    }

    private static void Write(Neighbour from, string words) => Neighbour.Finish(() => from.Line.Ask(
        PrivateChatCommands.SEND, new SendPrivateChatMessage { ReceiverUserId = User.UserID, Message = new(words, MessageType.Free) }));

    private Neighbour Friend()
    {
        var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{bo.Id}},"friendId":{{User.UserID}}}""");
        return bo;
    }

    private void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 10);
    }
}
