/*
 * Adds a side game that unlocks at level 3 and raises the level changes by hand: reaching level 3
 * must bring up the news, and reaching level 4 must not.
 */
using Quillfern.Game.Core.Events;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.SideGames;

public sealed class SideGameUnlocksTests : GameTest
{
    [Fact]
    public void A_game_is_announced_with_its_level_and_not_with_the_next()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        SideGame.All["marbles"] = new("marbles", "tower/card_lit", static () => { }) { Level = static () => 3 };
        try
        {
            UserEvents.OnLevelChanged.Raise(3, 2);
            Until(static () => PopupManager.Instance.IsAPopupOpen, "the news", 10);
            PutNewsAway();
            UserEvents.OnLevelChanged.Raise(4, 3);
            Wait(3);
            Assert.False(PopupManager.Instance.IsAPopupOpen);
        }
        finally
        {
            // The list is static, so the entry would otherwise outlive this test.
            SideGame.All.Remove("marbles");
        }
    }
}
