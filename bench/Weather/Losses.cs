using System.Text.Json.Nodes;
using Quillfern.Engine.Ui;
using Quillfern.Game.CatchingUp;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Shared;
using Quillfern.Shared.Line;
using Quillfern.Shared.Storms;

namespace Quillfern.Weather;

/// <summary>
/// Loses the answer to every command of a player, every request over the social connection or its answer, and every message that this
/// connection sends only once. Checks whether a press shows that something is going on, and how soon after the connection's return the game
/// agrees with the server's ledger.
/// </summary>
internal sealed partial class Losses : RelayedGame
{
    private const double MOST_SECONDS = 10;

    /// <summary>Seconds within which the game must show that it has noticed a press.</summary>
    private const double A_MOMENT = 1.2;

    private readonly List<string> m_Wrong = [];
    private long m_Player;

    /// <summary>Whether the game has restarted, or offers to.</summary>
    private bool m_Restarts;

    /// <summary>How a request or its answer is lost.</summary>
    private enum Loss
    {
        /// <summary>The answer is held back.</summary>
        Late,

        /// <summary>The connection is cut during the answer to a command, or during a request over the social connection.</summary>
        Cut,
    }

    /// <summary>A request that a player sends with one press, and that must be carried out only once.</summary>
    /// <param name="Request">The path of a command, or the name of a request over the social connection.</param>
    /// <param name="Button">The button that sends it.</param>
    /// <param name="Prepare">Leads to the button.</param>
    private sealed record Errand(string Request, string Button, Action Prepare)
    {
        /// <summary>The name of the answer over the social connection; null if the request is a command.</summary>
        public string? Answer { get; init; }

        /// <summary>Whether the request changes nothing in the ledger.</summary>
        public bool ChangesNothing { get; init; }

        /// <summary>Whether the game shows the request's result. Needed only if the ledger doesn't contain that result.</summary>
        public Func<bool> IsKnown { get; init; } = static () => true;

        /// <summary>Causes the request if no button sends it; null if one does. The player doesn't wait for the answer.</summary>
        public Action? Happen { get; init; }
    }

    /// <param name="options">
    /// The first is "late", "cut" or "told"; without it, all three are played. The second is a part of the names of those requests and
    /// messages that should be lost.
    /// </param>
    public static int Play(string[] options)
    {
        using var losses = new Losses();
        losses.Server.Switch("""{"switch":"event","kind":"blitzEvent","startsIn":0,"seconds":360000,"themeColor":"green","game":"CASH_GAME"}""");
        losses.Server.Switch("""{"switch":"bots","perTable":2,"delay":0,"seed":7,"break":true}""");
        var (what, name) = (options.ElementAtOrDefault(0), options.ElementAtOrDefault(1) ?? "");
        if (what is null or "late") losses.LoseAll(Loss.Late, name);
        if (what is null or "cut") losses.LoseAll(Loss.Cut, name);
        if (what is null or "told") losses.MissAll(name);
        Console.WriteLine(losses.m_Wrong.Count == 0 ? "All came right." : $"Wrong: {string.Join(", ", losses.m_Wrong)}");
        return losses.m_Wrong.Count;
    }

    private void LoseAll(Loss loss, string name)
    {
        Begin();
        foreach (var errand in Errands.Where(errand => errand.Request.Contains(name, StringComparison.OrdinalIgnoreCase)))
            Try($"{errand.Request} {loss}", () => Lose(errand, loss));
    }

    private void MissAll(string name)
    {
        Begin();
        foreach (var news in Events.Where(news => news.Command.Contains(name, StringComparison.OrdinalIgnoreCase)))
            Try($"{news.Command} told", () => Miss(news));
    }

    private void Try(string what, Action lose)
    {
        m_Restarts = false;
        try
        {
            lose();
        }
        catch (Exception fault)
        {
            Report(what, $"NOT TRIED: {fault.Message[..Math.Min(fault.Message.Length, 700)]}", isRight: false);
            Server.Switch("""{"switch":"reset"}""");
            Relay.Weather.Turn(Fault.None);
            Begin();
        }
        // Each of these errors reports a loss that was made on purpose, and none ends the run.
        Forgive(line =>
        {
            Report(what, $"LOGGED: {line.Text} {line.Fault}", isRight: false);
            return true;
        });
    }

