using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Leagues;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tests.Support;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Tests.Leagues;

public sealed class LeagueTests : GameTest
{
    private const int WEEK = 7 * 86_400;

    public LeagueTests()
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7,"speed":5}""");
        StartGame();
        SignIn();
    }

    private static LeaguesData Data => LeagueManager.Instance.Data;

    [Fact]
    public void The_tenth_hand_brings_a_rank_which_table_and_lobby_show()
    {
        Assert.True(Shows("First hands"));
        Stand(""" "handsPlayed":9 """);
        SitDown();
        Until(() => Reachable("FoldButton") is not null, "the own turn", 20);
        Click("FoldButton");
        Until(() => Shows("Hand 10 of 10"), "the last of the first hands", 30);
        Until(() => Shows("Your first rank") && Shows("Copper I"), "the banner", 10);
        Assert.Equal(new LeaguePlace(0, 0), Data.Place);

        Click("LeaveButton");
        Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
        Assert.True(Shows("Copper I"));
    }

    [Fact]
    public void A_week_below_the_checkpoint_ends_one_rank_lower_with_one_question()
    {
        Stand(""" "leagueIndex":1,"rankIndex":0,"points":3 """);
        StartGame();
        UntilLobby();
        Assert.True(Shows("Bronze I"));

        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{WEEK + 5}}}""");
        // As the next answer would tell it.
        TimeManager.Instance.ServerTime += 1000.0 * (WEEK + 5);
        var answers = 0;
        LeagueEvents.OnLeagueUpdated += _ => answers++;
        Until(() => Shows("Copper III"), "the fall", 10);
        Wait(5);
        Assert.InRange(LeagueManager.Instance.LeagueTimeLeft, WEEK - 60, WEEK);
        Assert.Equal(1, answers);
    }

    private void Stand(string place) => Server.Switch($$"""{"switch":"league","userId":1001,{{place}}}""");

    private void SitDown()
    {
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
    }
}
