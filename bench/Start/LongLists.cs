/*
 * Times starts of the game against one server process, with empty lists and with long ones, and
 * judges the difference. Measure signs in once so that the timed starts can share a folder, then
 * runs both kinds in turn. Before a start, the lists are handed to the server through its answer
 * switch; after it, clock and processor time are kept. Only the medians of the clock decide the
 * result.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Start;

/// <summary>
/// Measures how much later the lobby appears with a hundred missions and ten hunts than with none, in alternating starts. On a busy
/// machine, the processor's time says more than the clock.
/// </summary>
internal static class LongLists
{
    /// <summary>
    /// Seconds by which the median start with long lists may be later; a difference of exactly 0.1
    /// still passes.
    /// </summary>
    private const double BAR = 0.1;
    private const int MISSIONS = 100, HUNTS = 10;

    /// <summary>
    /// Returns 0 within the bar and 1 above it, which becomes the exit code. It needs at least one
    /// start of each kind, because Middle can't pick from an empty list.
    /// </summary>
    public static async Task<int> Measure(int starts)
    {
        using var server = new ServerProcess();
        await server.Start();
        var folder = Directory.CreateTempSubdirectory("quillfern-start-").FullName;
        string[] way = ["--server", $"https://{server.Address}:8443/", "--server-cert", Path.Combine(server.Folder, "server-cert.pem")];
        using (var first = new PlayedGame(folder, way)) await first.SignIn();
        List<(double Clock, double Work)> none = [], many = [];
        for (var i = 0; i < starts; i++)
        {
            none.Add(await Start(0, 0));
            many.Add(await Start(MISSIONS, HUNTS));
        }
        PlayedGame.DeleteFolder(folder);
        Report("without missions", none);
        Report($"with {MISSIONS} and {HUNTS} hunts", many);
        var later = Middle(many.Select(static start => start.Clock)) - Middle(none.Select(static start => start.Clock));
        Console.WriteLine($"{later:f2} s later (bar: {BAR})");
        return later <= BAR ? 0 : 1;

        async Task<(double, double)> Start(int missions, int hunts)
        {
            // Both lists are set before the clock starts, so this costs no measured time. They
            // hold for one answer, so empty lists are sent anew as well.
            await Change("daily-mission/get-list", "/missions", [.. Enumerable.Range(0, missions).Select(Mission)]);
            await Change("game-event/get-game-events", "/gameEvents/blitzEvent", [.. Enumerable.Range(0, hunts).Select(Hunt)]);
            var begun = Stopwatch.GetTimestamp();
            using var game = new PlayedGame(folder, way);
            await game.Expect("LobbyHub");
            // The process is read while the game still runs, since the game is only disposed on
            // return.
            using var process = Process.GetProcessById(game.ProcessId);
            return (Stopwatch.GetElapsedTime(begun).TotalSeconds, process.TotalProcessorTime.TotalSeconds);
        }

        Task Change(string path, string list, JsonArray value) =>
            server.Switch(new JsonObject { ["switch"] = "answer", ["path"] = path, ["times"] = 1, ["set"] = new JsonObject { [list] = value } }.ToJsonString());
    }

    private static void Report(string what, List<(double Clock, double Work)> starts)
    {
        var clocks = starts.ConvertAll(static start => start.Clock);
        var work = Middle(starts.Select(static start => start.Work));
        Console.WriteLine($"{what}: {Middle(clocks):f2} s ({clocks.Min():f2} to {clocks.Max():f2}), {work:f2} s of the processor's time");
    }

    /// <summary>
    /// Takes the upper one of two middle values instead of their mean: of 10 times, the sixth
    /// smallest.
    /// </summary>
    private static double Middle(IEnumerable<double> times) => times.Order().ElementAt(times.Count() / 2);

    private static JsonNode Mission(int i) => Make(i).ToJson();

    /// <summary>
    /// Progress runs from 0 to 14 and so stays below the target of 15: mission 37 has 7.
    /// </summary>
    private static Mission Make(int i) => new()
    {
        MissionId = 900_000_000 + i,
        MissionType = MissionTypes.DAILY,
        Title = "MISSION_PLAY_HANDS",
        Description = "MISSION_PLAY_HANDS_INFO",
        Keyword = MissionKeywords.PLAY_HANDS,
        Progress = i % 15,
        Target = 15,
        DisplayOrder = i,
        Rewards = [new(MissionRewards.ACTIVITY_POINTS, 10), Prize.Experience(10)],
    };

    /// <summary>
    /// Each hunt's missions have numbers of their own: hunt 3 gets 1030 to 1037, beyond the 0 to 99
    /// of the daily ones.
    /// </summary>
    private static JsonNode Hunt(int i) => new GameEventData
    {
        GameEventID = 900_000 + i,
        StartDate = 1,
        EndDate = 4_000_000_000,
        EventTitleLanguageKey = "CASH_GAME",
        ThemeColor = "PINK",
        Missions = [.. Enumerable.Range(0, 8).Select(mission => Make(1_000 + i * 10 + mission))],
        Achievement =
            new() { AchievementId = 900_000 + i, Type = MissionTypes.HUNT, Levels = [new() { Level = 1, Target = 100 }, new() { Level = 2, Target = 200 }] },
    }.ToJson();
}
