using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Hosting;
using Quillfern.Server.Storage;

namespace Quillfern.Server;

/// <summary>Finds out what kept the server from starting.</summary>
internal static class StartFault
{
    // Error codes of Unix and Windows, as .NET reports them.
    private const int NO_ROOM = 28, READ_ONLY_DISK = 30, LOCKED = 11;
    private const int WINDOWS_NO_ROOM = unchecked((int)0x80070070), WINDOWS_LOCKED = unchecked((int)0x80070020);

    // Error codes of SQLite.
    private const int PERMISSION = 3, BUSY = 5, CAN_NOT_OPEN = 14;

    /// <summary>Returns the exit code of the process for a cause outside the program, such as a full disk; null for a fault in the program.</summary>
    public static ServerEnd? Of(Exception fault) => fault switch
    {
        ArgumentException => ServerEnd.WrongOptions,
        SqliteException { SqliteErrorCode: Database.FULL_DISK } or IOException { HResult: NO_ROOM or WINDOWS_NO_ROOM } => ServerEnd.DiskFull,
        SqliteException { SqliteErrorCode: PERMISSION or Database.READ_ONLY or CAN_NOT_OPEN } => ServerEnd.ReadOnly,
        UnauthorizedAccessException or IOException { HResult: READ_ONLY_DISK } => ServerEnd.ReadOnly,
        SqliteException { SqliteErrorCode: BUSY } or IOException { HResult: LOCKED or WINDOWS_LOCKED } => ServerEnd.DataInUse,
        IOException { InnerException: AddressInUseException } or SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse } => ServerEnd.AddressInUse,
        NewerDataException => ServerEnd.NewerData,
        IOException or InvalidDataException or SocketException or SqliteException => ServerEnd.Unknown,
        _ => null,
    };
}
