namespace Quillfern.Protocol.Hosting;

/// <summary>
/// The usual ports of a server. If another program uses them, the game starts its server at another address of this machine. Only if that
/// isn't possible either does the server get other ports.
/// </summary>
public static class ServerPorts
{
    /// <summary>The port for commands and files, by HTTPS.</summary>
    public const int WEB = 8443;

    /// <summary>The port for tables and the social connection.</summary>
    public const int TABLES = 9933;

    /// <summary>
    /// The port for pages that are shown in a browser, by HTTP without a certificate. Even a restarted server tries this port first, since
    /// running games still have the old addresses of the pages.
    /// </summary>
    public const int PAGES = 8444;
}
