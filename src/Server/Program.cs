using System.Runtime.InteropServices;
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
await host.Start();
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
