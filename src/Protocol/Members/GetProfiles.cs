using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>
/// Asks before the log-in which players belong to the ids of a device. Clients that find several ids on their device log in with the one
/// that was used last. This game remembers the guests of its device, so it doesn't ask.
/// </summary>
public sealed class GetProfiles : HttpRequest<ProfilesResult>
{
    public IReadOnlyList<DeviceIdEntry> Devices = [];

    public override string Path => "user/get-profiles";

    protected override void Fields(JsonKeys keys) => Devices = keys.List("providerTokenList", Devices);
}

public sealed class DeviceIdEntry : HttpRecord
{
    /// <summary>The text with which the device logs in as a guest.</summary>
    public string DeviceId = "";

    protected override void Fields(JsonKeys keys) => DeviceId = keys.Text("deviceId", DeviceId);
}

public sealed class ProfilesResult : HttpResult
{
    /// <summary>The players that were found. Ids without an account are left out.</summary>
    public IReadOnlyList<DeviceProfile> Profiles = [];

    public override string Name => "GetProfiles";

    protected override void Fields(JsonKeys keys) => Profiles = keys.List("profiles", Profiles);
}

/// <summary>The player who belongs to one of the ids.</summary>
public sealed class DeviceProfile : HttpRecord
{
    public string DeviceId = "";
    public ChooseAccountData? User;

    protected override void Fields(JsonKeys keys)
    {
        DeviceId = keys.Text("providerToken", DeviceId);
        User = keys.Record("user", User);
        keys.Inside("gameStatistics", played => played.Double("lastLoginTime", User?.LastTimePlayed ?? 0));
    }
}
