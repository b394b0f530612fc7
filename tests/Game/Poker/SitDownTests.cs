using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Poker;

/// <summary>The real game and the real server, played by clicks.</summary>
public sealed class SitDownTests : GameTest
{
    public SitDownTests()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        UntilScene(SceneNames.MAIN_SCENE);
    }

    private static PokerGame? Table => GamesController.Instance.Active;

    [Fact]
    public void From_the_lobby_to_a_seat_a_raise_and_back_with_all_chips()
    {
        SitDown();
        Assert.Equal(50_000 - 2_000, User.Chips);
        Click("RaiseButton");
        Click("RaiseButton");
        Until(() => Table!.Table.Seats.User!.UserChips < 2_000, "the raise", 10);

        Click("LeaveButton");
        Click("YesButton");
        UntilScene(SceneNames.MAIN_SCENE);
        Assert.InRange(User.Chips, 48_000, 49_999);
    }

    private void SitDown()
    {
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => Table?.Table.Seats.User is not null, "a seat", 20);
    }
}
