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
await using var server = new GameServer(options, logs);
await server.Start();
Console.WriteLine($"ready {options.Url}");

if (options.IsWithGame) await Console.In.ReadToEndAsync();
else await Task.Delay(Timeout.Infinite);
return 0;
