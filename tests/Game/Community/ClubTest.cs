using Quillfern.Game.CatchingUp;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Community;

/// <summary>The base of tests whose player has the level that clubs require.</summary>
public abstract class ClubTest : GameTest
{
    protected void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6}""");
        CatchUpManager.Instance.Ask();
        // The board and the clubs announce what this level opens, and their windows would cover the lobby.
        Until(() => PopupManager.Instance.IsAPopupOpen, "word from the board", 20);
        PutNewsAway();
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
    }

    protected void Choose(string slider, int option) => Stage.Root.Find<OptionsSlider>().Single(found => found.Name == slider).SetAsSelected(option);
}
