using Quillfern.Engine.Ui;
using Quillfern.Game.Cheats;
using Quillfern.Game.Missions;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Vault;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Cheats;

public sealed class CheatTests : GameTest
{
    [Fact]
    public void Only_developers_named_by_the_server_see_the_cheats_and_no_cheat_gives_chips()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show<SettingsPopup>();
        Wait(1);
        Assert.Null(Stage.Root.Find("SHOW_CHEATS"));
        PopupManager.Instance.Show<CheatPopup>();
        PopupManager.Instance.Show<MissionCollectionDebug>();
        Wait(1);
        Assert.Null(Stage.Root.Find("CheatPanel"));
        Assert.Null(Stage.Root.Find("DebugText"));

        Server.Stop();
        File.WriteAllText(Path.Combine(Server.Folder, "settings.json"), $$"""{"developers":[{{User.UserID}}]}""");
        Server.Start();
        StartGame();
        UntilLobby();
        Assert.True(User.Developer);
        var chips = User.Chips;
        foreach (var cheat in Cheat.All)
        {
            PopupManager.Instance.Show<CheatPopup>();
            Wait(0.5f);
            cheat.Action();
            Wait(4);
            PopupManager.Instance.HideAllPopups(closeAll: true);
        }
        PopupManager.Instance.Show<VaultPopup>();
        Wait(1);
        Assert.NotNull(Stage.Root.Find("VaultDebug"));
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PopupManager.Instance.Show<MissionCollectionDebug>();
        Wait(2);
        var text = (Label)Stage.Root.Find("DebugText")!;
        Assert.DoesNotContain("claimed", text.Shown, StringComparison.Ordinal);
        ClickLink(text, "tab_daily");
        Wait(0.1f);
        Assert.True(text.Shown.Contains($"0 of {MissionCollectionManager.Instance.Daily.Missions.Count} claimed", StringComparison.Ordinal), text.Shown);
        Assert.Equal((true, true), (Session.Instance.AutoPlayPoker, DebugLogWindow.IsShown));
        Assert.Equal((chips, chips), (User.Chips, Server.Ask(server => server.Accounts.Get((int)User.UserID).Chips)));

        // After a restart, another player may use the game, who must not have these tools.
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Assert.Equal((false, false), (Session.Instance.AutoPlayPoker, DebugLogWindow.IsShown));

        var cash = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(cash, cash.MinBuyin));
        Until(static () => GamesController.Instance.Active is PokerGame { Table.Seats.User: not null }, "a seat", 60);
        Wait(2);
        Press("User On Fire");
        Press("User Chip Leader");
        Assert.Equal((true, true), (Shown("OnFire"), Shown("ChipLeader")));
        Press("Remove all Poker States");
        Assert.Equal((false, false), (Shown("OnFire"), Shown("ChipLeader")));

        PopupManager.Instance.Show<CheatPopup>();
        Until(() => Shows("Social connection: online"), "the connection", 20);
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => Shows("Social connection: offline"), "its loss", 20);
        Until(() => Shows("Social connection: online"), "its return", 30);
    }

    private static void Press(string cheat) => Cheat.All.Single(one => one.Name == cheat).Action();

    /// <summary>Whether an image with this name is visible.</summary>
    private bool Shown(string mark) => Stage.Root.Find<Image>().Any(image => image.Name == mark && image.IsActiveInTree);

    [Fact]
    public void A_transparent_cheat_panel_lets_presses_through_until_Escape_shows_it_again()
    {
        UserManager.Instance.Information.Developer = true;
        PopupManager.Instance.Show<CheatPopup>();
        Wait(0.5f);
        var panel = Stage.Root.Find("CheatPanel")!;
        var place = panel.ToWorld(panel.Box.Centre);
        Assert.NotNull(Stage.At(place));
        ((Slider)Stage.Root.Find("Opacity")!).Value = 0;
        Wait(0.1f);
        Assert.Null(Stage.At(place));
        Stage.Keyboard.Escape();
        Wait(0.1f);
        Assert.NotNull(Stage.At(place));
    }
}
