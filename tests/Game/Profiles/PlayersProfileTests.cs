using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Profiles;
using Quillfern.GameBase;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Villagers;

namespace Quillfern.Game.Tests.Profiles;

public sealed class PlayersProfileTests : GameTest
{
    public PlayersProfileTests()
    {
        StartGame();
        SignIn();
    }

    [Fact]
    public void A_late_answer_is_not_shown_as_somebody_elses_profile()
    {
        var (first, second) = (Villager.All[0], Villager.All[1]);
        Server.Switch("""{"switch":"hold","path":"user/get-profile"}""");
        PopupManager.Instance.Show(new PlayerToSee(first.Id));
        Wait(1);
        Click("CloseButton");
        Until(() => !PopupManager.Instance.IsAPopupOpen);
        PopupManager.Instance.Show(new PlayerToSee(second.Id));
        Wait(0.5f);
        Server.Switch("""{"switch":"release","path":"user/get-profile"}""");
        Until(() => Shows(second.Name), "the second profile", 10);
        Wait(1);
        Assert.False(Shows(first.Name));
        Assert.Equal(second.Name, Stage.Root.Find("PlayerName")!.Find<Label>().First().Shown);
    }

    [Fact]
    public void A_profile_about_which_the_server_says_little_still_opens()
    {
        Server.Switch("""
            {"switch":"answer","path":"user/get-profile","remove":["/profile/pokerStatistics","/profile/gameStatistics","/profile/user/createdAt",
             "/profile/user/league","/profile/user/looks","/profile/inventory","/profile/buddyCount"]}
            """);
        PopupManager.Instance.Show(new PlayerToSee(Villager.All[0].Id));
        Until(() => ShowsKey("NO_HAND_YET"), "the profile", 10);
        Assert.False(Shows("1970"));
    }

    [Fact]
    public void A_profile_counts_unknown_numbers_as_0()
    {
        Server.Switch("""
            {"switch":"answer","path":"user/get-profile","set":{"/profile/buddyCount":-1,"/profile/pokerStatistics/bustPlayer":-1,
             "/profile/gameStatistics/bustPlayer":-1}}
            """);
        PopupManager.Instance.Show(new PlayerToSee(Villager.All[0].Id));
        Until(() => ShowsKey("POKER_BUDDIES"), "the profile", 10);
        Assert.False(Shows("-1"));
    }

    [Fact]
    public void The_flags_of_all_villagers_are_drawn() =>
        Assert.All(Villager.All.Where(static villager => villager.Country.Length > 0), villager =>
            Assert.True(Stage.Host.Pictures.Has("flags/" + villager.Country), villager.Name));

