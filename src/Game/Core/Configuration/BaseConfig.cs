using System.Reflection;

namespace Quillfern.Game.Core.Configuration;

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

/// <summary>Which servers the game talks to and what it was built for. Made once, at the start.</summary>
public sealed class BaseConfig
{
    public EnvironmentType EnvironmentType { get; init; } = EnvironmentType.Local;

    /// <summary>Whether this game runs the server, which closes with it. Others may play there, too.</summary>
    public bool IsHost { get; init; } = true;

    /// <summary>Ends in /api/.</summary>
    public string ApiUrl { get; init; } = "https://localhost:8443/api/";

    /// <summary>Nothing of what players do leaves this machine.</summary>
    public bool IsOnThisMachine => new Uri(ApiUrl).IsLoopback;

    /// <summary>Answers "ok" when the line is good.</summary>
    public string PingUrl { get; init; } = "https://localhost:8443/check.txt";

    /// <summary>The one certificate that is trusted for the server; null for those that the system trusts.</summary>
    public string? ServerCertificate { get; init; }

    /// <summary>The store's page, for updates.</summary>
    public string AppUrl { get; init; } = "";

    public BuildPlatform BuildPlatform { get; init; } = BuildPlatform.MicrosoftStore;
    public string BuildPlatformText { get; init; } = "microsoft_store";
    public string BuildVersion { get; init; } = VersionOf(typeof(BaseConfig).Assembly);

    /// <summary>Whether real players play there, who see nothing of what is for those who build the game.</summary>
    public bool Release => EnvironmentType == EnvironmentType.Live;

    private static string VersionOf(Assembly assembly) => assembly.GetName().Version?.ToString(3) ?? "0.0.0";
}
