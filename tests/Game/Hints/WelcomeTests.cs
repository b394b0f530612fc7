using Quillfern.Game.Boardwalk;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Hints;

public sealed class WelcomeTests : GameTest
{
    [Fact]
    public void A_new_player_gets_their_first_chips_once_however_often_they_are_interrupted()
    {
        Server.Switch("""{"switch":"welcome","on":true}""");
        var atFirstSight = (Cards: 1f, Foot: 1f);
        LoadEvents.OnMainFadeOutCompleted.Add(Look);
        StartGame();
        SignIn();
        LoadEvents.OnMainFadeOutCompleted.Remove(Look);
        Assert.Equal((0, 0), atFirstSight);
        var first = User.Chips;
        Assert.True(first > 0);
        Assert.Equal(0, Wallet.Instance.ShownChips);
        Click("ThankYouButton");
        // The counter rises only when the chips land on it.
        Wait(0.5f);
        Assert.Equal(0, Wallet.Instance.ShownChips);
        Until(() => Wallet.Instance.ShownChips == first, "his chips on the counter", 30);
        Until(IsWaiting, "the second tip", 30);

        // The game is killed before the player has read the welcome.
        StartGame();
        UntilLobby();
        Assert.Equal((first, 0), (User.Chips, Wallet.Instance.ShownChips));
        Assert.Null(Reachable("PlayButton"));
        Click("ThankYouButton");
        Until(IsWaiting, "the second tip", 30);
        GoOn();
        Click("SecondButton");
        Until(() => !PopupManager.Instance.IsAPopupOpen && !ExternalCommunicationManager.Instance.IsBusy, "the lobby alone", 30);
        Assert.Equal((first, first), (User.Chips, Wallet.Instance.ShownChips));
        Until(() => LobbyNow() == (1, 1), "all of the lobby", 5);
        Click("PlayButton");

        StartGame();
        UntilLobby();
        Assert.Equal(first, Wallet.Instance.ShownChips);
        Assert.False(PopupManager.Instance.IsPopupOpen<TipPopup>());

        bool IsWaiting() => Shows("Sit down where");
        void Look() => atFirstSight = LobbyNow();
        (float, float) LobbyNow() => (Stage.Root.Find<HubSelector>().Single().Alpha, Stage.Root.Find<BoardwalkHUDButton>().Single().Parent!.Alpha);
    }

    /// <summary>Reads a speech: the first press shows the whole text, the second continues.</summary>
    private void GoOn()
    {
        while (Shows("Sit down where"))
        {
            Key(Engine.Input.Key.Space);
            Wait(0.3f);
        }
    }
}
