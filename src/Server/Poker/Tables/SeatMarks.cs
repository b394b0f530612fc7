using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>
/// Marks the seats of players who win many hands, and of the player with the most chips. Marks change when the next hand begins.
/// </summary>
internal sealed class SeatMarks(PokerTable table)
{
    private const int WINS_FOR_FIRE = 3;
    private const int FEWEST_WITH_LEADER = 3;

    private readonly Dictionary<Seat, int> m_Wins = [];
    private HashSet<(Seat Seat, string Type)> m_Told = [];

    /// <summary>Counts the hands that each player has won since they last lost a showdown. Folding doesn't end a series.</summary>
    /// <param name="dealtIn">The players who were dealt in, by seat. Some may have left since.</param>
    /// <returns>The players who are on fire from this hand on.</returns>
    public IReadOnlyList<Seat> Count(Divided end, IReadOnlyList<Seat?> dealtIn)
    {
        List<Seat> lit = [];
        foreach (var result in end.Results)
        {
            if (dealtIn[result.Seat] is not { Hand: HandPlayer hand } seat) continue;
            if (result.Wins.Count > 0)
            {
                m_Wins[seat] = m_Wins.GetValueOrDefault(seat) + 1;
                if (m_Wins[seat] == WINS_FOR_FIRE) lit.Add(seat);
            }
            else if (!hand.HasFolded) m_Wins.Remove(seat);
        }
        return lit;
    }

    /// <summary>Announces the marks that have changed since the last hand.</summary>
    public void Announce()
    {
        var here = table.Seats.Taken.ToHashSet();
        foreach (var gone in m_Wins.Keys.Where(seat => !here.Contains(seat)).ToArray()) m_Wins.Remove(gone);
        HashSet<(Seat Seat, string Type)> now =
        [
            .. m_Wins.Where(static wins => wins.Value >= WINS_FOR_FIRE).Select(static wins => (wins.Key, PokerPlayerStatusData.ON_FIRE)),
        ];
        if (FindLeader(here) is { } leader) now.Add((leader, PokerPlayerStatusData.CHIP_LEADER));
        foreach (var (seat, type) in m_Told.Except(now).Where(mark => here.Contains(mark.Seat))) Announce(seat, type, isOn: false);
        foreach (var (seat, type) in now.Except(m_Told)) Announce(seat, type, isOn: true);
        m_Told = now;
    }

    /// <summary>Sends all marks to a client that has just received the table.</summary>
    public void TellAll(TableLine line)
    {
        foreach (var (seat, type) in m_Told.Where(mark => table.Seats.Taken.Contains(mark.Seat)))
            line.SendWhenReady(table.Message(TableCommands.ON_UPDATE_PLAYER_STATUS, Mark(seat, type, isOn: true, isRepeated: true)));
    }

    /// <summary>
    /// Returns the player with the most chips. Null if two players share the lead, or if fewer than three players have chips.
    /// </summary>
    private static Seat? FindLeader(IReadOnlyCollection<Seat> here)
    {
        var most = here.Max(static seat => seat.Chips);
        return here.Count(static seat => seat.Chips > 0) >= FEWEST_WITH_LEADER && here.Count(seat => seat.Chips == most) == 1
            ? here.First(seat => seat.Chips == most)
            : null;
    }

    private void Announce(Seat seat, string type, bool isOn) => table.Announcer.Send(TableCommands.ON_UPDATE_PLAYER_STATUS, Mark(seat, type, isOn), pause: 0);

    private static PokerPlayerStatusData Mark(Seat seat, string type, bool isOn, bool isRepeated = false) =>
        new() { index = seat.Number, type = type, mode = isOn, isRepeated = isRepeated };
}
