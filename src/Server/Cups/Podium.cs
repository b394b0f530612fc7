using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>
/// How the players of a tournament have ended. Each of them is told once, at once or when he comes back, and once more when his line was lost
/// on the way.
/// </summary>
internal sealed class Podium(TournamentTable table, TableServices services)
{
    private static readonly TimeSpan m_DaysToCome = TimeSpan.FromDays(1);
    private static readonly TimeSpan m_TimeToAskAgain = TimeSpan.FromMinutes(1);

    private readonly Dictionary<int, Result> m_Results = [];

    /// <summary>The player may not have heard how he has ended: what was told may have been lost on the way.</summary>
    public bool Awaits(int player) => m_Results.GetValueOrDefault(player) is { } result && TimeLeft(result) > TimeSpan.Zero;

    public StoredResult? Of(int player) => m_Results.GetValueOrDefault(player)?.Stored;

    public void Restore(IEnumerable<StoredResult> results)
    {
        foreach (var result in results) m_Results[result.Player] = new(result);
    }

    /// <summary>Pays and stores a place, in one transaction.</summary>
    public void Place(Seat seat, Placing placing, bool hasGivenUp)
    {
        var result = new StoredResult(seat.PlayerId, placing, services.Clock.Seconds, TimeSpan.FromSeconds(services.Clock.Seconds - table.BegunAt));
        XpData? gain = null;
        services.Database.Atomically(() =>
        {
            table.Store.Place(result);
            if (seat.IsBot) return;
            gain = table.Bank.Reward(seat, placing, hasGivenUp);
            if (placing.Place == 0) services.Statistics.Add(seat.PlayerId, table.Kind.WinName);
            services.Features.Get<MissionsFeature>()?.CountCup(seat.PlayerId, table.Kind.Saloon, hasWon: placing.Place == 0);
        });
        if (!seat.IsBot) m_Results[seat.PlayerId] = new(result) { Gain = gain };
        // The hand that has ended him may still fail.
        if (placing.Prize > 0)
            services.Database.Afterwards(() =>
                seat.Line?.SendWhenReady(table.Message(TournamentCommands.ON_PRIZE_BOOKED, new PrizeBookedData { prize = placing.Prize })));
    }

    /// <summary>Tells a player how he has ended. Nothing follows that: the client closes the line.</summary>
    public void SendResult(Seat seat, TableLine line)
    {
        if (m_Results.GetValueOrDefault(seat.PlayerId) is not { } result) return;
        if (result.Gain is { xpAdded: > 0 } gain) line.SendWhenReady(table.Message(TableCommands.ON_XP_GAINED, gain));
        var (command, message) = table.Kind.TellResult(result.Stored.Placing, result.Stored.Duration);
        message.bank = table.Bank.BalanceOf(seat);
        if (message.badgeProgressionMade)
            message.badgeProgress = services.Features.Get<CupsFeature>()?.Rings.ProgressOf(seat.PlayerId, table.Kind).Progress ?? 0;
        line.SendWhenReady(table.Message(command, message));
        result.ToldAt = services.Clock.Steady;
        table.Store.Delete(seat.PlayerId);
    }

    /// <summary>The player has seen it, or doesn't want to.</summary>
    public void Remove(int player)
    {
        if (m_Results.Remove(player)) table.Store.Delete(player);
    }

    /// <summary>Waits until everybody has heard how he has ended, or has stayed away for too long.</summary>
    public async Task Finish()
    {
        while (m_Results.Values.Select(TimeLeft).DefaultIfEmpty().Max() is var left && left > TimeSpan.Zero) await table.Changes(left);
    }

    private TimeSpan TimeLeft(Result result) => result.ToldAt is { } told
        ? told + m_TimeToAskAgain - services.Clock.Steady
        // What lies ahead was written by a clock that ran ahead. No timer could wait for it.
        : TimeSpan.FromSeconds(Math.Min(0, result.Stored.EndedAt - services.Clock.Seconds)) + m_DaysToCome;

    private sealed record Result(StoredResult Stored)
    {
        /// <summary>The experience that came with it, as long as the server remembers.</summary>
        public XpData? Gain { get; init; }
        public TimeSpan? ToldAt { get; set; }
    }
}
