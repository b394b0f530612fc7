using System.Reflection;

namespace Quillfern.GameBase.Core.Configuration;

public enum EnvironmentType
{
    Live,
    Accept,
    Test,
    Local,
}

public enum BuildPlatform
{
    GooglePlay,
    IOS,
    Steam,
    MicrosoftStore,
    WebGL,
}

/// <summary>Which servers the game uses and what it was built for. Doesn't change while the game runs.</summary>
public sealed record BaseConfig
{
    public EnvironmentType EnvironmentType { get; init; } = EnvironmentType.Local;

    /// <summary>
    /// Whether this game runs the server itself. The server then closes together with the game, even if other players are using it.
    /// </summary>
    public bool IsHost { get; init; } = true;

    /// <summary>The address of the server's HTTP interface. Ends in /api/.</summary>
    public string ApiUrl { get; init; } = "https://localhost:8443/api/";

    /// <summary>Whether the server runs on this computer, so that no data leaves it.</summary>
    public bool IsOnThisMachine => new Uri(ApiUrl).IsLoopback;

    /// <summary>The address that answers "ok" while the server can be reached.</summary>
    public string PingUrl { get; init; } = "https://localhost:8443/check.txt";

    /// <summary>The only certificate that is trusted for the server. If null, the system decides which certificates are trusted.</summary>
    public string? ServerCertificate { get; init; }

    /// <summary>The game's page in the store, for updates. Empty if there is none.</summary>
    public string AppUrl { get; init; } = "";

    public BuildPlatform BuildPlatform { get; init; } = BuildPlatform.MicrosoftStore;
    public string BuildPlatformText { get; init; } = "microsoft_store";
    public string BuildVersion { get; init; } = VersionOf(typeof(BaseConfig).Assembly);

    /// <summary>Whether the game uses the live servers. It then has no tools for developers.</summary>
    public bool Release => EnvironmentType == EnvironmentType.Live;

    private static string VersionOf(Assembly assembly) => assembly.GetName().Version?.ToString(3) ?? "0.0.0";
}
