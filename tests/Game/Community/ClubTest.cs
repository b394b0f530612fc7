using Quillfern.Game.CatchingUp;
using Quillfern.Game.Social;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Community;

/// <summary>A player of the level at which clubs begin.</summary>
public abstract class ClubTest : GameTest
{
    protected void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":6}""");
        CatchUpManager.Instance.Ask();
        // The board and the clubs tell what they have for this level, which would lie over the lobby.
        Until(() => PopupManager.Instance.IsAPopupOpen, "word from the board", 20);
        PutNewsAway();
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
    }
}
