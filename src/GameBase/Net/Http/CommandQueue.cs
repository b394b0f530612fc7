using System.Collections;
using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Hosting;

namespace Quillfern.GameBase.Net.Http;

/// <summary>
/// Sends commands one after another, usually in the order in which they were queued. Only heartbeats and similar commands don't wait for
/// the others. If there is no valid reply, <see cref="RetryRules"/> decides whether a command is repeated. Every caller gets a reply in the
/// end, even if it only says that the command was given up.
/// </summary>
internal sealed class CommandQueue(
    BaseConfig config, ApiClient client, IReachability reachability, IConnectionBoxes boxes, ResultListeners listeners) : Component
{
    /// <summary>Seconds that a command waits until the server can be reached again. After that, it is given up.</summary>
    private const float LONGEST_WAIT_FOR_LINE = 40;

    private readonly List<Command> m_Commands = [];
    private CancellationTokenSource m_Aborted = new();

    public bool IsBusy => m_Commands.Exists(command => command.IsSent);
    public bool Has(string path) => m_Commands.Exists(command => command.Path == path);

    public void Add(Command command)
    {
        m_Commands.Add(command);
        Process();
    }

    /// <summary>Gives up all commands, because the game restarts.</summary>
    public void Reset()
    {
        m_Aborted.Cancel();
        m_Aborted = new CancellationTokenSource();
        StopRoutines();
        var dropped = m_Commands.ToArray();
        m_Commands.Clear();
        foreach (var command in dropped) command.End(ReplyKind.GaveUp);
        boxes.Clear();
    }

    protected override void OnDestroy() => m_Aborted.Cancel();

    private void Process()
    {
        if (m_Commands.Find(static command => !command.Delivery.Overtakes) is { IsSent: false } next) Send(next);
        foreach (var command in m_Commands.ToArray())
            if (command is { Delivery.Overtakes: true, IsSent: false }) Send(command);
    }

    private void Send(Command command)
    {
        command.IsSent = true;
        Run(Deliver(command));
    }

    private IEnumerator Deliver(Command command)
    {
        for (; ; command.Retries++)
        {
            var asking = Ask(AddressOf(command), command, m_Aborted.Token);
            while (!asking.IsCompleted) yield return null;
            var (attempt, envelope) = asking.Result;
            if (envelope is not null)
            {
                boxes.HideProblem();
                Finish(command, envelope);
                yield break;
            }
            Log.Info($"{command.Path} brought no valid reply: {attempt.Note}.");
            command.IsUnknown = attempt.IsUnknownAddress;
            if (command.Delivery.FailsInSilence || RetryRules.PauseAfter(command.Delivery, attempt, command.Retries) is not { } pause) break;
            if (TryRequeue(command)) yield break;
            reachability.Verify();
            yield return new Seconds(pause);
            if (attempt.State == AttemptState.TimedOut && reachability.Status == NetStatus.NetVerified) ShowProblem("NO_CONNECTION_SERVER_3");
            yield return WaitForLine();
            if (reachability.Status != NetStatus.NetVerified) break;
        }
        GiveUp(command);
    }

    /// <summary>
    /// Posts the command once and reads the reply, both outside the game thread. Without a valid reply, the envelope is null.
    /// </summary>
    private async Task<(Attempt, Envelope?)> Ask(string address, Command command, CancellationToken aborted)
    {
        var attempt = await client.Post(address, command.Text, command.Limit, aborted).ConfigureAwait(false);
        return (attempt, attempt is { State: AttemptState.Finished, IsServiceError: false } ? Envelope.Read(attempt.Body, command, listeners) : null);
    }

    private IEnumerator WaitForLine()
    {
        var latest = Stage.Current.Time.Real + LONGEST_WAIT_FOR_LINE;
        while (reachability.Status != NetStatus.NetVerified && Stage.Current.Time.Real < latest)
        {
            if (reachability.Status != NetStatus.PendingVerification) ShowProblem("NO_CONNECTION_STATUS_2");
            yield return null;
        }
    }

    private void ShowProblem(string messageKey)
    {
        if (m_Commands.Exists(IsTold)) boxes.ShowProblem(messageKey);
    }

    /// <summary>
    /// Whether the player is told about problems with a command. At tables this is so only if they are waiting for its reply, since the box
    /// covers their cards, and a restart can cost them the hand.
    /// </summary>
    private bool IsTold(Command command) => command.Delivery.IsAwaited || !command.Delivery.FailsInSilence && !boxes.IsAtTable;

    /// <summary>
    /// Moves a command to the end of the queue if it comes from the game itself and holds up one that the player is waiting for. Returns
    /// false if the command should be repeated where it is.
    /// </summary>
    private bool TryRequeue(Command command)
    {
        if (command.Delivery.IsAwaited || command.Delivery.Overtakes) return false;
        if (!m_Commands.Exists(static other => other is { Delivery.IsAwaited: true, IsSent: false })) return false;
        m_Commands.Remove(command);
        m_Commands.Add(command);
        (command.IsSent, command.Retries) = (false, command.Retries + 1);
        // The server may have answered the command already. After the other commands, that answer would be outdated.
        if (command.Delivery.TellsStanding) command.Renew();
        Process();
        return true;
    }

    private void GiveUp(Command command)
    {
        // If the player isn't told about this command, a box that is open is about another one.
        if (IsTold(command))
        {
            boxes.HideProblem();
            boxes.ShowRestart("NO_CONNECTION_SERVER_2");
        }
        m_Commands.Remove(command);
        command.End(ReplyKind.GaveUp);
        Process();
    }

    private void Finish(Command command, Envelope envelope)
    {
        Log.Info($"The server answers: {command.Id} {string.Join(", ", envelope.Results.Select(static result => result.Name))}");
        if (envelope.Time is { } time) TimeManager.Instance.ServerTime = time;
        // The command is removed before its results are delivered, since their listeners may queue the next command.
        m_Commands.Remove(command);
        if (command.Delivery.TellsStanding && (command.IsOutdated || envelope.Results.Any(static result => result.Bank?.Number < Wallet.Instance.Number)))
        {
            command.End(ReplyKind.GaveUp);
            Process();
            return;
        }
        if (!command.Delivery.Overtakes)
            foreach (var other in m_Commands) other.IsOutdated = other.IsSent;
        foreach (var result in envelope.Results)
        {
            if (result.Bank is { } bank) Wallet.Instance.Apply(bank);
            if (result.Error is null) continue;
            Log.Info($"{command.Path} is refused.");
            if (!command.Delivery.IsReport || result.Error.StopsPlayer) ExternalCommunicationEvents.OnErrorReceived.Raise(result.Error);
        }
        var aborted = m_Aborted.Token;
        // Results that precede the command's own result are delivered first. The command's caller continues after that.
        var first = envelope.Results.TakeWhile(static result => result is { Value: null, Error: null }).Count();
        DeliverOthers(envelope.Results.Take(first));
        End(command, envelope.Results);
        // If the caller has restarted the game, the other results belong to a player who is no longer logged in.
        if (aborted.IsCancellationRequested) return;
        DeliverOthers(envelope.Results.Skip(first));
        Process();
    }

    private static void DeliverOthers(IEnumerable<Result> results)
    {
        foreach (var result in results) result.Other?.Invoke();
    }

    private static void End(Command command, IReadOnlyList<Result> results)
    {
        var own = results.Where(result => result.CmdId == command.Id).ToArray();
        if (own.FirstOrDefault(static result => result.Error is not null) is { } refused) command.End(ReplyKind.Refused, error: refused.Error);
        else if (own.FirstOrDefault(static result => result.Value is not null) is { } found) command.End(ReplyKind.Result, found.Value);
        else command.End(ReplyKind.Empty);
    }

    private string AddressOf(Command command)
    {
        var time = TimeManager.Instance.ServerTime.ToString("0.####", CultureInfo.InvariantCulture);
        var user = UserManager.Instance.Information.UserID;
        var query = $"uid={user}&cmdId={command.Id}&time={time}{Random.Shared.Next(1_000_000, 9_999_999)}";
        return $"{config.ApiUrl}{ServerPaths.VERSION}{command.Path}{ServerPaths.ENDING}?{query}";
    }
}
