namespace Quillfern.Protocol.Hosting;

/// <summary>The paths below the address of a server.</summary>
public static class ServerPaths
{
    /// <summary>Answers "ok" while the server can be reached.</summary>
    public const string CHECK = "/check.txt";

    public const string API = "/api/";

    /// <summary>What stands between <see cref="API"/> and the path of a command, and what follows that path.</summary>
    public const string VERSION = "v1.0/", ENDING = ".json";
}
