using System.Collections;
using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Net.Http;

/// <summary>
/// Sends commands one after the other, in the order in which they were given; heartbeats overtake. A command that brings no valid reply
/// is repeated as <see cref="RetryRules"/> say; whatever happens, its caller gets an end.
/// </summary>
internal sealed class CommandQueue(BaseConfig config, ApiClient client, IReachability reachability, IConnectionBoxes boxes) : Component
{
    /// <summary>How long a command waits for the line to come back before the player is offered a restart.</summary>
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

    /// <summary>Gives up everything, for a restart of the game.</summary>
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
        if (m_Commands.Count > 0 && !IsBusy) Send(m_Commands[0]);
        foreach (var command in m_Commands.ToArray())
            if (command is { Overtakes: true, IsSent: false }) Send(command);
    }

    private void Send(Command command)
    {
        foreach (var other in m_Commands)
            if (other.IsSent) other.HadCompany = command.HadCompany = true;
        command.IsSent = true;
        Run(Deliver(command));
    }

    private IEnumerator Deliver(Command command)
    {
        var tables = Wallet.Instance.TableChanges;
        for (var retries = 0; ; retries++)
        {
            var post = client.Post(AddressOf(command), command.Text, command.Limit, m_Aborted.Token);
            while (!post.IsCompleted) yield return null;
            var attempt = post.Result;
            if (attempt is { State: AttemptState.Finished, IsServiceError: false })
            {
                var reading = Task.Run(() => Envelope.Read(attempt.Body, command));
                while (!reading.IsCompleted) yield return null;
                if (reading.Result is { } envelope)
                {
                    boxes.HideProblem();
                    Finish(command, envelope, isQuiet: tables == Wallet.Instance.TableChanges && !Wallet.Instance.HasOpenTables);
                    yield break;
                }
            }
            Log.Info($"{command.Path} brought no valid reply: {attempt.Note}.");
            if (command.FailsInSilence || RetryRules.PauseAfter(command.Path, attempt, retries) is not { } pause) break;
            reachability.Verify();
            yield return new Seconds(pause);
            if (attempt.State == AttemptState.TimedOut && reachability.Status == NetStatus.NetVerified) boxes.ShowProblem("NO_CONNECTION_SERVER_3");
            var latest = Stage.Current.Time.Real + LONGEST_WAIT_FOR_LINE;
            while (reachability.Status != NetStatus.NetVerified && Stage.Current.Time.Real < latest)
            {
                if (reachability.Status != NetStatus.PendingVerification) boxes.ShowProblem("NO_CONNECTION_STATUS_2");
                yield return null;
            }
            if (reachability.Status != NetStatus.NetVerified) break;
        }
        GiveUp(command);
    }

    private void GiveUp(Command command)
    {
        if (!command.FailsInSilence)
        {
            boxes.HideProblem();
            boxes.ShowRestart("NO_CONNECTION_SERVER_2");
        }
        Remove(command);
        command.End(ReplyKind.GaveUp);
        ExternalCommunicationEvents.OnCallFailed.Raise(command.Path);
        Process();
    }

    private void Finish(Command command, Envelope envelope, bool isQuiet)
    {
        TimeManager.Instance.ServerTime = envelope.Time;
        // Taken off before the results are told: a listener may send the next command at once.
        Remove(command);
        foreach (var result in envelope.Results)
        {
            if (result.Body["bank"] is System.Text.Json.Nodes.JsonObject bank && isQuiet && !command.HadCompany) Wallet.Instance.Take(bank);
            if (result.Name == "Error") ExternalCommunicationEvents.OnErrorReceived.Raise(ErrorMessageObject.Read(result.Body));
            ExternalCommunicationEvents.OnSMFResponse.Raise(result.Name, result.Body);
        }
        End(command, envelope.Results);
        Process();
    }

    private static void End(Command command, IReadOnlyList<Result> results)
    {
        var own = results.Where(result => result.CmdId == command.Id).ToArray();
        if (own.FirstOrDefault(result => result.Name == "Error") is { } error)
            command.End(ReplyKind.Refused, error: ErrorMessageObject.Read(error.Body));
        else if (own.FirstOrDefault(result => result.Value is not null) is { } found)
            command.End(ReplyKind.Result, found.Value);
        else
            command.End(ReplyKind.Empty);
    }

    private void Remove(Command command) => m_Commands.Remove(command);

    private string AddressOf(Command command)
    {
        var time = TimeManager.Instance.ServerTime.ToString("0.####", CultureInfo.InvariantCulture);
        var user = UserManager.Instance.Information.UserID;
        return $"{config.ApiUrl}{command.Path}?uid={user}&cmdId={command.Id}&time={time}{Random.Shared.Next(1_000_000, 9_999_999)}";
    }
}
