using Quillfern.Game.CatchingUp;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Bailout;

namespace Quillfern.Game.Tests.Net;

public sealed class ConnectionBoxTests : GameTest
{
    private bool m_IsHost = true;

    protected override BaseConfig Config => Server.Config with { IsHost = m_IsHost };

    private static bool IsToldOfLine => PopupManager.Instance.IsPopupOpen<ConnectionPopup>();

    [Fact]
    public void The_message_about_a_lost_connection_closes_when_it_is_back_and_waiting_requests_are_sent()
    {
        StartGame();
        SignIn();
        Server.Stop();
        var first = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Until(() => Shows("You are offline"), "the box", 30);
        Until(() => Reachable("RestartButton") is not null, "the offer to restart", 90);
        Assert.False(Neighbour.Finish(() => first).IsAnswered);
        var second = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Server.Start();
        Until(static () => !IsToldOfLine, "the end of the box", 30);
        Until(() => second.IsCompleted, "the answer", 30);
        Assert.True(Neighbour.Finish(() => second).IsAnswered);
        Assert.False(IsToldOfLine);
    }

    [Fact]
    public void The_message_about_a_lost_connection_stays_open_while_requests_of_the_game_itself_fail()
    {
        StartGame();
        SignIn();
        Server.Stop();
        _ = ExternalCommunicationManager.Instance.Ask(new ClaimBailoutChips());
        Until(() => Shows("You are offline"), "the box", 30);
        var opened = new List<BasePopup>();
        PopupEvents.OnPopupOpened.Add(opened.Add);
        CatchUpManager.Instance.Ask();
        Wait(5);
        PopupEvents.OnPopupOpened.Remove(opened.Add);
        Assert.Empty(opened.OfType<ConnectionPopup>());
        Assert.True(IsToldOfLine);
    }

    [Fact]
    public void A_start_without_a_line_goes_on_by_itself_however_late_the_line_comes()
    {
        StartGame();
        SignIn();
        Server.Stop();
        StartGame();
        Until(() => Reachable("RestartButton") is not null, "the offer to restart", 90);
        Server.Start();
        UntilLobby();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_guest_at_a_table_reads_after_ten_seconds_that_the_host_may_have_quit(bool isHost)
    {
        m_IsHost = isHost;
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
        Until(static () => GamesController.Instance.Active?.Table.IsReady == true, "the table", 20);
        Server.Stop();
        Until(() => ShowsKey("RE_ESTABLISHING_CONNECTION"), "the message", 20);
        Wait(9);
        Assert.False(ShowsKey("HOST_MAY_HAVE_QUIT"));
        Wait(2);
        Assert.Equal(!isHost, ShowsKey("HOST_MAY_HAVE_QUIT"));
    }
}
