// Opens each window once from a real lobby, and lists what covers texts and buttons there for longer than a moment:
//   dotnet run --project bench/Overlaps [-- WIDTHxHEIGHT]
using Quillfern.Desktop;
using Quillfern.Desktop.Hosting;
using Quillfern.Desktop.Window;
using Quillfern.Engine.Hosting;
using Quillfern.Overlaps;
using Quillfern.Shared.Players;

var size = (args is [var wanted, ..] ? wanted : "1280x720").Split('x').Select(int.Parse).ToArray();
var folder = Directory.CreateTempSubdirectory("quillfern-overlaps-").FullName;
Sdl.DrawOffscreen();
Tour? tour = null;
Log.Written.Add(static line =>
{
    if (line.Level == LogLevel.Error) Console.WriteLine(line);
});
GameStart.Play(new Options { Offscreen = true, DataFolder = folder, Address = OwnAddress.New(), Width = size[0], Height = size[1] }, window =>
    window.FrameEnded += () =>
    {
        if (window.Stage is { } stage) (tour ??= new Tour(stage, window.Exit)).Look();
    });
Directory.Delete(folder, recursive: true);
return tour?.Covers.Print() == 0 ? 0 : 1;
