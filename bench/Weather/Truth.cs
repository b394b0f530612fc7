/*
 * Plays a hand for each message in m_Told while the server holds that message back, and checks
 * that the game is really out of step with the ledger. It then cuts the connection, and Compare
 * polls until the two agree or time is up. Two last rounds lose or delay what is sent on the way
 * home. Compare records a failure in m_IsTrue and goes on, while Expect throws and ends the run.
 * Switches stay in force until a reset, which both Compare and GoHome send.
 */
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.GiftCalendar;
using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Tables;
using Quillfern.Protocol.Vault;
using Quillfern.Shared;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather;

/// <summary>
/// Loses each message that a table sends only once, and measures how soon the game shows the values of the server's ledger without it.
/// </summary>
internal sealed class Truth : RelayedGame
{
    /// <summary>
    /// Passing the first limit counts as a wrong result; passing the second, for steps that merely
    /// lead there, throws.
    /// </summary>
    private const double MOST_SECONDS = 10, LONGEST = 60;

    private static readonly string[] m_Told =
    [
        TableCommands.ON_XP_GAINED, MissionProgressData.DAILY, MissionProgressData.WEEKLY, GiftCalendarProgress.COMMAND, VaultUpdatedData.COMMAND,
        LeagueCommands.ON_PLAYER_UPDATED,
    ];

    private bool m_IsTrue = true;

    private static PokerGame? Table => GamesController.Instance.Active as PokerGame;

    public static int Play()
    {
        using var truth = new Truth();
        truth.LoseAll();
        return truth.m_IsTrue ? 0 : 1;
    }

    private void LoseAll()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"level":4}""");
        Server.Switch($$"""{"switch":"league","userId":{{User.UserID}},"leagueIndex":0,"rankIndex":1,"points":3}""");
        // The second start comes after the switches, so the game begins with the level and league
        // that they have set.
        StartGame();
        UntilLobby();
        foreach (var told in m_Told)
        {
            AwaitLine();
            PlayHand($$"""{"switch":"hold","command":"{{told}}"}""");
            var missed = OnScreen.FaultsIn(Server.Ledger(User.UserID));
            // If the game already agreed with the ledger here, the loss would have had no effect,
            // and a later agreement would prove nothing.
            if (missed.Length == 0) throw new InvalidOperationException($"{told} was not missed.");
            // The game requests the player's state when it connects again, and that answer has to
            // make up for the lost message.
            Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
            Compare($"{told} lost at the table");
            GoHome();
        }
        // This message is due when the player leaves, so GoHome comes before Compare here, and
        // nothing can be missing at the table yet.
        PlayHand($$"""{"switch":"hold","command":"{{TableCommands.ON_PLAYER_REMOVED_FROM_SEAT}}"}""");
        GoHome();
        Compare("the last word lost on the way home");
        PlayHand("""{"switch":"delay","milliseconds":8000}""");
        GoHome();
        Compare("a slow line on the way home");
    }

    /// <summary>Plays one hand, during which the fault occurs. No other hand follows.</summary>
    private void PlayHand(string fault)
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7,"break":false}""");
        TableStarter.Instance.StartTournament(new TournamentRequest(TournamentManager.Instance.GetRecommendedCashGameTournament()!, 5_000));
        Expect(static () => Table?.Table.Seats.User is { HasCards: true }, "cards");
        // Switched after the cards are dealt, so the current hand goes on but no other starts. The
        // fault follows just as late, which lets the messages of sitting down through.
        Server.Switch("""{"switch":"bots","break":true}""");
        Server.Switch(fault);
        var before = Xp();
        Expect(() =>
        {
            // The player calls whenever it is their turn; otherwise the hand would stand still and
            // no XP would come.
            if (Table?.Table.IsUserToAct == true) Table.Decisions.Answer(PokerPlayer.Action.CALL, 0);
            return Xp() != before;
        }, "the end of the hand");
        // The table shows the winners for some seconds.
        Live(static () => false, 3, isWatching: true);
    }

    private void GoHome()
    {
        // Walks a copy, because leaving can change the list of games during the loop.
        foreach (var game in GamesController.Instance.Games.ToArray()) game.RequestLeave();
        Expect(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby");
        Server.Switch("""{"switch":"reset"}""");
    }

    /// <summary>
    /// Waits until the social connection is there and no request is under way. When the game connects, it requests the player's state. If
    /// that happened after a message was lost, the answer would make up for the message.
    /// </summary>
    private void AwaitLine() => Expect(static () => SocialLayerManager.Instance.IsUserConnectedToZone && !IsAsking, "the social connection");

    private void Compare(string what)
    {
        // Lifts the hold or delay first, so the time measured is what the game needs on a sound
        // line.
        Server.Switch("""{"switch":"reset"}""");
        var (begun, faults, next) = (Stage.Time.Real, "", 0.0);
        var isTrue = Live(() =>
        {
            // Compares at once and then at most every 0.2 s, since Live may call this far more
            // often. The last faults found are kept for the report.
            if (Stage.Time.Real < next) return false;
            next = Stage.Time.Real + 0.2;
            return (faults = OnScreen.FaultsIn(Server.Ledger(User.UserID))).Length == 0;
        }, MOST_SECONDS);
        m_IsTrue &= isTrue;
        Console.WriteLine($"{what}: {(isTrue ? $"true after {Stage.Time.Real - begun:0.0} s" : $"still wrong: {faults}")}");
    }

    /// <summary>
    /// Joins level and XP into one number: level 4 with 250 XP gives 4,000,250. A new level
    /// therefore counts as a change too. It reads the server's account, so PlayHand notices the end
    /// of the hand even while the message about XP is held back.
    /// </summary>
    private long Xp() => Server.Ask(server => server.Accounts.Get((int)User.UserID) is var player ? 1_000_000L * player.Level + player.Xp : 0);

    private void Expect(Func<bool> condition, string what)
    {
        if (!Live(condition, LONGEST)) throw new TimeoutException($"Waited in vain for {what}.\n{string.Join('\n', Said.TakeLast(30))}");
    }
}
