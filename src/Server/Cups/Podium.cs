using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Missions;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>
/// Keeps the results of a tournament until the players have seen them, but at most for a day. Players who were away get their result when
/// they come back. For a minute, each player can get their result again, in case the connection was lost before it arrived.
/// </summary>
internal sealed class Podium(TournamentTable table, TableServices services)
{
    private static readonly TimeSpan m_TimeToReturn = TimeSpan.FromDays(1);
    private static readonly TimeSpan m_TimeToAskAgain = TimeSpan.FromMinutes(1);

    private readonly Dictionary<int, Result> m_Results = [];

    /// <summary>
    /// Whether the player can still get their result. That includes a result that was sent a moment ago, since it may have been lost.
    /// </summary>
    public bool Awaits(int player) => m_Results.GetValueOrDefault(player) is { } result && TimeLeft(result) > TimeSpan.Zero;

    public StoredResult? Of(int player) => m_Results.GetValueOrDefault(player)?.Stored;

    public void Restore(IEnumerable<StoredResult> results)
    {
        foreach (var result in results) m_Results[result.Player] = new(result);
    }

    /// <summary>Stores a player's place and pays its prize, in one transaction.</summary>
    public void Place(Seat seat, Placing placing, bool hasGivenUp)
    {
        var result = new StoredResult(seat.PlayerId, placing, services.Clock.Seconds, TimeSpan.FromSeconds(services.Clock.Seconds - table.BegunAt));
        XpData? gain = null;
        services.Database.Atomically(() =>
        {
            if (seat.IsBot)
            {
                table.Store.Delete(seat.PlayerId);
                return;
            }
            table.Store.Place(result);
            gain = table.Bank.Reward(seat, placing, hasGivenUp);
            if (placing.Place == 0) services.Statistics.Add(seat.PlayerId, table.Kind.WinName);
            services.Features.Get<MissionsFeature>()?.CountCup(seat.PlayerId, table.Kind.Saloon, hasWon: placing.Place == 0);
        });
        if (!seat.IsBot) m_Results[seat.PlayerId] = new(result) { Gain = gain };
        // This message waits until the hand that has decided the place is stored, since that may still fail.
        if (placing.Prize > 0)
            services.Database.Afterwards(() =>
                seat.Line?.SendWhenReady(table.Message(TournamentCommands.ON_PRIZE_BOOKED, new PrizeBookedData { prize = placing.Prize })));
    }

    /// <summary>Sends a player their result. This must be the last message, since the client then closes the connection.</summary>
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

    /// <summary>Deletes the result of a player who has seen it or doesn't want to see it.</summary>
    public void Remove(int player)
    {
        if (m_Results.Remove(player)) table.Store.Delete(player);
    }

    /// <summary>Waits until all players have seen their results, or have stayed away for too long.</summary>
    public async Task Finish()
    {
        while (m_Results.Values.Select(TimeLeft).DefaultIfEmpty().Max() is var left && left > TimeSpan.Zero) await table.Changes(left);
    }

    private TimeSpan TimeLeft(Result result) => result.ToldAt is { } reported
        ? reported + m_TimeToAskAgain - services.Clock.Steady
        // A time in the future was stored by a clock that ran ahead. It counts as now, since no timer could wait that long.
        : TimeSpan.FromSeconds(Math.Min(0, result.Stored.EndedAt - services.Clock.Seconds)) + m_TimeToReturn;

    private sealed record Result(StoredResult Stored)
    {
        /// <summary>The experience for the place. Null if the result was restored, for example after a restart of the server.</summary>
        public XpData? Gain { get; init; }
        public TimeSpan? ToldAt { get; set; }
    }
}
