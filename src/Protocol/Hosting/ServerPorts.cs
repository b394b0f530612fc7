namespace Quillfern.Protocol.Hosting;

/// <summary>The usual ports of a server. If other programs use them, it gets others.</summary>
public static class ServerPorts
{
    /// <summary>The port for commands and files, by HTTPS.</summary>
    public const int WEB = 8443;

    /// <summary>The port for tables and the social line.</summary>
    public const int TABLES = 9933;

    /// <summary>
    /// The port for browser pages, by HTTP without a certificate. A restarted server tries it first, too, since a running game keeps the
    /// addresses of the pages.
    /// </summary>
    public const int PAGES = 8444;
}
