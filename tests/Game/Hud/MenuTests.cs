using System.Numerics;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Shop;
using Quillfern.Game.Vault;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Hud;

public sealed class MenuTests : GameTest
{
    public MenuTests()
    {
        Server.Switch("""{"switch":"bots","perTable":8,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
    }

    private static PokerGame? Table => GamesController.Instance.Active as PokerGame;

    private static Tournament Cup => TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).First();

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(800, 1100)]
    public void A_table_with_a_cup_leads_to_the_shop_by_buttons_or_by_the_menu(int width, int height)
    {
        Stage.Resize(width, height);
        SitDown(Cup);
        // While the player waits for the others, their purse is there instead.
        Until(static () => Table!.Table.HasBegun, "the first hand", 30);
        var hasButtons = width > height;
        Until(() => hasButtons == Reachable("ToShopForChips") is not null, "the button for chips, if there is room", 5);
        Click("MenuButton");
        Until(() => Reachable("door") is not null, "the menu", 5);
        Assert.Equal(!hasButtons, Reachable("cart") is not null);
        if (!hasButtons) return;
        Click("CloseMenuButton");
        Click("ToShopForChips");
        Until(static () => PopupManager.Instance.IsPopupOpen<ShopPopup>(), "the shop", 10);
    }

    /// <summary>In the vault, the menu's button is beside the cross.</summary>
    [Theory]
    [InlineData(false, 1280, 720)]
    [InlineData(true, 800, 1100)]
    public void The_menu_hangs_from_the_button_that_was_pressed(bool isAtTable, int width, int height)
    {
        Stage.Resize(width, height);
        if (isAtTable) SitDown(TournamentManager.Instance.GetRecommendedCashGameTournament()!);
        OpenAndClose();
        Click("VaultButton");
        OpenAndClose();
        Assert.IsType<VaultPopup>(PopupManager.Instance.Top);

        void OpenAndClose()
        {
            Until(() => Reachable("MenuButton") is not null, "the button", 10);
            var place = PlaceOf("MenuButton");
            Click("MenuButton");
            Until(() => Reachable("CloseMenuButton") is not null, "the menu", 5);
            Assert.InRange(Vector2.Distance(place, PlaceOf("CloseMenuButton")), 0, 1);
            Click("CloseMenuButton");
        }
    }

    [Fact]
    public void The_longest_menu_stays_inside_the_window()
    {
        // It is longest in tall windows, for guests who have played a hand.
        Stage.Resize(1024, 768);
        SitDown(Cup);
        Until(() =>
        {
            Reachable("FoldButton")?.Press();
            return Table!.Table.LastHand is not null;
        }, "the first hand", 120);
        Click("MenuButton");
        Until(() => Reachable("door") is not null, "the menu", 5);
        Assert.Equal(12, HamburgerEntry.Groups.Sum(static group => group.Length));
        var exit = Reachable("door")!;
        Assert.InRange(exit.ToWorld(new(0, exit.Box.Bottom)).Y, -Stage.Screen.Canvas.Y / 2, 0);
    }

    private void SitDown(Tournament kind)
    {
        TableStarter.Instance.StartTournament(new TournamentRequest(kind, kind.Template.MinBuyInValue));
        Until(() => Table is { Table.Seats.User: not null } table && table.Tournament == kind, "the seat", 30);
    }
}
