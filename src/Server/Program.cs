using System.Net.Sockets;
using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;
using Quillfern.Server;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Testing;

ServerOptions options;
try
{
    options = ServerOptions.Parse(args);
}
catch (ArgumentException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 2;
}

DataFolder.Create(options.Data);
using var logs = new FileLog(Path.Combine(options.Data, "server.log"));
var faults = options.IsTest ? new Faults() : null;
await using var host = new ServerHost(options, logs, faults);
try
{
    await host.Start();
}
catch (Exception fault) when (fault is IOException or SocketException or SqliteException or InvalidDataException)
{
    logs.CreateLogger("Program").LogCritical(fault, "The server can't start");
    Console.Error.WriteLine($"The server can't start at {options.Address} with {options.Data}: {fault.Message}");
    return 1;
}
Console.WriteLine($"ready {options.Url}");
await using var door = faults is null ? null : new TestDoor(new Switches(host, faults));
if (door is not null) Console.WriteLine($"server-test {await door.Start()}");

var end = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await (options.IsWithGame ? Task.WhenAny(end.Task, Console.In.ReadToEndAsync()) : end.Task);
return 0;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.TrySetResult();
}
