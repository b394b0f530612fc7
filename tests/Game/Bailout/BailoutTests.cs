using Quillfern.Game.Bailout;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Bailout;

public sealed class BailoutTests : GameTest
{
    private static FreeCurrencyManager House => FreeCurrencyManager.Instance;

    [Fact]
    public void A_player_who_gets_nothing_from_the_house_reads_why()
    {
        Begin(1_000);
        // The game doesn't know about these chips yet.
        SetChips(9_000);
        PopupManager.Instance.Show(new BailoutOffer(House.BailoutLimit));
        Click("ClaimButton");
        Until(() => ShowsKey("BAILOUT_STILL_RICH"), "the reason", 20);
        Click("OkButton");
        Assert.Equal(9_000, User.Chips);
    }

    [Fact]
    public void Help_is_offered_again_even_if_the_server_does_not_say_how_much_there_will_be()
    {
        Server.Faults.EditResult = static result => result.Remove("nextClaimAmount");
        Begin(1_000);
        _ = House.ClaimBailoutChips();
        Until(() => User.Chips == 6_000, "the help", 20);
        Assert.Equal(5_000, House.BailoutLimit);
    }

    /// <summary>The store is gone, or it is only away and comes back as soon as the help has opened.</summary>
    [Theory, AlsoOtherServer]
    [InlineData(404)]
    [InlineData(503)]
    public void A_player_without_chips_is_helped_once_after_the_log_in_even_if_the_store_does_not_answer(int status)
    {
        StartGame();
        SignIn();
        SetChips(1_000);
        Server.Switch($$"""{"switch":"error","path":"store/products","status":{{status}}}""");
        PopupEvents.OnPopupOpened.Add(OpenStore);
        StartGame();
        UntilLobby();
        Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "the help", 20);
        PopupManager.Instance.Top!.Dismiss();
        for (var i = 0; i < 20; i++)
        {
            Wait(0.5f);
            Assert.False(PopupManager.Instance.IsPopupOpen<BailoutPopup>());
            PopupManager.Instance.Top?.Dismiss();
        }
        PopupEvents.OnPopupOpened.Remove(OpenStore);

        void OpenStore(BasePopup popup)
        {
            if (popup is BailoutPopup) Server.Switch("""{"switch":"reset"}""");
        }
    }

    [Fact, AlsoOtherServer]
    public void While_the_help_counts_down_it_leads_to_chips_in_letters_and_to_a_game_for_the_last_chips()
    {
        Begin(1_000);
        _ = House.ClaimBailoutChips();
        Until(() => User.Chips == 6_000, "the help", 20);
        Return(2_000);
        PopupManager.Instance.Show(new BailoutOffer(House.BailoutLimit));
        Click("PlayMeanwhile");
        Until(() => PopupManager.Instance.IsPopupOpen<StartCashGamePopup>(), "the small table", 10);
        PopupManager.Instance.HideAllPopups(closeAll: true);

        PopupManager.Instance.Show(new BailoutOffer(House.BailoutLimit));
        Click("FreeChipsElsewhere");
        Click("TakeGiftButton");
        Until(() => User.Chips == 7_000, "the gift for the first evening", 20);
    }

    /// <param name="hasChipsElsewhere">Whether the player has too many chips at a second table to be helped by the house.</param>
    [Theory, AlsoOtherServer]
    [InlineData(false, "LeaveTable")]
    [InlineData(true, "InsteadButton")]
    public void A_player_who_has_lost_all_chips_at_a_table_and_can_buy_none_can_leave_it_and_is_helped(bool hasChipsElsewhere, string leave)
    {
        Begin(20_000);
        Server.Switch($$"""{"switch":"store","userId":{{User.UserID}},"cents":0}""");
        Return(20_000);
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0}""");
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":0}""");
        // Enough to stay above the limit for help after a few lost blinds.
        if (hasChipsElsewhere) SitDown(15_000);
        SitDown();
        var lost = GamesController.Instance.Active!;
        SetChips(900);
        Server.Switch($$"""{"switch":"hand","gameId":{{lost.GameId}},"stacks":[0,8000,8000]}""");
        Session.Instance.AutoPlayPoker = true;
        Until(() => lost.Table.IsUserBroke && Shows("Play on"), "the next buy-in", 60);
        // Servers that don't report the balance are asked for it by this request, and the lobby is there earlier.
        Server.Switch("""{"switch":"delay","path":"config/get-game-data","milliseconds":1500}""");
        Click("PlayButton");
        Click(leave);
        Until(() => lost.IsDestroyed, "the end of the table", 20);
        Assert.Equal(hasChipsElsewhere ? 1 : 0, GamesController.Instance.Games.Count);
        Assert.False(PopupManager.Instance.IsPopupOpen<StartCashGamePopup>());
        if (!hasChipsElsewhere) Until(() => PopupManager.Instance.IsPopupOpen<BailoutPopup>(), "the help", 20);
    }

    /// <summary>The server learns late that the player has left, and the new balance arrives even later.</summary>
    [Fact, AlsoOtherServer]
    public void Nobody_is_offered_help_while_their_chips_come_back_from_a_table()
    {
        Begin(20_000);
        SitDown(20_000);
        Until(() => User.Chips < 1_000, "the price of the seat", 10);
        Server.Switch("""{"switch":"error","path":"poker/leave-game","status":503}""");
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        GamesController.Instance.Active!.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene, "the lobby", 20);
        Wait(3);
        Server.Switch("""{"switch":"reset"}""");
        Server.Switch("""{"switch":"delay","path":"config/get-game-data","milliseconds":1500}""");
        Until(() =>
        {
            Assert.False(PopupManager.Instance.IsPopupOpen<BailoutPopup>());
            return User.Chips > 15_000;
        }, "the chips", 30);
    }

    private void SitDown(long buyIn = 5_000)
    {
        var before = GamesController.Instance.Games.Count;
        var table = TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 1001);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, buyIn));
        Until(
            () => GamesController.Instance is { Games: var games, Active: { Table.Seats.User: not null } shown }
                && games.Count > before && shown == games[^1],
            "the seat",
            20);
    }

    private void Begin(long chips)
    {
        StartGame();
        SignIn();
        Return(chips);
    }

    /// <summary>Starts the game again, with another number of chips.</summary>
    private void Return(long chips)
    {
        SetChips(chips);
        StartGame();
        UntilLobby();
        PutNewsAway();
    }

    private void SetChips(long chips) => Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":{{chips}}}""");
}
