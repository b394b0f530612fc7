/*
 * Plays at a table twice and checks that the words about the board come after the first return to
 * the lobby, leave by themselves, and stay away after the second.
 */
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Boardwalk;

public sealed class FirstCallTests : GameTest
{
    [Fact]
    public void A_player_who_has_never_rolled_dice_is_told_once_about_the_board_after_a_table()
    {
        Server.Switch("""{"switch":"bots","perTable":0}""");
        StartGame();
        SignIn();
        PutNewsAway();
        Assert.False(IsTold());
        PlayAndComeBack();
        Until(IsTold, "the words about the board", 3);
        Until(() => !IsTold(), "their end", 10);
        PlayAndComeBack();
        Wait(2);
        Assert.False(IsTold());

        bool IsTold() => ShowsKey("TIP_BOARDWALK_EXPLANATION");
    }

    private void PlayAndComeBack()
    {
        Click("PlayButton");
        Click("SelectButton");
        Click("PlayButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "a seat", 20);
        Click("LeaveButton");
        Wait(0.5f);
        // Leaving may bring up a question, which gets half a second to appear and is answered only
        // if it did.
        if (Reachable("YesButton") is not null) Click("YesButton");
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
    }
}
