namespace Quillfern.Protocol.Hosting;

/// <summary>The exit code of a server, which says why the server has ended or can't run.</summary>
public enum ServerEnd
{
    /// <summary>The server was asked to end.</summary>
    Asked = 0,
    Unknown = 1,
    WrongOptions = 2,
    DiskFull = 10,

    /// <summary>The server has no right to write to its data folder.</summary>
    ReadOnly = 11,

    /// <summary>Another program uses the server's data.</summary>
    DataInUse = 12,

    /// <summary>Another program uses the server's address and ports.</summary>
    AddressInUse = 13,

    /// <summary>The server's data were written by a newer version of the server.</summary>
    NewerData = 14,
}
