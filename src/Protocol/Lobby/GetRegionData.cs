using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>Asks for all locations where players can sit down.</summary>
public sealed class GetRegionData : HttpRequest<RegionData>
{
    public override string Path => "world/get-region-data";

    // The hash of a list that the game has stored. It never stores any.
    protected override void Fields(JsonKeys keys) => keys.Text("regionListVersionHash", "");
}

public sealed class RegionData : HttpResult
{
    /// <summary>Locations that the player has bought. They are open even if the player's level is too low.</summary>
    public IReadOnlyList<int> Unlocked = [];
    public IReadOnlyList<LocationState> States = [];
    public IReadOnlyList<Region> Regions = [];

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

    protected override void Fields(JsonKeys keys) => Locations = keys.List("areaLocations", Locations);
}

/// <summary>The state of a location that is closed at the moment, even for players of its level.</summary>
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
