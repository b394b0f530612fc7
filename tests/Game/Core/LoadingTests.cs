/*
 * Checks how loading gets from its first step to the game, and which theme the first screen has
 * meanwhile. Steps are reported as events that LoadManager adds up to a percentage; if they stop
 * coming, it either offers a restart or goes on without the missing ones, depending on how far
 * loading has come. The theme comes from StartScreenSchedule, which is fed by the configuration
 * and by game events.
 */
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Core;

public sealed class LoadingTests : StageTest
{
    [Fact]
    public void Loading_steps_add_up_to_100_percent_even_if_they_are_reported_twice()
    {
        var (shown, completed) = (new List<int>(), 0);
        // The manager has to exist before the first step is raised, since it is the one that
        // listens.
        _ = LoadManager.Instance;
        LoadEvents.OnLoadPercentageUpdated.Add(shown.Add);
        LoadEvents.OnLoadCompleted.Add(Complete);
        // The second report of a state must add nothing, or the sum would pass 100 or completion
        // would be told twice.
        foreach (var state in Enum.GetValues<LoadState>())
            for (var i = 0; i < 2; i++) LoadEvents.OnLoadPercentageIncreased.Raise(state);
        LoadEvents.OnLoadPercentageUpdated.Remove(shown.Add);
        LoadEvents.OnLoadCompleted.Remove(Complete);
        Assert.Equal((100, 1), (shown[^1], completed));
        Assert.Equal(shown.Order(), shown);

        void Complete() => completed++;
    }

    [Fact]
    public void Loading_that_makes_no_progress_offers_a_restart()
    {
        _ = LoadManager.Instance;
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        // The limit lies between 14 and 16: no popup yet at the first look, one at the second.
        Wait(14);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        Wait(2);
        Assert.True(PopupManager.Instance.IsPopupOpen<ErrorMessagePopup>());
        Expect(errors: 1);
    }

    [Fact]
    public void The_game_begins_without_what_a_feature_never_fetches()
    {
        _ = LoadManager.Instance;
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.UserLoggedIn);
        // With the game data loaded, the missing steps no longer hold up the start. The percentage
        // is filled up to 100 and one error is logged.
        LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.GameDataLoaded);
        Wait(4);
        Assert.Equal(100, LoadManager.Instance.Percentage);
        Expect(errors: 1);
    }

    /// <summary>
    /// The end of an entry is exclusive: 199 still has the theme, 200 does not. An unknown theme or
    /// text that is no list gives no theme. A stored event goes before the configuration: at 150
    /// the configured garden would be on, but the event only begins at 160, so the result is empty.
    /// </summary>
    [Theory]
    [InlineData("""[{"theme":"garden","startTime":100,"endTime":200},{"theme":"","startTime":150,"endTime":300}]""", 199, "Garden")]
    [InlineData("""[{"theme":"garden","startTime":100,"endTime":200}]""", 200, "")]
    [InlineData("""[{"theme":"unheard of","startTime":100,"endTime":200}]""", 100, "")]
    [InlineData("no list", 100, "")]
    [InlineData("""[{"theme":"garden","startTime":100,"endTime":200}]""", 150, "", 160)]
    [InlineData("", 170, "Garden", 160)]
    public void The_first_screens_have_the_theme_of_the_day(string schedule, long now, string theme, long eventStart = 0)
    {
        DataPairManager.Instance.Init([KeyValuePair.Create("STARTSCREEN_CONFIG", schedule.Replace("\"", "\\\""))]);
        // A start of 0 means no event, and the empty list leaves the choice to the configuration.
        StartScreenSchedule.Update(eventStart > 0 ? [new StartScreenData { Theme = "garden", StartTime = eventStart, EndTime = 300 }] : []);
        SaveAndLoadProxy.Instance.Plain.Flush();
        Assert.Equal(theme, StartScreenSchedule.VisualAt(now).Theme);
    }

    [Fact]
    public void The_first_screen_changes_its_theme_when_the_new_pictures_are_ready()
    {
        var pictures = new TaskCompletionSource();
        // Created before the schedule is updated, so it starts without a theme and has to change
        // while it is shown.
        var screen = LoadingScreen.Instance;
        StartScreenSchedule.Update([new StartScreenData { Theme = "garden", EndTime = long.MaxValue }]);
        // The test holds this task open: until it is completed the screen must keep its old look,
        // even though the event has already been raised.
        Host.Preparing = pictures.Task;
        LoadEvents.OnGameEventsLoaded.Raise();
        Wait(0.5f);
        Assert.Equal("", screen.CurrentVisual.Theme);
        pictures.SetResult();
        Wait(0.1f);
        Assert.Equal("Garden", screen.CurrentVisual.Theme);
    }
}