    /// <summary>The seat shows a wrong level, as after a change that the game hasn't been told.</summary>
    [Fact]
    public void The_profile_of_a_neighbour_also_corrects_their_seat()
    {
        Server.Switch("""{"switch":"bots","perTable":1}""");
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.View?.Seats.Count() > 1, "the neighbour", 30);
        var seat = GamesController.Instance.Active!.View!.Seats.Single(static seat => !seat.Player.IsClientUser);
        var level = seat.LevelMark.Level;
        seat.LevelMark.Level = seat.Player.UserLevel = level + 1;
        PopupManager.Instance.Show(new PlayerToSee(seat.Player.UserID));
        Until(() => seat.LevelMark.Level == level, "the level", 10);
    }

    [Fact]
    public void A_friendship_can_be_ended_in_the_friends_profile()
    {
        var friend = Villager.All[0];
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{friend.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(friend.Id), "the friendship", 20);
        PopupManager.Instance.Show(new PlayerToSee(friend.Id));
        Until(() => Shows("End friendship"), "the profile", 10);
        Click("MainTool");
        Click("YesButton");
        Until(() => !FriendsManager.Instance.IsFriend(friend.Id) && Shows("Add friend"), "the end", 10);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_profile_counts_a_friendship_that_begins_or_ends(bool isOwn)
    {
        using var bo = new Neighbour(Server);
        if (isOwn) PopupManager.Instance.Show(new OwnProfile());
        else PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => Friends == "0", "the profile", 10);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => Friends == "1", "the friendship", 10);
        bo.Ask(new DeleteFriend { FriendId = (int)User.UserID });
        Until(() => Friends == "0", "its end", 10);
    }

    private string? Friends => (Stage.Root.Find("POKER_BUDDIES") as Label)?.Shown;

    [Fact]
    public void A_friends_profile_keeps_its_newer_numbers_when_the_friend_is_muted()
    {
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 20);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"chips":81234}""");
        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => Shows("81,234"), "the profile", 10);
        Click("muteButton");
        Click("YesButton");
        Until(() => Shows("Unmute"), "the silence", 10);
        Assert.True(Shows("81,234"));
    }

    [Fact]
    public void An_open_profile_follows_a_friend_to_another_name_and_club()
    {
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"account","userId":{{bo.Id}},"level":6}""");
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => ShowsKey("NOT_IN_A_COMMUNITY"), "the profile", 10);
        Assert.True(bo.Ask(new ChangeCharacter { Nickname = "Bo Ashgrove" }).NameAllowed);
        Until(() => Stage.Root.Find("PlayerName") is Label { Shown: "Bo Ashgrove" } && !Shows(bo.Name), "his new name", 10);
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.JOIN, new CommunityRequest { CommunityId = 1 }));
        Until(() => !ShowsKey("NOT_IN_A_COMMUNITY") && Reachable("ClubSheet") is not null, "his club", 10);
        Neighbour.Finish(() => bo.Line.Ask(CommunityCommands.LEAVE, new EmptyRecord()));
        Until(() => ShowsKey("NOT_IN_A_COMMUNITY"), "the end of his membership", 10);
    }

    [Fact]
    public void Button_in_a_friends_profile_can_be_pressed_while_the_friends_chips_change()
    {
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 20);
        PopupManager.Instance.Show(new PlayerToSee(bo.Id));
        Until(() => Reachable("muteButton") is not null, "the profile", 10);
        Wait(1);
        var place = Stage.Screen.ToPixels(Reachable("muteButton")!.WorldPosition);
        foreach (var kind in (InputKind[])[InputKind.Move, InputKind.Down]) Stage.Pointer.Post(new InputEvent(kind, place) { Button = 1 });
        Server.Switch($$"""{"switch":"give","userId":{{bo.Id}},"type":"chips","value":7000}""");
        Server.Switch("""{"switch":"clock","forwardSeconds":16}""");
        Until(() => FriendsManager.Instance.GetFriend(bo.Id)!.Chips == 57_000, "the chips", 10);
        Stage.Pointer.Post(new InputEvent(InputKind.Up, place) { Button = 1 });
        Until(() => PopupManager.Instance.IsPopupOpen<DecisionPopup>(), "the question", 5);
        Until(() => Shows("57,000"), "the friend's chips in the profile", 0.1f);
    }

    [Fact]
    public void A_player_is_reported_once_an_evening_by_everybody_who_plays_here()
    {
        Report();
        Until(() => Shows("Thank you"), "the thanks", 10);
        Click("OkButton");
        Click("warningButton");
        Until(() => ShowsKey("ALREADY_SENT"), "the second answer", 10);
        Assert.False(Shows("Spam"));
        Click("OkButton");

        Session.Instance.Logout();
        SignUp("bea@example.org", "green lanterns");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Report();
        Until(() => Shows("Thank you"), "the thanks to the other one", 10);

        void Report()
        {
            PopupManager.Instance.Show(new PlayerToSee(Villager.All[0].Id));
            Until(() => Reachable("warningButton") is not null, "the profile", 10);
            Click("warningButton");
            Until(() => Shows("Spam"), "the reasons", 5);
            Click("SPAM");
        }
    }
}
