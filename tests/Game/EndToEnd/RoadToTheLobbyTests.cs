using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class RoadToTheLobbyTests : GameTest
{
    [Fact]
    public void A_new_player_agrees_signs_in_and_stands_in_the_lobby_and_next_time_he_only_waits()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        UntilScene(SceneNames.MAIN_SCENE);
        var id = User.UserID;
        Assert.Equal(50_000, User.Chips);

        StartGame();
        UntilScene(SceneNames.MAIN_SCENE);
        Assert.Equal(id, User.UserID);
    }
}
