using System.Numerics;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.CatchingUp;

/// <summary>Tests how a game that stays open begins a new day.</summary>
public sealed class NewDayTests : GameTest
{
    private const string A_LINE = "Dear Ada, I have";

    private float m_Along = 700;

    public NewDayTests()
    {
        StartGame();
        SignIn();
        // From here on, events, news and letters come on the days that the server has planned.
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":4}""");
        Server.Switch("""{"switch":"plan"}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
    }

    private long LogIns => Server.Ask(server => server.Database.Number($"SELECT login_count FROM account WHERE id = {User.UserID}"));

    [Fact]
    public void The_new_day_begins_when_the_player_is_back_and_pauses_and_the_lobby_looks_as_after_a_start()
    {
        MessagingManager.Instance.GetChat(77, Channel.Private).Draft = A_LINE;
        var before = LogIns;
        PassDays(10);
        Wait(15);
        // A player who is on the way to a button isn't interrupted.
        for (var i = 0; i < 12; i++)
        {
            MoveMouse();
            Wait(1);
        }
        Assert.Equal((before, SceneNames.MAIN_SCENE), (LogIns, SceneName));

        var restarts = 0;
        Log.Written.Add(Count);
        Rest();
        UntilLobby();
        Log.Written.Remove(Count);
        Assert.Equal(1, restarts);
        Assert.Equal((before + 1, A_LINE), (LogIns, MessagingManager.Instance.GetChat(77, Channel.Private).Draft));
        PutNewsAway();
        // Letters and friends are loaded after the server's latest answer.
        Until(() => OnScreen.FaultsIn(Server.Ledger(User.UserID)).Length == 0, "what the server says", 10);
        var seen = Lobby();
        Assert.Contains("Blackjack", seen);
        MoveMouse();
        Wait(15);
        Assert.Equal((before + 1, SceneNames.MAIN_SCENE), (LogIns, SceneName));

        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.Equal(Lobby(), seen);

        void Count(LogLine line) => restarts += line.Text.StartsWith("The game restarts", StringComparison.Ordinal) ? 1 : 0;
    }

    [Fact]
    public void The_new_day_does_not_begin_under_an_open_window_or_after_another_log_in()
    {
        var before = LogIns;
        PassDays(1);
        PopupManager.Instance.Show(new MessagePopupParams { Title = "A", Message = "B" });
        MoveMouse();
        Wait(15);
        Assert.Equal(before, LogIns);

        PopupManager.Instance.HideAllPopups(closeAll: true);
        Server.Ask(server => server.Accounts.Open((int)User.UserID));
        Wait(1);
        MoveMouse();
        Until(() => PopupManager.Instance.IsAPopupOpen, "word of the other log-in", 15);
        Wait(1);
        Assert.Equal(before + 1, LogIns);
    }

    [Theory]
    [InlineData("""{"switch":"error","path":"user/catch-up","status":404}""")]
    [InlineData("""{"switch":"answer","path":"user/catch-up","results":[]}""")]
    public void The_new_day_also_begins_on_a_server_that_cannot_be_asked_for_the_players_state(string answer)
    {
        var before = LogIns;
        Server.Switch(answer);
        PassDays(1);
        Rest();
        Until(() => LogIns == before + 1, "the new log-in", 20);
    }

    [Fact]
    public void A_player_who_comes_from_a_table_finds_the_new_day_in_the_lobby()
    {
        var before = LogIns;
        SitDownAt(new(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        PassDays(1);
        MoveMouse();
        Assert.Equal(before, LogIns);
        GamesController.Instance.Active!.RequestLeave();
        Until(() => LogIns == before + 1, "the new log-in", 10);
        UntilLobby();
    }

    [Fact]
    public void The_new_day_waits_for_the_end_of_a_series_of_dice_rolls()
    {
        var (before, dice) = (LogIns, LuckyDiceManager.Instance);
        Until(() => dice.Config is not null, "the rules", 60);
        PassDays(1);
        dice.Game.Play([new() { index = 2, chips = [new() { value = 200, amount = 1 }] }], isFree: false, 50);
        MoveMouse();
        Wait(15);
        Assert.Equal((before, SceneNames.MAIN_SCENE), (LogIns, SceneName));

        dice.Game.Stop();
        Until(() => !dice.Game.IsBusy, "the end of the last roll", 20);
        Rest();
        Until(() => LogIns == before + 1, "the new log-in", 20);
    }

    [Fact]
    public void The_old_lobby_gets_no_letter_and_keeps_the_player_s_league_until_it_has_faded()
    {
        PassDays(1);
        Server.Switch($$"""{"switch":"notice","userId":{{User.UserID}},"notification":{"type":"team_declined","userParams":{"team_name":"Hedge Club"} } }""");
        Until(() => LetterBox.Instance.Letters.Any(static letter => letter.Title.ToString() == "Hedge Club"), "the letter", 10);
        Wait(15);
        Assert.False(Shows("Hedge Club"));
        MoveMouse();
        Until(() =>
        {
            Assert.False(Shows("Your poker hands count"));
            return SceneName != SceneNames.MAIN_SCENE;
        }, "the new log-in", 20);
        UntilLobby();
        PutNewsAway();
        Until(() => Shows("Hedge Club"), "the letter in the new lobby", 30);
    }

    /// <summary>What was free at the log-in would otherwise seem to lie ahead.</summary>
    [Fact]
    public void The_game_restarts_when_the_clock_has_been_set_back_to_before_the_log_in()
    {
        var before = LogIns;
        PassDays(-1);
        MoveMouse();
        Until(() => LogIns == before + 1, "the new log-in", 20);
        UntilLobby();
        MoveMouse();
        Wait(15);
        Assert.Equal(before + 1, LogIns);
    }

    /// <summary>Moves the clock. Any answer then carries the new time to the game.</summary>
    private void PassDays(int days)
    {
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * 86_400}}}""");
        var reply = ExternalCommunicationManager.Instance.Call("user/get-friend-list");
        Until(() => reply.IsCompleted && !IsAsking, "the time", 20);
        PutNewsAway();
    }

    /// <summary>Lets the player move the mouse once more and then pause, until the game restarts.</summary>
    private void Rest()
    {
        MoveMouse();
        Until(() => SceneName != SceneNames.MAIN_SCENE, "the restart", 20);
    }

    private void MoveMouse()
    {
        Stage.Pointer.Post(new InputEvent(InputKind.Move, new Vector2(m_Along += 20, 12)));
        Stage.Step();
    }

    /// <summary>
    /// Lists all texts in the lobby, except countdowns and the cards of games: an event may move its table to the top of these cards.
    /// </summary>
    private string Lobby() => string.Join(" | ", Stage.Root.Find<Label>().Except(Stage.Root.Find<HubSelector>().Single().Find<Label>())
        // Balloons appear only for a moment.
        .Except(Stage.Root.Find<TipBalloon>().SelectMany(static balloon => balloon.Find<Label>()))
        .Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 })
        .Select(static label => label.Shown).Where(static text => !text.Contains(':', StringComparison.Ordinal)).Order());
}
