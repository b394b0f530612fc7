namespace Quillfern.Protocol.Hosting;

/// <summary>Where every server listens, unless other programs of its machine leave no room there.</summary>
public static class ServerPorts
{
    /// <summary>Commands, files and pages, by HTTPS.</summary>
    public const int WEB = 8443;

    /// <summary>Tables and the social line.</summary>
    public const int TABLES = 9933;
}
