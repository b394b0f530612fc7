namespace Quillfern.Protocol.Hosting;

/// <summary>The exit code of a server, which tells the game that has started it why it can't run.</summary>
public enum ServerEnd
{
    /// <summary>The server was asked to end.</summary>
    Asked = 0,
    Unknown = 1,
    WrongOptions = 2,
    DiskFull = 10,

    /// <summary>The server may not write to its folder.</summary>
    ReadOnly = 11,

    /// <summary>Another program holds the server's data.</summary>
    DataInUse = 12,

    /// <summary>Another program listens where the server wants to.</summary>
    AddressInUse = 13,

    /// <summary>A newer version has written the server's data.</summary>
    NewerData = 14,
}
