/*
 * Fetches the catalogue of tables as a tree of regions, areas and locations, beside two flat lists
 * about single locations. Each level's Fields hands its own list to JsonKeys under a fixed key.
 * The flat lists name a location by its SaloonId, so they must be matched to the tree by that
 * number.
 */
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Catalogue;

/// <summary>Asks which tables there are.</summary>
public sealed class GetRegionData : HttpRequest<RegionData>
{
    public override string Path => "world/get-region-data";
}

public sealed class RegionData : HttpResult
{
    /// <summary>Locations that the player has bought, whatever his level.</summary>
    public IReadOnlyList<int> Unlocked = [];
    public IReadOnlyList<LocationState> States = [];
    public IReadOnlyList<Region> Regions = [];

    /// <summary>
    /// Flattens the tree lazily, in list order, and walks it anew at each enumeration: two regions
    /// of two areas with three locations each give twelve.
    /// </summary>
    public IEnumerable<Location> Locations => Regions.SelectMany(static region => region.Areas).SelectMany(static area => area.Locations);

    public override string Name => "GetRegionData";

    protected override void Fields(JsonKeys keys)
    {
        Unlocked = keys.Ints("unlockedLocations", Unlocked);
        States = keys.List("locationStates", States);
        Regions = keys.List("regionList", Regions);
    }
}

public sealed class Region : HttpRecord
{
    public IReadOnlyList<Area> Areas = [];

    protected override void Fields(JsonKeys keys) => Areas = keys.List("areas", Areas);
}

public sealed class Area : HttpRecord
{
    public IReadOnlyList<Location> Locations = [];

    /// <summary>
    /// The key differs from the field's name, so renaming the field mustn't change it.
    /// </summary>
    protected override void Fields(JsonKeys keys) => Locations = keys.List("areaLocations", Locations);
}

/// <summary>What the server says of a single location, over what follows from the player's level.</summary>
public sealed class LocationState : HttpRecord
{
    public const string MAINTENANCE = "MAINTENANCE";
    public const string COMING_SOON = "COMING_SOON";

    public int LocationId = -1;
    public string State = "";

    protected override void Fields(JsonKeys keys)
    {
        LocationId = keys.Int("locationId", LocationId);
        State = keys.Text("state", State);
    }
}
