using System.Runtime.InteropServices;
using Quillfern.Protocol.Hosting;
using Quillfern.Server;
using Quillfern.Server.Core;
using Quillfern.Server.Storage;
using Quillfern.Server.Testing;

try
{
    await Run(ServerOptions.Parse(args));
    return (int)ServerEnd.Asked;
}
catch (Exception fault) when (StartFault.Of(fault) is { } end)
{
    Console.Error.WriteLine(end == ServerEnd.WrongOptions ? fault.Message : $"The server can't start: {fault.Message}");
    return (int)end;
}

static async Task Run(ServerOptions options)
{
    using var folder = DataFolder.Open(options.Data);
    using var logs = new FileLog(Path.Combine(options.Data, "server.log"));
    await using var host = new ServerHost(options, logs);
    try
    {
        await host.Start();
    }
    catch
    {
        logs.PutAside();
        throw;
    }
    Console.WriteLine($"ready {options.Url}");
    await using var door = host.Faults is { } faults ? new TestDoor(new Switches(host, faults)) : null;
    if (door is not null) Console.WriteLine($"server-test {await door.Start()}");

    var end = new TaskCompletionSource();
    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        // Ctrl+C, a closed terminal and the system's shutdown reach the game, too. The game then ends this server, so that the running hands
        // are played to their end.
        if (!options.IsWithGame) end.TrySetResult();
    }
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    using var hangUp = options.IsWithGame ? PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop) : null;
    if (!options.IsWithGame) await end.Task;
    else if (await ListenToGame(Console.In) is { } player) await host.Server.PlayOut(player);
}

// Reads what the game writes until the game has ended. Returns the number of the player who has closed the game, or null if it ended in
// another way, for example because it was killed.
static Task<int?> ListenToGame(TextReader game) => Task.Run(() =>
{
    int? player = null;
    while (game.ReadLine() is { } order) player ??= ServerOrders.WhoPlaysOut(order);
    return player;
});
