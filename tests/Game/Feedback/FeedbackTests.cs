using Quillfern.Engine.Ui;
using Quillfern.Game.Feedback;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Feedback;

public sealed class FeedbackTests : GameTest
{
    private const int DAY = 86_400;

    public FeedbackTests()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"account","userId":1001,"level":5}""");
    }

    private static bool IsAsked => PopupManager.Instance.IsPopupOpen<FeedbackPopup>();
    private static bool HasUnsent => SaveAndLoadProxy.Instance.HasKey("orvanesoft.core.gameanalytics.eventcache");

    [Fact]
    public void A_player_who_wins_is_asked_after_a_day_and_once_they_have_answered_never_again()
    {
        PlayAndWin();
        Assert.False(IsAsked);

        ComeBackAfter(days: 2);
        PlayAndWin();
        Until(() => IsAsked, "the question", 5);
        Click("NoButton");
        Until(() => Stage.Root.Find<TextField>().Any(), "the form", 5);
        Stage.Root.Find<TextField>().Single().Value = "More hedgehogs";
        Click("SendButton");
        Until(() => Shows("kept in this file"), "the thanks", 10);
        Assert.EndsWith("More hedgehogs\n", File.ReadAllText(Path.Combine(Host.DataFolder, "feedback.txt")), StringComparison.Ordinal);
        Click("OkButton");

        ComeBackAfter(days: 2);
        PlayAndWin();
        Assert.False(IsAsked);
    }

    [Fact]
    public void A_player_who_only_closes_the_question_is_asked_twice()
    {
        var asked = 0;
        for (var i = 0; i < 3; i++)
        {
            ComeBackAfter(days: 2);
            Until(() => !HasUnsent, "the server to take what he clicked", 5);
            PlayAndWin();
            if (!IsAsked) continue;
            asked++;
            Click("CloseButton");
            Assert.True(HasUnsent);
        }
        Assert.Equal(2, asked);
    }

    [Fact]
    public void A_player_who_loses_is_not_asked_though_their_line_was_cut_at_the_table()
    {
        ComeBackAfter(days: 2);
        SitDown();
        LoseConnection();
        LeaveWith(User.Chips - 1000);
        Assert.False(IsAsked);
    }

    /// <summary>When the player sits down at the second table, the purse lacks the chips that are at the first one.</summary>
    [Fact]
    public void A_player_who_has_lost_at_two_tables_is_not_asked()
    {
        ComeBackAfter(days: 2);
        var before = User.Chips;
        SitDown();
        var first = GamesController.Instance.Active!;
        Click("AddTable");
        Click($"Play {first.Tournament.Uid} {first.Tournament.MinBuyin}");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active is { Table.Seats.User: not null } now && now != first, "a second seat", 20);
        Leave();
        Until(() => GamesController.Instance.Active == first, "the first table", 20);
        LeaveWith(before - first.BuyIn - 2_000);
        Assert.InRange(User.Chips, before - first.BuyIn, before - 1);
        Assert.False(IsAsked);
    }

    [Fact]
    public void Players_can_write_down_their_opinion_from_the_settings_at_a_table()
    {
        SitDown();
        Click("MenuButton");
        Click("gear");
        Click("CONTACT_US");
        Fill("Words", "Longer evenings");
        Click("SendButton");
        Until(() => Shows("kept in this file"), "the thanks", 10);
        Assert.EndsWith("Longer evenings\n", File.ReadAllText(Path.Combine(Host.DataFolder, "feedback.txt")), StringComparison.Ordinal);
    }

    private void ComeBackAfter(int days)
    {
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{days * DAY}}}""");
        StartGame();
        UntilLobby();
    }

    /// <summary>Plays at a table and comes back with more chips than before.</summary>
    private void PlayAndWin()
    {
        SitDown();
        LeaveWith(User.Chips + 10_000);
    }

    private void SitDown()
    {
        // When days have passed, new windows open by themselves in the lobby.
        PutNewsAway();
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
    }

    private void LeaveWith(long chips)
    {
        Server.Switch($$"""{"switch":"account","userId":1001,"chips":{{chips}}}""");
        Leave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
        Wait(0.5f);
    }

    private void Leave()
    {
        Click("LeaveButton");
        Click("YesButton");
    }
}
