namespace Quillfern.Protocol.Hosting;

/// <summary>Where every server listens, unless other programs of its machine leave no room there.</summary>
public static class ServerPorts
{
    /// <summary>Commands, files and pages, by HTTPS.</summary>
    public const int WEB = 8443;

    /// <summary>Tables and the social line.</summary>
    public const int TABLES = 9933;

    /// <summary>Pages for browsers alone, without a certificate. Always the same, since a running game knows their addresses from its start.</summary>
    public const int PAGES = 8444;
}
