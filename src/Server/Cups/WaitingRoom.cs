using Quillfern.Protocol.Cups;
using Quillfern.Server.Core;
using Quillfern.Server.Friends;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Waits for the players of a tournament. Villagers take the seats that stay free.</summary>
internal sealed class WaitingRoom(TournamentTable table, Village village, Pace pace, ServerClock clock, FeatureSet features)
{
    private const int COUNTDOWN_SECONDS = 5;
    private static readonly TimeSpan m_TimeToFirstVillager = TimeSpan.FromSeconds(2);

    /// <summary>How long after the table's opening a player has time to invite a friend to the last seat.</summary>
    private static readonly TimeSpan m_TimeToInvite = TimeSpan.FromSeconds(20);

    /// <summary>
    /// How long everybody else waits for a player whose connection is lost. That is enough time for a client that is started again.
    /// </summary>
    private static readonly TimeSpan m_TimeToReturn = TimeSpan.FromSeconds(20);

    /// <summary>How often villagers look whether a seat that they leave to somebody else is still wanted.</summary>
    private static readonly TimeSpan m_LookAgain = TimeSpan.FromSeconds(1);

    private TimeSpan m_NextAt, m_InviteUntil;

    /// <summary>Whether the tournament can begin: all seats are taken, all players are connected, and the table stays open.</summary>
    private bool IsComplete => !table.IsClosing && table.Seats.All.All(static seat => seat is { IsBot: true } or { Line: not null });

    /// <summary>Whether all seats are taken, but the others have to wait for players whose connection is lost.</summary>
    private bool IsHeldUp => !table.IsClosing && !IsComplete && table.Seats.All.All(static seat => seat is not null)
        && table.Seats.Humans.Any(static seat => seat.Line is not null);

    /// <summary>The number of free seats that villagers leave to people who may come, and to villagers whom somebody has just invited.</summary>
    private int SeatsForGuests => village.CountSettingOut(table) + Math.Max(
        table.Invited.Count, clock.Uptime < m_InviteUntil && features.Get<FriendsFeature>()?.MayBeJoined(table) == true ? 1 : 0);

    /// <summary>Returns how many seconds it usually takes until a tournament begins, if only one player waits for it.</summary>
    public static int UsualSeconds(int seatCount)
    {
        // After the first villager, another one comes every 1.5 seconds on average.
        var villagers = m_TimeToFirstVillager + TimeSpan.FromSeconds(1.5) * (seatCount - 2);
        return (int)villagers.TotalSeconds + COUNTDOWN_SECONDS;
    }

    /// <summary>Waits until the tournament has begun. Returns false if all players have left, or if the table closes.</summary>
    public async Task<bool> Gather()
    {
        m_NextAt = clock.Uptime + m_TimeToFirstVillager;
        m_InviteUntil = clock.Uptime + (pace.HasPauses ? m_TimeToInvite : TimeSpan.Zero);
        while (table.Seats.HasPlayers && !table.IsClosing)
        {
            if (IsHeldUp) await AwaitReturn();
            else if (!IsComplete) await Invite();
            else if (await CountDown() && Begin()) return true;
        }
        return false;
    }

    private async Task Invite()
    {
        // Villagers come only while a connected player is waiting.
        var isWanted = table.Seats.Humans.Any(static seat => seat.Line is not null) && table.Seats.HasRoom
            && !(pace.BotsPerTable <= table.Seats.Taken.Count(static seat => seat.IsBot));
        var wait = isWanted ? m_NextAt - clock.Uptime : table.Seats.NextExpiry;
        if (!isWanted || pace.HasPauses && wait > TimeSpan.Zero) await table.Changes(wait);
        else if (table.Seats.FreeCount <= SeatsForGuests) await table.Changes(m_LookAgain);
        else
        {
            var comer = village.Invite(table);
            // A villager whom a player has invited takes the place of another one with the same portrait. Other villagers don't: two of them
            // could replace each other again and again, and the tournament would never begin.
            if (village.IsCalled(comer.Id, table))
                foreach (var alike in table.Seats.Taken.Where(seat => seat.Villager?.Picture == comer.Picture).ToArray()) table.Reception.Leave(alike);
            table.Welcome(comer);
            m_NextAt = clock.Uptime + TimeSpan.FromSeconds(1 + table.Chance.Random.NextDouble());
        }
    }

    /// <summary>
    /// Gives players without a connection some time to return. Then their seats are free for others. Players who lose their connection in the
    /// meantime keep their seats, and are waited for next.
    /// </summary>
    private async Task AwaitReturn()
    {
        (Seat Seat, int Losses)[] gone = [.. Gone()];
        var end = clock.Uptime + m_TimeToReturn;
        while (IsHeldUp && Gone().Intersect(gone).Any() && clock.Uptime < end) await table.Changes(end - clock.Uptime);
        if (!IsHeldUp) return;
        foreach (var (seat, _) in Gone().Intersect(gone).ToArray()) table.Reception.StopWaitingFor(seat);

        IEnumerable<(Seat, int)> Gone() => table.Seats.Humans.Where(static seat => seat.Line is null).Select(static seat => (seat, seat.Losses));
    }

    /// <summary>
    /// Counts down to the beginning. Returns false if somebody leaves or loses their connection before the countdown has ended, or if the
    /// table closes.
    /// </summary>
    private async Task<bool> CountDown()
    {
        table.Announcer.SendAtOnce(TournamentCommands.ON_WAIT_START_STARTED, new WaitStartStartedData { countdownTime = COUNTDOWN_SECONDS });
        var end = clock.Uptime + (pace.HasPauses ? TimeSpan.FromSeconds(COUNTDOWN_SECONDS) : TimeSpan.Zero);
        while (IsComplete && clock.Uptime < end) await table.Changes(end - clock.Uptime);
        if (!IsComplete) Cancel();
        return IsComplete;
    }

    private bool Begin()
    {
        if (table.Begin() is not { } broke) return true;
        broke.Line?.Refuse(Refusal.NotEnoughChips());
        table.Reception.Leave(broke);
        Cancel();
        return false;
    }

    private void Cancel() => table.Announcer.SendAtOnce(TournamentCommands.ON_WAIT_START_ENDED, new WaitStartEndedData { cancelled = true });
}
