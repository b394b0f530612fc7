using Quillfern.Game.ChipStatus;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Profile;

public sealed class ChipStatusTests : GameTest
{
    [Fact]
    public void A_purse_that_has_grown_is_celebrated_once_when_nothing_else_is_open()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        PopupManager.Instance.Show(new MessagePopupParams { Title = "Something", Message = "else" });
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"chips","value":600000}""");
        Wait(4);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Until(() => Shows("It holds 500K chips or more."), "the purse", 20);
        Click("OnwardButton");
        Wait(5);
        Assert.False(PopupManager.Instance.IsAPopupOpen);
        // It isn't news any more at the next start.
        StartGame();
        UntilLobby();
        PutNewsAway();
        Assert.Equal(500_000, ChipStatusManager.Instance.CurrentClientChipStatus?.MinimumChipAmount);
        Assert.False(PopupManager.Instance.IsPopupOpen<ChipStatusChangePopup>());
    }
}
