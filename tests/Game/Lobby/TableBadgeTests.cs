using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Lobby;

public sealed class TableBadgeTests : GameTest
{
    [Fact]
    public void A_table_where_more_counts_says_so_until_it_is_over()
    {
        Server.Switch("""{"switch":"tableOfTheDay","saloonId":1001,"seconds":3600}""");
        StartGame();
        SignIn();
        Assert.True(Shows("2× · 00:59"));
        Click("PlayButton");
        Until(() => Reachable("SelectButton") is not null, "the choice of tables", 5);
        Assert.True(Shows("2× · 00:59"));

        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        StartGame();
        UntilLobby();
        Assert.False(Shows("2× ·"));
    }

    [Fact]
    public void The_table_of_an_event_shows_how_long_it_stands_there()
    {
        Server.Switch("""{"switch":"event","kind":"pokerParty","startsIn":0,"seconds":3600}""");
        StartGame();
        SignIn();
        Assert.True(Shows("00:59"));
        Assert.True(Shows("Instead of “Brass Lantern”"));
        Click("PlaySitNGoButton");
        Until(() => Shows("58,000"), "the party", 5);
        Server.Switch("""{"switch":"clock","forwardSeconds":3605}""");
        Until(() => !Shows("58,000"), "its end", 20);
    }
}
