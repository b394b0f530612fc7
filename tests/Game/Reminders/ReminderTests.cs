using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Reminders;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Tests.Reminders;

public sealed class ReminderTests : GameTest
{
    [Fact]
    public void Reminders_appear_only_in_the_background_and_only_those_that_are_switched_on()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Leave();
        var book = LocalNotificationsManager.Instance;
        var missions = book.Planned.Single(static reminder => reminder.Type == NotificationType.MissionsReady);
        Assert.InRange(missions.FireTime - Host.Clock - MissionCollectionManager.Instance.Daily.SecondsLeft, -5, 600);
        // The clock moves in small steps, since the game would restart after a long sleep.
        for (; Host.Clock < missions.FireTime; Host.Clock += 200) Stage.Step();
        Wait(2);
        Assert.Contains(Host.Notices, static notice => notice is { Title: "New missions", Picture: "icons/missions" });
        var told = Host.Notices.Count;
        Wait(3);
        Assert.Equal(told, Host.Notices.Count);

        Host.IsInBackground = false;
        Wait(2);
        Assert.Empty(book.Planned);
        PopupManager.Instance.Show<LocalNotificationsSettingsPopup>();
        Click("RECEIVE_MISSIONS_LOCAL_NOTIFICATIONS");
        Leave();
        Assert.DoesNotContain(book.Planned, static reminder => reminder.Type == NotificationType.MissionsReady);
        Host.IsInBackground = false;
        // One switch turns all reminders off.
        Click("AllRemindersSwitch");
        Wait(1);
        Leave();
        Assert.Empty(book.Planned);
    }

    [Fact]
    public void A_player_who_leaves_while_boosters_run_is_called_back_for_each_of_them()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        // Club boosters need a club, and league boosters a rank.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6}""");
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":1,"points":1}""");
        _ = CommunityManager.Instance.JoinCommunity(1, CommunityType.Open);
        Until(() => CommunityManager.Instance.UserInCommunity, "the club", 40);
        foreach (var booster in (int[])[ItemIds.XP_BOOSTER, ItemIds.COMMUNITY_BOOSTER, ItemIds.LEAGUE_BOOSTER])
        {
            Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{booster}},"amount":1}""");
            Until(() => InventoryManager.Instance.GetInventoryAmount(booster) == 1, "the booster", 20);
            _ = InventoryManager.Instance.UseItem(ItemManager.Instance.GetItemData(booster)!);
            Until(() => InventoryManager.Instance.GetInventoryAmount(booster) == 0, "its use", 20);
        }
        Leave();
        Assert.Superset(new HashSet<NotificationType> { NotificationType.XpDoublerTimeLeft, NotificationType.CommunityDoublerTimeLeft,
            NotificationType.LeagueDoublerTimeLeft },
            LocalNotificationsManager.Instance.Planned.Select(static reminder => reminder.Type).ToHashSet());
        Host.Clock += 31;
        Wait(2);
        Assert.Contains(Host.Notices, static notice => notice.Title == "Your club booster is still running");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void When_the_game_ends_the_system_takes_over_what_has_not_been_shown_since_the_player_left(bool isAway)
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.XP_BOOSTER}},"amount":1}""");
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.XP_BOOSTER) == 1, "the booster", 20);
        _ = InventoryManager.Instance.UseItem(ItemManager.Instance.GetItemData(ItemIds.XP_BOOSTER)!);
        Until(() => InventoryManager.Instance.GetInventoryAmount(ItemIds.XP_BOOSTER) == 0, "its use", 20);
        Leave();
        Host.Clock += 31;
        Wait(2);
        Assert.Contains(Host.Notices, static notice => notice.Title == "Your booster is still running");
        Host.IsInBackground = isAway;
        Wait(2);
        Stage.Quit();
        var titles = Host.NoticesLeft.Select(static notice => notice.Title).ToArray();
        Assert.Contains("New missions", titles);
        Assert.Equal(!isAway, titles.Contains("Your booster is still running"));
        // New missions stay, but the booster ends.
        Assert.Equal(
            isAway ? [] : ["Your booster is still running"],
            Host.NoticesLeft.Where(static notice => notice.Latest is not null).Select(static notice => notice.Title));
        Assert.Equal(Host.NoticesLeft.OrderBy(static notice => notice.Time), Host.NoticesLeft);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_reminders_of_the_last_game_stay_until_the_player_is_back_in_the_lobby(bool isBack)
    {
        Host.LeaveNotices([new(Host.Clock + 3600, "Yesterday's reminder", "", "icons/chips")]);
        StartGame();
        Until(() => LocalNotificationsManager.HasInstance, "the start", 20);
        if (isBack)
        {
            SignIn();
            Assert.Empty(Host.NoticesLeft);
        }
        Stage.Quit();
        Assert.Equal(!isBack, Host.NoticesLeft.Any(static notice => notice.Title == "Yesterday's reminder"));
    }

    private void Leave()
    {
        Host.IsInBackground = true;
        Wait(2);
    }
}
