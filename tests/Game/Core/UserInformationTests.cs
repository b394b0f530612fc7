using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Tests.Core;

public sealed class UserInformationTests : StageTest
{
    private readonly List<string> m_Told = [];

    public UserInformationTests()
    {
        LevelManager.Instance.ProcessLevelData([.. Enumerable.Range(1, 4).Select(level => new LevelData(level, level * 100, []))]);
        UserEvents.OnLevelChanged.Add(NoteLevel);
        UserEvents.OnExperienceChanged.Add(NoteExperience);
    }

    [Theory]
    [InlineData(1, 50, 330, "level 2 from 1; level 3 from 2; 280 gained: 30 of 300, 2 levels")]
    [InlineData(4, 0, 399, "399 gained: 399 of 400, 0 levels")]
    [InlineData(4, 0, 9000, "9000 gained: 400 of 400, 0 levels")]
    public void Experience_climbs_levels_and_stops_at_the_last_one(int level, long before, long total, string told)
    {
        var user = new UserInformation { Level = level };
        user.SetExperience(before);
        m_Told.Clear();
        user.SetExperience(total);
        Assert.Equal(told, string.Join("; ", m_Told));
    }

    [Fact]
    public void Experience_from_a_table_is_added_up_if_the_server_does_not_send_the_total()
    {
        var user = new UserInformation { Level = 1 };
        user.SetExperience(50);
        UserManager.Instance.Server = new() { ReportsPurse = false };
        user.ShowGained(60, "7");
        Assert.Equal((2, 10), (user.Level, user.GetExperience()));
    }

    [Fact]
    public void Two_players_on_one_device_keep_their_own_settings()
    {
        var user = UserManager.Instance.Information;
        SaveAndLoadProxy.Instance.SaveBool("musicEnabled", false);
        user.UserID = 7;
        Assert.True(SaveAndLoadProxy.Instance.LoadBool("musicEnabled", true));
        SaveAndLoadProxy.Instance.SaveLong("won", 9_007_199_254_740_993);
        user.UserID = 8;
        Assert.Equal(0, SaveAndLoadProxy.Instance.LoadLong("won"));
        user.UserID = 7;
        Assert.Equal(9_007_199_254_740_993, SaveAndLoadProxy.Instance.LoadLong("won"));
    }

    [Fact]
    public void The_time_on_a_level_is_each_players_own_and_goes_on_when_they_come_back()
    {
        Play(player: 7, seconds: 5, before: 0);
        Play(player: 8, seconds: 3, before: 0);
        Play(player: 7, seconds: 2, before: 5);
        Play(player: 8, seconds: 0, before: 3);
        UserManager.Instance.Information.Level++;
        Assert.Equal(0, UserManager.Instance.PlayTimeUntilLevelUp);

        void Play(int player, int seconds, int before)
        {
            UserManager.Instance.Reset();
            UserManager.Instance.Information = new UserInformation { UserID = player, Level = 1 };
            Assert.Equal(before, UserManager.Instance.PlayTimeUntilLevelUp);
            Wait(seconds + 0.2f);
            Assert.Equal(before + seconds, UserManager.Instance.PlayTimeUntilLevelUp);
        }
    }

    public override void Dispose()
    {
        UserEvents.OnLevelChanged.Remove(NoteLevel);
        UserEvents.OnExperienceChanged.Remove(NoteExperience);
        base.Dispose();
    }

    private void NoteLevel(int level, int before) => m_Told.Add($"level {level} from {before}");

    private void NoteExperience(ExperienceData change) => m_Told.Add(
        $"{change.GainedExperience} gained: {change.NewExperience} of {change.ExperienceNeeded}, {change.TimesLeveledUp} levels");
}
