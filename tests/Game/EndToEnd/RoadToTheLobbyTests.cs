using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class RoadToTheLobbyTests : GameTest
{
    [Fact]
    public void A_new_player_agrees_logs_in_and_reaches_the_lobby_and_next_time_only_waits()
    {
        StartGame();
        SignIn();
        var id = User.UserID;
        Assert.Equal(50_000, User.Chips);

        StartGame();
        UntilLobby();
        Assert.Equal(id, User.UserID);
    }

    [Fact]
    public void A_player_who_logs_out_and_plays_as_guest_again_is_the_same_player()
    {
        StartGame();
        SignIn();
        var (id, chips) = (User.UserID, User.Chips);

        PopupManager.Instance.Show<SettingsPopup>();
        Click("LOGOUT");
        Click("YesButton");
        Until(() => SceneName == SceneNames.START_SCENE, "the start screen", 10);
        Assert.Equal(-1, User.UserID);
        Click("PlayAsGuestButton");
        UntilLobby();
        Assert.Equal((id, chips), (User.UserID, User.Chips));
    }

    [Fact]
    public void Music_that_was_switched_off_stays_off()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show<SettingsPopup>();
        Click("MUSICSwitch");
        StartGame();
        UntilLobby();
        Assert.Equal((false, true), (SoundManager.Instance.MusicEnabled, SoundManager.Instance.SFXEnabled));
    }

    [Fact]
    public void A_theme_set_by_the_server_is_shown_at_once_and_from_the_first_frame_of_the_next_start()
    {
        // The theme depends on the device's clock. The event lasts so long that it runs by this clock and by the server's.
        Server.Switch("""{"switch":"event","kind":"dynamicLoader","startsIn":-500000000,"seconds":1000000000}""");
        StartGame();
        Assert.Equal("", LoadingScreen.Instance.CurrentVisual.Theme);
        SignIn();
        Assert.Equal("Garden", LoadingScreen.Instance.CurrentVisual.Theme);
        StartGame();
        Assert.Equal("Garden", LoadingScreen.Instance.CurrentVisual.Theme);
    }

    [Fact]
    public void A_restart_in_the_middle_of_the_loading_begins_it_from_nothing()
    {
        var told = new List<int>();
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        Until(static () => LoadManager.Instance.Percentage > 45, "the first items", 10);
        ApplicationManager.Instance.RestartGame();
        LoadEvents.OnLoadPercentageUpdated.Add(told.Add);
        UntilLobby();
        LoadEvents.OnLoadPercentageUpdated.Remove(told.Add);
        Assert.Equal(15, told.First(static percentage => percentage > 0));
    }

    [Fact]
    public void A_restart_in_the_last_moment_before_the_lobby_is_seen_shows_it_only_after_the_log_in()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby behind the logo", 10);
        Wait(1.6f);
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Assert.True(User.UserID > 0);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }

    [Fact]
    public void A_restart_while_two_tables_are_joined_again_still_leads_back_to_both()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        for (var open = 1; open <= 2; open++)
        {
            TableStarter.Instance.StartTournament(new TournamentRequest(table, 5_000));
            Until(() => GamesController.Instance.Games.Count(static game => game.Table.Seats.User is not null) == open, "the seat", 30);
        }
        for (var i = 0; i < 2; i++)
        {
            ApplicationManager.Instance.RestartGame();
            Until(() => SceneName == SceneNames.START_SCENE, "the start", 20);
            Until(() => SceneName == SceneNames.POKER_SCENE, "the scene of the tables", 30);
        }
        Until(() => GamesController.Instance.Games.Count == 2, "both tables", 10);
        foreach (var game in GamesController.Instance.Games.ToArray()) game.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 30);
    }

    [Fact]
    public void Restarts_inside_the_game_leak_no_memory()
    {
        StartGame();
        SignIn();
        var after = new List<long>();
        for (var i = 0; i < 20; i++)
        {
            ApplicationManager.Instance.RestartGame();
            UntilLobby();
            after.Add(GC.GetTotalMemory(forceFullCollection: true));
        }
        Assert.InRange(after[15..].Min(), 0, after[5..15].Min() * 1.1);
    }
}
