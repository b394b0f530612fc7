using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Lessons;
using Quillfern.Server.Poker;

namespace Quillfern.Game.Tests.Lessons;

/// <summary>Each lesson has its own table on the server, for one player. The table must close when the player leaves.</summary>
public sealed class LeaveLessonTests : GameTest
{
    [Fact]
    public void Other_buttons_do_not_skip_a_lesson_and_the_player_can_leave_it_at_any_time()
    {
        BeginUntilCall();
        var chips = User.Chips;
        foreach (var wrong in (string[])["FoldButton", "RaiseButton"])
        {
            Until(() => Arrow is not null, "the arrow", 20);
            var arrow = Arrow!;
            var (lowest, highest) = (float.MaxValue, float.MinValue);
            var button = Stage.Root.Find<Button>().Single(button => button.Name == wrong && button.IsActiveInTree);
            ClickAt(Stage.Screen.ToPixels(button.ToWorld(button.Box.Centre)));
            for (var i = 0; i < 20; i++)
            {
                Wait(0.02f);
                (lowest, highest) = (Math.Min(lowest, arrow.Y), Math.Max(highest, arrow.Y));
            }
            Assert.True(highest - lowest > 20, $"The arrow hops by {highest - lowest} when {wrong} is pressed.");
            Assert.True(Table(static table => table.Seats.Humans.Single().Hand is HandPlayer { HasActed: false, HasFolded: false }));
        }

        // The player chooses another lesson from the list: the first table closes, and the next lesson gets its own.
        var first = Table(static table => table.Id);
        TutorialManager.Instance.ShowChapters();
        Click("Lesson2");
        Click("BeginLessonButton");
        Until(() => Shows("Which hand wins?"), "the second lesson", 60);
        Until(() => Server.Ask(static server => server.Floor.Tables.Count()) == 1, "the first table to close", 20);
        Assert.Equal((2, false), (Table(static table => table.Kind.Hand.Lesson), Table(static table => table.Id) == first));
        Assert.Single(GamesController.Instance.Games);

        TapUntil(() => Shows("If you forget it"), "the menu to be lit");
        Wait(0.5f);
        var menu = Stage.Root.Find<Pressable>().Single(static button => button is { Name: "MenuButton", IsActiveInTree: true });
        ClickAt(Stage.Screen.ToPixels(menu.ToWorld(menu.Box.Centre)));
        Until(() => Shows("Full house"), "the hands", 10);
        Key(Engine.Input.Key.Escape);
        Until(() => !Shows("Full house"), "the lesson", 10);
        Assert.True(Shows("If you forget it"));
        Click("LeaveLessonButton");
        Until(() => ShowsKey("LEAVE_TUTORIAL"), "the question", 5);
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 60);
        Until(() => !Server.Ask(static server => server.Floor.Tables.Any()), "the table to close", 20);
        Assert.Equal(chips, User.Chips);
    }

    [Fact]
    public void The_time_of_a_turn_does_not_run_out_while_the_player_reads()
    {
        // Other servers name the same time as at their usual tables.
        Server.Switch("""{"switch":"table","saloonId":2901,"userDecisionTime":5}""");
        BeginUntilCall();
        Wait(8);
        Assert.True(GamesController.Instance.Active!.Table.IsUserToAct);
    }

    [Fact]
    public void A_lesson_whose_table_does_not_answer_closes_at_once()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        TutorialManager.Instance.ShowChapters();
        Server.Switch("""{"switch":"hold","command":"initRoom"}""");
        Click("Lesson1");
        Click("BeginLessonButton");
        Until(static () => GamesController.Instance.Active is not null, "the table", 20);
        GamesController.Instance.Active!.RequestLeave();
        Wait(0.1f);
        Assert.Empty(GamesController.Instance.Games);
        Until(() => !Server.Ask(static server => server.Floor.Tables.Any()), "the table to close on the server", 20);
    }

    [Fact]
    public void A_player_who_loses_the_line_starts_their_lesson_again_and_has_learnt_nothing_yet()
    {
        BeginUntilCall();
        var first = Table(static table => table.Id);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() =>
        {
            // The last table stays in sight until the players at the next one are known.
            Assert.Contains(Stage.Root.Find<TableView>(), static table => table is { IsInSight: true, UserSeat: not null });
            return Shows("Welcome to my table");
        }, "the first words", 60);
        Until(() => Server.Ask(static server => server.Floor.Tables.Count()) == 1, "the end of the first table", 20);
        Assert.NotEqual(first, Table(static table => table.Id));
        Assert.DoesNotContain(TutorialManager.Instance.Chapters, TutorialManager.Instance.HasLearnt);
        TapUntil(() => Reachable("CallButton") is not null, "the first decision");
    }

    [Fact]
    public void A_lesson_whose_table_counts_as_running_from_the_start_begins_only_once()
    {
        Server.Faults.EditMessage = static (command, message) =>
        {
            if (command == TableCommands.INIT_ROOM && message.Object("initRoomData") is { } room) (room["tourneyStarted"], room["isTutorial"]) = (true, false);
            return message;
        };
        var tables = 0;
        GamesControllerEvents.OnGameStarted.Add(_ => tables++);
        BeginUntilCall();
        Assert.Equal(1, tables);
    }

    [Fact]
    public void A_lesson_whose_server_demands_a_buy_in_can_be_joined()
    {
        Server.Switch("""{"switch":"table","saloonId":2901,"minBuyInValue":500,"maxBuyInValue":500}""");
        BeginUntilCall();
    }

    /// <summary>The second lesson shows the villagers' cards as soon as they have been dealt.</summary>
    [Fact]
    public void A_lesson_can_end_while_its_cards_are_dealt()
    {
        Begin("Lesson2");
        Until(() => Shows("Which hand wins?"), "the first words", 60);
        Wait(2);
        Key(Engine.Input.Key.Enter);
        Until(static () => GamesController.Instance.Active is PokerGame { Table.Seats.User.HasCards: true }, "the cards", 20);
        _ = GamesController.Instance.Active!.LeaveAtOnce();
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
    }

    [Fact]
    public void A_player_who_loses_the_line_after_the_last_card_has_learnt_the_lesson()
    {
        BeginUntilCall();
        Until(() =>
        {
            if (Reachable("RaiseButton") is not null) Click("RaiseButton");
            else if (Reachable("CallButton") is not null) Click("CallButton");
            else TapAside();
            return Server.Ask(static server => server.Database.Number($"SELECT count(*) FROM lesson_learnt")) == 1;
        }, "the end of the hand", 200);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => Reachable("NextLessonButton") is not null, "the end of the lesson", 60);
        Assert.True(TutorialManager.Instance.HasLearnt(TutorialManager.Instance.Chapters[0]));
        Assert.False(Shows("another hand won"));
    }

    [Fact]
    public void A_lesson_that_ends_with_its_server_is_started_again()
    {
        BeginUntilCall();
        Server.Stop();
        Server.Start();
        Until(() => Shows("Something interrupted us"), "what has happened", 60);
        Until(() => SceneName == SceneNames.MAIN_SCENE, "the lobby", 20);
        Click("OkButton");
        Until(() => Shows("Welcome to my table"), "the first words", 60);
    }

    [Fact]
    public void A_player_who_has_logged_out_in_a_lesson_is_told_so_and_led_back_to_the_lessons()
    {
        BeginUntilCall();
        Session.Instance.Logout();
        Until(() => Reachable("PlayAsGuestButton") is not null, "the log-in", 30);
        Until(() => Table(static table => table.Seats.Humans.All(static seat => seat.Line is null)), "the end of his line", 20);
        Server.Switch("""{"switch":"clock","forwardSeconds":200}""");
        Until(() => !Server.Ask(static server => server.Floor.Tables.Any()), "the end of the lesson", 20);
        Click("PlayAsGuestButton");
        Until(() => Shows("in the middle of a lesson"), "what has become of it", 60);
        Click("OkButton");
        Until(() => Reachable("Lesson1") is not null, "the lessons", 20);
    }

    /// <summary>Plays the lesson until the middle of the first round, where the player is asked to call.</summary>
    private void BeginUntilCall()
    {
        Begin("Lesson1");
        TapUntil(() => Reachable("CallButton") is not null, "the first decision");
    }

    private void Begin(string lesson)
    {
        StartGame();
        SignIn();
        PutNewsAway();
        TutorialManager.Instance.ShowChapters();
        Click(lesson);
        Click("BeginLessonButton");
    }

    /// <summary>Clicks on an empty place again and again, which continues the lesson, until the condition is true.</summary>
    private void TapUntil(Func<bool> isThere, string what) => Until(() =>
    {
        if (isThere()) return true;
        TapAside();
        return false;
    }, what, 100);

    private void TapAside()
    {
        ClickAt(Stage.Screen.ToPixels(new(0, -520)));
        Wait(0.8f);
    }

    private Image? Arrow => Stage.Root.Find<Image>().SingleOrDefault(static image => image is { Name: "LessonArrow", IsActiveInTree: true });

    /// <summary>Asks the server something about its only table.</summary>
    private T Table<T>(Func<LessonTable, T> question) => Server.Ask(server => question(Assert.IsType<LessonTable>(Assert.Single(server.Floor.Tables))));
}
