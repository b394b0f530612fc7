using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Boardwalk;

/// <summary>
/// An event during which the streets of one colour pay double, and the pause between rolls is shorter. Every ninth party is about the
/// stations instead.
/// </summary>
internal sealed class RollingParty(Schedule schedule)
{
    private const int FACTOR = 2, PAUSE = 5 * 60;

    /// <summary>The number of different parties: one for each of the eight street colours, and one for the stations.</summary>
    private const int KINDS = 9;

    private GameEventData? Running => schedule.Now(GameEventKinds.ROLLING_PARTY) is { } party ? Describe(party) : null;

    /// <summary>Returns the factor by which a party raises what a tile pays; 1 if there is no party for this tile.</summary>
    public int FactorOf(BoardwalkTileData tile) =>
        Running is { } party && BoardwalkConverter.WordOf(tile.Type) == party.TileType && BoardwalkConverter.WordOf(tile.Color) == party.StreetColor
            ? FACTOR
            : 1;

    /// <summary>Shortens the seconds between two free rolls during a party, except for new players, who already wait less.</summary>
    public long Shorten(long pause) => Running is { } party ? Math.Min(pause, party.CooldownSeconds) : pause;

    /// <summary>Returns the colour of the streets that pay double; empty if the party is about the stations.</summary>
    public static string ColourOf(long number) => BoardwalkConverter.WordOf((BoardwalkStreetColor)(number % KINDS));

    public static GameEventData Describe(Occasion party) => new()
    {
        TileType = BoardwalkConverter.WordOf(ColourOf(party.Number).Length > 0 ? BoardwalkTileType.Street : BoardwalkTileType.TrainStation),
        StreetColor = ColourOf(party.Number),
        ChipsMultiplier = FACTOR,
        CooldownSeconds = PAUSE,
    };
}
