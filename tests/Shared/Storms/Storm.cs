using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Shared.Line;

namespace Quillfern.Shared.Storms;

/// <summary>What the player is doing when the fault begins.</summary>
public enum Moment
{
    Configuration,
    LogIn,
    Lobby,
    Joining,
    OwnTurn,
}

/// <summary>Plays through one fault of the connection.</summary>
public sealed class Storm : RelayedGame
{
    /// <summary>The number of the first player on a new server.</summary>
    private const int PLAYER = 1001;

    private int m_Moves;

    public Storm() => Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7}""");

    private static PokerGame? Table => GamesController.Instance.Active as PokerGame;

    /// <summary>Returns the seconds from the end of the fault until game and server agree again.</summary>
    public double Endure(Fault fault, Moment moment, double seconds, double patience)
    {
        Reach(moment);
        Relay.Weather.Turn(fault);
        GoOn(moment);
        Live(static () => false, seconds);
        Relay.Weather.Turn(Fault.None);
        var back = Stage.Time.Real;
        Assert.True(Live(IsOfOneMind, patience), $"{Describe()} {patience} seconds after {fault} at {moment}.");
        var needed = Stage.Time.Real - back;
        Assert.InRange(Server.Ask(static server => server.Floor.Tables.Count(static table => table.Seats.Knows(PLAYER))), 0, 1);
        Assert.Equal(m_Moves, Relay.Requests.Count(static request => request == TableRequest.MOVE));
        return needed;
    }

    public override void Dispose()
    {
        Forgive(IsOfTheWeather);
        base.Dispose();
    }

    private void Reach(Moment moment)
    {
        if (moment == Moment.Configuration) return;
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Until(() => Reachable("PlayAsGuestButton") is not null, "the log-in", 10);
        if (moment == Moment.LogIn) return;
        Click("PlayAsGuestButton");
        UntilLobby();
        LearnPlaces();
        if (moment == Moment.Lobby) return;
        Click("PlayButton");
        Click("SelectButton");
        Until(() => Reachable("PlayButton") is not null, "the buy-in", 10);
        if (moment == Moment.Joining) return;
        Click("PlayButton");
        Until(() => Reachable("CallButton") is not null, "his turn", 60);
    }

    private void GoOn(Moment moment)
    {
        switch (moment)
        {
            case Moment.Configuration: StartGame(); break;
            case Moment.LogIn: Click("PlayAsGuestButton"); break;
            case Moment.Joining: Click("PlayButton"); break;
            case Moment.OwnTurn:
                // The button is pressed at once, since the next message may already cut the connection.
                m_Moves++;
                Reachable("CallButton")!.Press();
                break;
        }
    }

    private bool IsOfOneMind() =>
        SceneName != SceneNames.START_SCENE
            && GamesController.Instance is not { IsPlaying: true, Active: null } && !IsTroubled && ToldByGame() == ToldByServer();

    private static bool IsTroubled => PopupManager.Instance.IsPopupOpen<ConnectionPopup>() || PopupManager.Instance.IsPopupOpen<ReconnectingPopup>();

    private static string ToldByGame() =>
        Describe(User.Chips, Table?.Table.Seats.Players.Select(static player => (player.ServerSeatIndex, player.UserChips)));

    private string ToldByServer() => Server.Ask(static server => Describe(
        server.Accounts.Get(PLAYER).Chips,
        server.Floor.Tables.FirstOrDefault(static table => table.Seats.Of(PLAYER) is not null)?.Seats.Taken.Select(static seat => (seat.Number, seat.Stack))));

    private static string Describe(long bank, IEnumerable<(int Seat, long Chips)>? seats) => $"bank {bank}, seats {string.Join(' ', (seats ?? []).Order())}";

    /// <summary>Whether an error only reports that a message couldn't be read. The game is right to log these.</summary>
    private static bool IsOfTheWeather(LogLine line) => line.Fault is SocketDataException or JsonException;

    private string Describe()
    {
        var texts = Stage.Root.Find<Engine.Ui.Label>().Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 })
            .Select(static label => label.Shown);
        return $"The game says {ToldByGame()}, the server {ToldByServer()}. "
            + $"{SceneName} shows \"{string.Join(" | ", texts.TakeLast(12))}\"\n{string.Join('\n', Said.TakeLast(20))}\n";
    }
}
