using Quillfern.Game.Hud.Places;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Tests.Hud;

public sealed class WayTests : GameTest
{
    [Fact]
    public void Each_game_that_missions_are_about_can_be_reached_from_them()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":10,"chips":500000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
        foreach (var game in MissionGroupType.All)
        {
            Until(() => Ways.To(game.Way) is { Closed: null }, game.Way, 60);
            Ways.To(game.Way)!.Go();
            Until(static () => PopupManager.Instance.IsAPopupOpen, $"what {game.Way} leads to", 20);
            Wait(1);
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Wait(1);
        }
        Assert.Null(Ways.To("show_nothing"));
    }
}