    private void Lose(Errand errand, Loss loss)
    {
        ComeHome();
        errand.Prepare();
        Until(() =>
        {
            // Some windows open with an explanation, which covers their buttons.
            PopupManager.Instance.Hide<TipPopup>();
            ScrollTo(errand.Button);
            return (errand.Happen is not null || Reachable(errand.Button) is not null) && !IsAsking;
        }, errand.Button, 30);
        // The game also restarts if no heartbeat has got through for long. The reset keeps earlier losses from causing that.
        ExternalCommunicationManager.Instance.ResetTokenExpiringTime();
        var (before, posts) = (Ledger, PostsOf(errand));
        if (loss == Loss.Cut) Relay.Weather.Turn(Fault.Cut);
        else if (errand.Answer is null) Server.Switch($$"""{"switch":"hold","path":"{{errand.Request}}","times":1}""");
        else Server.Switch($$"""{"switch":"hold","command":"{{errand.Answer}}"}""");
        if (errand.Happen is { } happen) happen();
        else Click(errand.Button);
        // Nobody waits for the answer to an invitation, so the word on its button is enough.
        var isSeen = Watch(() => IsWaitingShown || IsNewsOpen, A_MOMENT) || ShowsKey("INVITED") || errand.Happen is not null;
        if (loss == Loss.Cut) Relay.Weather.Turn(Fault.None);
        else if (errand.Answer is null) Watch(() => PostsOf(errand) >= posts + 2, 40);
        else
        {
            Server.Switch($$"""{"switch":"cut","userId":{{m_Player}}}""");
            Server.Switch("""{"switch":"reset"}""");
        }
        var begun = Stage.Time.Real;
        var faults = UntilTrue(() => (errand.ChangesNothing || !JsonNode.DeepEquals(before, Ledger)) && errand.IsKnown() && !IsAsking && !IsWaitingShown);
        var isRight = faults.Length == 0 && isSeen && !m_Restarts;
        Report($"{errand.Request} {loss}", $"{(isSeen ? "seen" : "NOTHING TO BE SEEN")}, "
            + (faults.Length == 0 ? $"true after {Stage.Time.Real - begun:0.0} s" : $"STILL WRONG: {faults}") + $"; {InSight}", isRight);
    }

    private void Miss(Event news)
    {
        ComeHome();
        news.Prepare();
        var before = Ledger;
        Server.Switch($$"""{"switch":"hold","command":"{{news.Command}}"}""");
        news.Happen();
        Watch(static () => false, 1);
        var missed = OnScreen.FaultsIn(Ledger);
        Server.Switch($$"""{"switch":"cut","userId":{{m_Player}}}""");
        Server.Switch("""{"switch":"reset"}""");
        var begun = Stage.Time.Real;
        var faults = UntilTrue(() => news.IsKnown?.Invoke() ?? !JsonNode.DeepEquals(before, Ledger));
        var outcome = faults.Length == 0 ? $"true after {Stage.Time.Real - begun:0.0} s" : $"STILL WRONG: {faults}";
        Report($"{news.Command} told", $"missed: {missed[..Math.Min(missed.Length, 60)].ReplaceLineEndings("")}; {outcome}", faults.Length == 0);
    }

    private void Report(string what, string outcome, bool isRight)
    {
        Console.WriteLine($"{(isRight ? "  " : "! ")}{what,-64} {outcome}");
        if (isRight) return;
        m_Wrong.Add(what);
        if (m_Restarts) Console.WriteLine($"  The game began anew:\n    {string.Join("\n    ", Said.TakeLast(40))}");
    }

    private JsonObject Ledger => Server.Ledger(m_Player);

    private int PostsOf(Errand errand) => Relay.Posts.Count(post => post.Path.Contains($"/{errand.Request}.", StringComparison.Ordinal));

    private bool IsWaitingShown => Stage.Root.Find<Loader>().Any(static loader => loader.IsActiveInTree);

    private static bool IsNewsOpen => PopupManager.Instance.TopInSight is MessagePopup or RewardPopup;

    /// <summary>What the player can read at the moment, for the report.</summary>
    private static string InSight
    {
        get
        {
            if (PopupManager.Instance.TopInSight is not { } top) return "nothing open";
            var words = top.Find<Label>().Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 }).Select(static label => label.Shown);
            return $"{top.GetType().Name} \"{string.Join(" | ", words.Take(3))}\"";
        }
    }

    /// <summary>Waits until the condition is true, without pressing anything. Also records whether the game restarts.</summary>
    private bool Watch(Func<bool> until, double seconds) => Live(() =>
    {
        m_Restarts |= SceneName == SceneNames.START_SCENE || Reachable("RestartButton") is not null;
        return until();
    }, seconds, isWatching: true);

    /// <summary>
    /// Waits until the game agrees with the ledger. Returns what is still wrong after <see cref="MOST_SECONDS"/>; empty if everything is
    /// right.
    /// </summary>
    private string UntilTrue(Func<bool> isDone)
    {
        var (faults, next) = ("", 0.0);
        return Watch(() =>
        {
            if (Stage.Time.Real < next) return false;
            next = Stage.Time.Real + 0.2;
            faults = isDone() ? OnScreen.FaultsIn(Ledger) : "nothing has come of it";
            return faults.Length == 0;
        }, MOST_SECONDS) ? "" : faults;
    }

    private void ComeHome()
    {
        Server.Switch("""{"switch":"reset"}""");
        foreach (var game in GamesController.Instance.Games.ToArray()) game.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby", 60);
        Until(static () => SocialLayerManager.Instance.IsUserConnectedToZone && !IsAsking, "the social connection", 60);
        PopupManager.Instance.HideAllPopups(closeAll: true);
        PutNewsAway();
        m_Neighbour?.ComeBack();
    }

    /// <summary>Uses a switch of the server, and waits until the game shows what the switch has changed.</summary>
    private void Turn(string order)
    {
        Order(order);
        CatchUpManager.Instance.Ask();
        Until(() => !IsAsking && OnScreen.FaultsIn(Ledger).Length == 0, "what has changed", 30);
    }
}
