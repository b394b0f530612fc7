using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Server.Core;

namespace Quillfern.Server.Boardwalk;

/// <summary>While it goes on the streets of one colour pay twice as much, every ninth time the stations; and the dice don't need to rest for long.</summary>
internal sealed class RollingParty(Schedule schedule)
{
    private const int FACTOR = 2, PAUSE = 5 * 60;

    /// <summary>Colours, and then the stations.</summary>
    private const int KINDS = 9;

    private GameEventData? Running => schedule.Now(GameEventKinds.ROLLING_PARTY) is { } party ? Describe(party) : null;

    /// <summary>By how much more a tile pays now.</summary>
    public int FactorOf(BoardwalkTileData tile) =>
        Running is { } party && BoardwalkConverter.WordOf(tile.Type) == party.TileType && BoardwalkConverter.WordOf(tile.Color) == party.StreetColor
            ? party.ChipsMultiplier
            : 1;

    /// <summary>How long the dice rest, if nothing else let them rest for less.</summary>
    public long Shorten(long pause) => Running is { } party ? Math.Min(pause, party.CooldownSeconds) : pause;

    /// <summary>Empty for the stations.</summary>
    public static string ColourOf(long number) => BoardwalkConverter.WordOf((BoardwalkStreetColor)(number % KINDS));

    public static GameEventData Describe(Occasion party) => new()
    {
        TileType = BoardwalkConverter.WordOf(ColourOf(party.Number).Length > 0 ? BoardwalkTileType.Street : BoardwalkTileType.TrainStation),
        StreetColor = ColourOf(party.Number),
        ChipsMultiplier = FACTOR,
        CooldownSeconds = PAUSE,
    };
}
