using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Boardwalk;

/// <summary>Each Sunday, by UTC, the streets of one colour pay twice as much, every ninth time the stations; and the dice don't need to rest for long.</summary>
internal sealed class RollingParty(ServerClock clock)
{
    private const int FACTOR = 2, PAUSE = 5 * 60;

    /// <summary>Colours, and then the stations.</summary>
    private const int KINDS = 9;

    private GameEventData? m_Staged;

    /// <summary>Clients ask once: the one of the next week is among them.</summary>
    public IReadOnlyList<GameEventData> Told => m_Staged is { } staged ? [staged] : [Of(UtcWeek.Of(clock.Seconds)), Of(UtcWeek.Of(clock.Seconds).Next)];

    private GameEventData? Running => Told.FirstOrDefault(party => party.StartDate <= clock.Seconds && clock.Seconds < party.EndDate);

    /// <summary>By how much more a tile pays now.</summary>
    public int FactorOf(BoardwalkTileData tile) =>
        Running is { } party && BoardwalkConverter.WordOf(tile.Type) == party.TileType && BoardwalkConverter.WordOf(tile.Color) == party.StreetColor ? party.ChipsMultiplier : 1;

    /// <summary>How long the dice rest, if nothing else let them rest for less.</summary>
    public long Shorten(long pause) => Running is { } party ? Math.Min(pause, party.CooldownSeconds) : pause;

    /// <summary>For tests: the only one from now on. Without a second of its own there is none.</summary>
    public void Stage(long startsIn, long seconds, string colour) => m_Staged = Party(1, clock.Seconds + startsIn, clock.Seconds + startsIn + seconds, colour);

    private static GameEventData Of(UtcWeek week) =>
        Party((int)week.Number, week.At(DayOfWeek.Sunday), week.End, BoardwalkConverter.WordOf((BoardwalkStreetColor)(week.Number % KINDS)));

    private static GameEventData Party(int id, long start, long end, string colour) => new()
    {
        GameEventID = id,
        StartDate = start,
        EndDate = end,
        TileType = BoardwalkConverter.WordOf(colour.Length > 0 ? BoardwalkTileType.Street : BoardwalkTileType.TrainStation),
        StreetColor = colour,
        ChipsMultiplier = FACTOR,
        CooldownSeconds = PAUSE,
    };
}
