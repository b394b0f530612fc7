using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Members;

public sealed class LeavingCostTests : GameTest
{
    private const string BET = "What you have bet stays in the pot. Your other chips are safe.", CUP = "Your buy-in isn't refunded.";

    private bool m_IsHost = true;

    protected override BaseConfig Config => Server.Config with { IsHost = m_IsHost };

    /// <summary>
    /// Quitting also ends the game's own server, so a cup there pauses, but its hand is played to the end. On another server, the cup goes on.
    /// </summary>
    [Theory]
    [InlineData(1001, true, BET, BET)]
    [InlineData(2001, true, CUP, BET)]
    [InlineData(2001, false, CUP, "until you're back, you check or fold")]
    public void Every_way_that_leads_away_from_a_table_says_first_what_that_costs(int saloon, bool isHost, string cost, string quitting)
    {
        m_IsHost = isHost;
        StartGame();
        SignIn();
        // There are only two players at the cash table, so that each of them has posted a blind.
        SitDown(saloon, bots: saloon == 1001 ? 1 : 4);
        Until(static () =>
        {
            // The game calls for the player until they have a bet.
            var hasBet = GamesController.Instance.Active?.Table.HasUserBet == true;
            Session.Instance.AutoPlayPoker = !hasBet;
            return hasBet && GamesController.Instance.Active!.Table.IsUserToAct;
        }, "the player's turn with a bet", 60);

        Click("MenuButton");
        Click("gear");
        Until(() => Stage.Root.Find("TAKE_A_BREAKCost") is Label beside && beside.Shown.Contains(cost, StringComparison.Ordinal), "the cost of a break", 10);
        foreach (var way in (string[])["LOGOUT", "DELETE_ACCOUNT"])
        {
            Click(way);
            Says(cost);
            Click("NoButton");
        }
        PopupManager.Instance.Top!.Dismiss();
        Click("MenuButton");
        Click("door");
        Says(quitting);
    }

    [Fact]
    public void A_player_who_logs_out_while_a_cup_waits_for_players_keeps_nobody_waiting()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        var (player, table) = ((int)User.UserID, TournamentManager.Instance.Tournaments.Single(static table => table.SaloonId == 2001));
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.IsReady == true, "the chair", 20);
        Session.Instance.Logout();
        Until(() => Stage.Root.Find("PlayAsGuestButton") is not null, "the start scene", 20);
        Assert.Empty(Server.Ask(server => server.Floor.SeatsOf(player)));
    }

    /// <summary>A cup on the server of this game waits until the player is back. Cash tables on any server do, too.</summary>
    [Theory]
    [InlineData(2001, false, false)]
    [InlineData(2001, true, true)]
    [InlineData(1001, false, true)]
    public void Quitting_only_gives_up_the_seat_in_a_cup_that_could_begin_without_the_player(int saloon, bool isHost, bool keepsSeat)
    {
        m_IsHost = isHost;
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        var (player, table) = ((int)User.UserID, TournamentManager.Instance.Tournaments.Single(table => table.SaloonId == saloon));
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.IsReady == true, "the chair", 20);
        Stage.Quit();
        Until(() => Stage.IsQuitting, "the end of the game", 5);
        Assert.Equal(keepsSeat, Server.Ask(server => server.Floor.SeatsOf(player)).Any());
    }

    [Fact]
    public void The_open_question_about_logging_out_mentions_the_cup_as_soon_as_it_begins()
    {
        StartGame();
        SignIn();
        SitDown(2001, bots: 3);
        Until(() => Shows("Waiting for players"), "the queue", 30);
        Click("MenuButton");
        Click("gear");
        Click("LOGOUT");
        Says("Your purse and your settings stay as they are");
        Server.Switch("""{"switch":"bots","perTable":4,"delay":0}""");
        Until(() => Shows(CUP), "the cost", 60);
        Assert.False(Shows("Your purse and your settings stay as they are"));
    }

    [Fact]
    public void The_buy_in_is_gone_as_soon_as_the_wheel_turns()
    {
        StartGame();
        SignIn();
        SitDown(3001, bots: 2, buyIn: 10_000);
        Until(() => Stage.Root.Find<SpinAndPlaySpinnerPopup>().Any(), "the wheel", 60);
        Key(Engine.Input.Key.Escape);
        Says("Your 10,000 buy-in isn't refunded.");
    }

    private void SitDown(int saloon, int bots, long buyIn = 0)
    {
        Server.Switch($$"""{"switch":"bots","perTable":{{bots}},"delay":0}""");
        var table = TournamentManager.Instance.Tournaments.Single(table => table.SaloonId == saloon);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, buyIn > 0 ? buyIn : table.MinBuyin));
    }

    private void Says(string words) => Until(() => Shows(words), words, 10);
}
