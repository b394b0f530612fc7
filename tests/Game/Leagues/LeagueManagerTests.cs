using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Tests.Leagues;

public sealed class LeagueManagerTests : StageTest
{
    private readonly List<LeagueUpdateData> m_Updates = [];

    public LeagueManagerTests()
    {
        UserManager.Instance.Information.UserID = 7;
        LeagueEvents.OnLeagueUpdated.Add(m_Updates.Add);
    }

    private static LeaguesData Data => LeagueManager.Instance.Data;

    public override void Dispose()
    {
        LeagueEvents.OnLeagueUpdated.Remove(m_Updates.Add);
        base.Dispose();
    }

    [Fact]
    public void Late_league_points_of_a_slower_table_do_not_lower_the_total()
    {
        LeagueExhibits.Stand(new(0, 1), 30);
        SetPlace(new(0, 1), 24);
        Assert.Equal((30, 70), Data.Progress);
        SetPlace(new(0, 2), 3, later: 60);
        Assert.Equal((3, 130), Data.Progress);
        Assert.Equal([false, true], m_Updates.Select(static update => update.Promoted));
    }

    /// <summary>Such a server also counts the hands of players who have a rank.</summary>
    [Fact]
    public void League_points_count_even_if_the_server_does_not_name_the_end_of_the_week()
    {
        LeagueExhibits.Stand(new(0, 1), 30);
        var end = Data.UserLeague.demotionTime;
        LeagueManager.Instance.UpdateLeagueData(
            new() { userId = 7, rankIndex = 1, totalLeaguePoints = 34, addedLeaguePoints = 4, addedHandsPlayed = 1 });
        Assert.Equal((34, end, 0), (Data.UserLeague.points, Data.UserLeague.demotionTime, m_Updates.Single().AddedHandsPlayed));
    }

    [Fact]
    public void The_hand_after_which_the_game_learns_of_a_lost_rank_counts_towards_the_next_one()
    {
        LeagueExhibits.Stand(new(0, 1), 30);
        LeagueManager.Instance.UpdateLeagueData(new()
        {
            userId = 7,
            newUnrankedState = true,
            totalHandsPlayed = 1,
            addedHandsPlayed = 1,
            leagueResetTime = (int)Data.UserLeague.demotionTime + 604_800,
        });
        Assert.Equal(1, m_Updates.Single().AddedHandsPlayed);
    }

    [Fact]
    public void League_data_of_other_players_do_not_change_the_players_own()
    {
        LeagueExhibits.Stand(new(0, 1), 30);
        LeagueManager.Instance.UpdateLeagueData(new() { userId = 8, leagueIndex = 3 });
        Assert.Equal((new LeaguePlace(0, 1), 0), (Data.Place, m_Updates.Count));
    }

    [Theory]
    [InlineData(false, 1, LeagueState.Passed, LeagueState.Active, LeagueState.Next, LeagueState.Locked)]
    [InlineData(false, 2, LeagueState.Passed, LeagueState.Active, LeagueState.Highest, LeagueState.Locked)]
    [InlineData(true, 2, LeagueState.Locked, LeagueState.Locked, LeagueState.Highest, LeagueState.Locked)]
    public void Each_rank_shows_whether_the_player_has_reached_it(bool isUnranked, int highest, params LeagueState[] states)
    {
        LeagueExhibits.Stand(isUnranked ? LeaguePlace.Unranked : new(0, 1), 0);
        (Data.UserLeague.highestLeagueIndex, Data.UserLeague.highestRankIndex) = (0, highest);
        Assert.Equal(states, Data.Leagues.Take(4).Select(Data.StateOf));
    }

    [Theory]
    [InlineData(-1, "Your new rank")]
    [InlineData(1, "Your rank is back")]
    public void Only_the_first_rank_of_all_is_called_new(int highestLeague, string title)
    {
        Stage.Root.Add(new PopupLayer());
        LeagueExhibits.Stand(LeaguePlace.Unranked, 9, highestLeague);
        SetPlace(new(0, 0), 0, later: 60);
        PopupManager.Instance.Show(new LeagueChangedOverlay(m_Updates.Single()));
        Stage.Step();
        Assert.Equal(title, ((Label)Stage.Root.Find("Title")!).Shown);
    }

    [Theory]
    [InlineData(6, 0, NotificationType.LeagueContinueRanking, NotificationType.LeagueCheckpointReminder)]
    [InlineData(6, 9_000, NotificationType.LeagueContinueRanking, NotificationType.LeagueRankUpReminder12)]
    [InlineData(7, 0, NotificationType.LeagueCheckpointReminder)]
    [InlineData(7, 9_000)]
    public void Only_players_below_the_highest_rank_are_reminded_to_climb(int league, int points, params NotificationType[] reminders)
    {
        _ = LeagueAnnouncer.Instance;
        LeagueExhibits.Stand(new(league, 1), 0);
        SetPlace(new(league, 2), points, later: 60);
        Assert.True(m_Updates.Single().Promoted);
        Assert.Equal(reminders, new LeaguesFeature().ToComeBackFor.Select(static reminder => reminder.Type));
    }

    [Fact]
    public void All_perks_are_listed_even_if_no_rank_raises_them()
    {
        LeagueExhibits.Stand(new(0, 1), 3);
        PopupManager.Instance.Show<LeaguePerksPopup>();
        Stage.Step();
        var shown = Stage.Root.Find<LeaguePerksPopup>().Single().Find<Label>().Select(static label => label.Shown).ToHashSet();
        Assert.All(LeaguePerks.Kinds, kind => Assert.Contains(kind.Name.Value, shown));
        Assert.Contains("+0%", shown);
    }

    private static void SetPlace(LeaguePlace place, int points, int later = 0) => LeagueManager.Instance.UpdateLeagueData(new()
    {
        userId = 7,
        leagueIndex = place.LeagueIndex,
        rankIndex = place.RankIndex,
        totalLeaguePoints = points,
        leagueResetTime = (int)Data.UserLeague.demotionTime + later,
    });
}
