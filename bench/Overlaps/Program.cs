// Opens each window of the lobby and sits down at each kind of table, and lists what a player can't read or press there for longer than a moment:
//   dotnet run --project bench/Overlaps [-- [longer|shorter] [WIDTHxHEIGHT]]
// With "longer" or "shorter", all lists of the server have another length than usual. To play with them oneself, add "play" and any options of the
// game except those about the server and the data:
//   dotnet run --project bench/Overlaps -- longer play --test --offscreen
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine.Hosting;
using Quillfern.Overlaps;
using Quillfern.Server.Testing;
using Quillfern.Shared;
using Quillfern.Shared.Play;

var words = new Queue<string>(args);
bool? isLonger = words.TryPeek(out var length) && length is "longer" or "shorter" ? words.Dequeue() == "longer" : null;
var isPlayed = words.TryPeek(out var play) && play == "play" && words.Dequeue() == play;
var options = Options.Parse(isPlayed ? [.. words] : ["--offscreen", "--size", words.FirstOrDefault("1280x720")]);

using var server = new ServerInProcess(TimeProvider.System);
await using var door = new TestDoor(server.Switches);
if (isPlayed) Console.WriteLine($"server-test {door.Start().Result}");
Possessions.StageEvents(server);
// Villagers soon take all places of a small table.
server.Switch("""{"switch":"bots","perTable":5}""");
var lists = isLonger is { } longer ? new OtherLists(server, longer) : null;

var folder = Directory.CreateTempSubdirectory("quillfern-overlaps-").FullName;
options = options with { DataFolder = folder, Server = new($"https://{server.Address}:8443/"), ServerCertificate = server.Config.ServerCertificate };
if (options.Offscreen) Sdl.DrawOffscreen();
Tour? tour = null;
Log.Written.Add(static line =>
{
    if (line.Level == LogLevel.Error) Console.WriteLine(line);
});
GameStart.Play(options, window => window.FrameEnded += () =>
{
    if (window.Stage is { } stage) (tour ??= new Tour(stage, server, isPlayed ? null : window.Exit)).LookAtFrame();
});
Directory.Delete(folder, recursive: true);
if (isPlayed) return 0;
foreach (var path in lists?.Missing ?? []) Console.WriteLine($"The server hasn't sent {path}");
Console.WriteLine($"{tour?.Covers.Found} faults");
return tour?.Covers.Found == 0 ? 0 : 1;
