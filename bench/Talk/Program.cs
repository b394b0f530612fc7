// Lets two hundred players on the social connection write to their friends, and prints how long a line takes to arrive:
//   dotnet run --project bench/Talk -c Release [SECONDS]
using System.Diagnostics;
using System.Globalization;
using Quillfern.Protocol.Chat;
using Quillfern.Shared.Players;

const int PLAYERS = 200, FRIENDS = 4;
const double BAR = 100;

// The server refuses lines of players who write more than twenty a minute.
const double PAUSE = 4;
var seconds = args.Length > 0 ? int.Parse(args[0]) : 30;

using var server = new ServerProcess();
await server.Start();
var players = new SocialPlayer[PLAYERS];
await Parallel.ForAsync(0, PLAYERS, new ParallelOptions { MaxDegreeOfParallelism = 8 }, async (i, _) =>
{
    var player = server.NewPlayer();
    await player.LogIn();
    players[i] = new SocialPlayer(server.Address, player);
    await players[i].Join();
});
// Each player becomes a friend of the next few players.
for (var i = 0; i < PLAYERS; i++)
    for (var next = 1; next <= FRIENDS; next++)
        await server.Switch($$"""{"switch":"friend","userId":{{players[i].Player.Id}},"friendId":{{players[(i + next) % PLAYERS].Player.Id}}}""");
Console.WriteLine($"{PLAYERS} players with {2 * FRIENDS} friends each write for {seconds} s");

using var end = new CancellationTokenSource(TimeSpan.FromSeconds(seconds));
var (sent, times) = (0, new List<double>());
var listening = players.Select(Listen).ToArray();
await Task.WhenAll(players.Select(Write));
// The last lines are still on their way.
await Task.Delay(2_000);
foreach (var player in players) player.Dispose();
await Task.WhenAll(listening);

var sorted = times.Order().ToArray();
double At(double share) => sorted[(int)(share * (sorted.Length - 1))];
Console.WriteLine($"{sorted.Length:n0} of {sent:n0} lines arrived, {sorted.Length / seconds:n0} a second:"
    + $" median {At(0.5):n1} ms, 99 % {At(0.99):n1} ms (bar: {BAR}), worst {At(1):n1} ms");
return sorted.Length == sent && At(0.99) <= BAR ? 0 : 1;

async Task Write(SocialPlayer player)
{
    var own = Array.IndexOf(players, player);
    for (var friend = 1; !end.IsCancellationRequested; friend = friend % FRIENDS + 1)
    {
        await Task.Delay(TimeSpan.FromSeconds(PAUSE * (0.8 + 0.4 * Random.Shared.NextDouble())));
        Interlocked.Increment(ref sent);
        await player.Ask(PrivateChatCommands.SEND, new SendPrivateChatMessage
        {
            ReceiverUserId = players[(own + friend) % PLAYERS].Player.Id,
            Message = new(Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture), MessageType.Free),
        });
    }
}

async Task Listen(SocialPlayer player)
{
    try
    {
        while (true)
        {
            var told = await player.Wait<PrivateChatMessageReceived>(PrivateChatCommands.RECEIVED);
            if (!told.IsDone) throw new InvalidOperationException($"A line was refused: {told.Reason}.");
            // Writers receive their own lines, too.
            if (told.Message!.Sender == player.Player.Id) continue;
            var time = Stopwatch.GetElapsedTime(long.Parse(told.Message.Value, CultureInfo.InvariantCulture)).TotalMilliseconds;
            lock (times) times.Add(time);
        }
    }
    catch (Exception fault) when (fault is ObjectDisposedException or IOException or System.Net.Sockets.SocketException)
    {
        // The connection was closed at the end.
    }
}
