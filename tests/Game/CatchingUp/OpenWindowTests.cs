using Quillfern.Game.CatchingUp;
using Quillfern.Game.Community;
using Quillfern.Game.Friends;
using Quillfern.Game.Leagues;
using Quillfern.Game.Profiles;
using Quillfern.Game.Tests.Community;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Tests.CatchingUp;

/// <summary>Tests that open windows follow changes of what they show.</summary>
public sealed class OpenWindowTests : ClubTest
{
    [Fact]
    public void The_open_profile_shows_at_once_that_the_player_has_joined_or_left_a_club()
    {
        Begin();
        PopupManager.Instance.Show(new OwnProfile());
        Until(() => Shows("Join a club") && !IsAsking, "the profile", 10);
        var club = Server.Ask(static server => (int)server.Database.Number($"SELECT id FROM club WHERE name = 'Hedge Club'"));
        _ = CommunityManager.Instance.JoinCommunity(club, CommunityType.Open);
        Until(() => Shows("Hedge Club") && !Shows("Join a club"), "the club", 10);
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(() => Shows("Join a club"), "the end of that", 10);
    }

    [Fact]
    public void The_open_league_window_shows_at_once_that_the_rank_is_safe()
    {
        Begin();
        Stand(points: 3);
        PopupManager.Instance.Show<LeaguePopup>();
        Until(() => Shows("Points needed: 112"), "the danger", 10);
        Stand(points: 150);
        Until(() => ShowsKey("SAFE_FOR_X_POINTS") && !ShowsKey("FALLS_BACK_IN"), "the end of the danger", 10);
    }

    [Fact]
    public void The_open_league_windows_show_only_present_friends()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Server.Switch($$"""{"switch":"league","userId":{{bo.Id}},"leagueIndex":2,"rankIndex":0,"points":3}""");
        PopupManager.Instance.Show<LeaguePopup>();
        Wait(1);
        Assert.False(Shows("Further up"));
        Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{bo.Id}}}""");
        Until(() => Shows("Further up"), "the new friend", 10);
        Click("FriendsInLeagues");
        Until(() => Shows(bo.Name), "the list", 5);
        _ = FriendsManager.Instance.RemoveFriend(bo.Id);
        Until(() => !Shows(bo.Name) && !Shows("Further up"), "the end of the friendship", 10);
        Assert.True(PopupManager.Instance.Top is LeaguePopup);
    }

    [Fact]
    public void Friends_further_up_are_listed_from_the_lowest_league_upwards()
    {
        Begin();
        Neighbour[] friends = [new(Server), new(Server), new(Server)];
        foreach (var (league, friend) in friends.Index())
        {
            Server.Switch($$"""{"switch":"league","userId":{{friend.Id}},"leagueIndex":{{league + 2}},"rankIndex":0,"points":3}""");
            Server.Switch($$"""{"switch":"friend","userId":{{User.UserID}},"friendId":{{friend.Id}}}""");
        }
        Until(() => FriendsManager.Instance.GetFriendList().Count == 3, "the friends", 10);
        PopupManager.Instance.Show<LeaguePopup>();
        Click("FriendsInLeagues");
        Until(() => PopupManager.Instance.IsPopupOpen<LeagueFriendList>(), "the list", 5);
        Assert.Equal(
            friends.Select(static friend => $"Friend{friend.Id}"),
            Stage.Root.Find<LeagueFriendList>().Single().Find<Sheet>().Select(static row => row.Name));
        foreach (var friend in friends) friend.Dispose();
    }

    private void Stand(int points)
    {
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":1,"rankIndex":0,"points":{{points}}}""");
        CatchUpManager.Instance.Ask();
    }
}
