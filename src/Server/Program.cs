using System.Runtime.InteropServices;
using Quillfern.Server;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;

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
await using var server = new GameServer(options, new(), logs);
await server.Start();
Console.WriteLine($"ready {options.Url}");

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
