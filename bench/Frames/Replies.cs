using System.Diagnostics;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Gallery;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Shared.Players;

namespace Quillfern.Frames;

/// <summary>
/// Measures how much a reply as large as a catalogue slows down the frames during which it arrives. The lobby's animations play meanwhile.
/// </summary>
internal static class Replies
{
    private const int ROUNDS = 60, FRAMES_WITHOUT = 30, LEVELS = 8_600;

    public static void Measure()
    {
        using var server = new ServerProcess();
        var size = Task.Run(() => Prepare(server)).GetAwaiter().GetResult();
        var data = Directory.CreateTempSubdirectory("quillfern-replies-").FullName;
        var stage = new Stage(new HeadlessHost(Path.Combine(AppContext.BaseDirectory, "art"), data));
        stage.Root.Add(Exhibits.All.Single(static one => one.Name == "LobbyHub").Build());
        ExternalCommunicationManager.Instance.Init(
            new BaseConfig
            {
                ApiUrl = $"https://{server.Address}:8443/api/",
                PingUrl = $"https://{server.Address}:8443/check.txt",
                ServerCertificate = Path.Combine(server.Folder, "server-cert.pem"),
            },
            new ConnectionBoxes());
        for (var i = 0; i < 200; i++) Frame(stage);

        var (without, with) = (new double[ROUNDS], new double[ROUNDS]);
        for (var round = 0; round < ROUNDS; round++)
        {
            Litter(round);
            for (var i = 0; i < FRAMES_WITHOUT; i++) without[round] = Math.Max(without[round], Frame(stage));
            var reply = ExternalCommunicationManager.Instance.Call("config/get-config", [], HttpRecord.Read<GameDataResult>);
            while (!reply.IsCompleted) with[round] = Math.Max(with[round], Frame(stage));
            if (reply.Result.Value?.Levels?.Count != LEVELS) throw new InvalidOperationException($"The reply has not come: {reply.Result}");
        }
        stage.Quit();
        Directory.Delete(data, recursive: true);
        Console.WriteLine($"worst frame of half a second:      {Sprites.Median(without):f2} ms, at most {without.Max():f2}");
        // The slowest twentieth doesn't count, since other programs hold up a frame now and then.
        Array.Sort(with);
        var worst = with[ROUNDS * 19 / 20];
        Console.WriteLine($"worst frame while {size / 1000} KB come in:    {with[ROUNDS / 2]:f2} ms, "
            + $"in 19 of 20 times at most {worst:f2} {Bars.Hold(worst, 4)}, once {with[^1]:f2}");
    }

    private static async Task<int> Prepare(ServerProcess server)
    {
        await server.Start();
        var levels = string.Join(',', Enumerable.Range(1, LEVELS).Select(static level =>
            $$$"""{"levelId":{{{level}}},"xpNeeded":{{{level * 100}}},"rewardList":[{"type":"chips","value":{{{level * 1000}}}}]}"""));
        await server.Switch($$$"""{"switch":"answer","path":"config/get-config","set":{"/user":{},"/levelList":[{{{levels}}}]}}""");
        return levels.Length;
    }

    /// <summary>Leaves more garbage in memory each round, so that garbage collection doesn't always start at the same moment.</summary>
    private static void Litter(int round)
    {
        GC.Collect();
        for (var i = 0; i < round * 280; i++) _ = new byte[1000];
    }

    /// <summary>Steps a frame and returns its milliseconds. Pauses for garbage collection right before the frame count, too.</summary>
    private static double Frame(Stage stage)
    {
        var paused = GC.GetTotalPauseDuration();
        Thread.Sleep(4);
        paused = GC.GetTotalPauseDuration() - paused;
        var began = Stopwatch.GetTimestamp();
        stage.Step();
        return (Stopwatch.GetElapsedTime(began) + paused).TotalMilliseconds;
    }
}
