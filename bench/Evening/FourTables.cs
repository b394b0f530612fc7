using Quillfern.Weather.Tests.Play;

namespace Quillfern.Evening;

/// <summary>Plays one table for a while, then four, and tells what that costs.</summary>
internal static class FourTables
{
    private const int TABLES = 4;
    private const double MOST_TIMES_AS_LONG = 1.3;

    public static async Task<int> Play(double minutes)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-tables-").FullName;
        using var game = new PlayedGame(folder, "--address", PlayedGame.FreeAddress());
        await game.SignIn();
        await game.Switch("""{"switch":"account","userId":1001,"chips":1000000}""");
        await game.Follow("PlayButton", "SelectButton", "PlayButton");
        await game.Expect("PokerView");
        await Answer(game, 0.5);
        await game.Health();
        var one = await Measure(game, 1);

        for (var i = 1; i < TABLES; i++)
        {
            await game.Follow("AddTable", "Play r3a0l1001", "PlayButton");
            await Answer(game, 0.1);
        }
        await game.Health();
        var worst = 0.0;
        for (var minute = 1; minute <= minutes; minute++) worst = Math.Max(worst, await Measure(game, TABLES));
        var errors = await game.Errors();
        foreach (var error in errors) Console.WriteLine(error);
        Console.WriteLine($"{errors.Length} errors; a frame with {TABLES} tables takes {worst / one:f2} times as long as with one (bar: {MOST_TIMES_AS_LONG})");
        return errors.Length == 0 && worst < one * MOST_TIMES_AS_LONG ? 0 : 1;
    }

    /// <summary>Plays for a minute; gives the median of a frame in milliseconds.</summary>
    private static async Task<double> Measure(PlayedGame game, int tables)
    {
        await Answer(game, 1);
        var health = await game.Health();
        var median = (double)health["frameMilliseconds"]!["median"]!;
        Console.WriteLine($"{tables} tables: {median:f3} ms a frame, {(long)health["memoryBytes"]! / 1e6:f1} MB, {health["allocatedBytesPerFrame"]} bytes a frame");
        return median;
    }

    /// <summary>Calls wherever it is his turn, and looks at the other tables when they call him.</summary>
    private static async Task Answer(PlayedGame game, double minutes)
    {
        for (var end = DateTime.UtcNow.AddMinutes(minutes); DateTime.UtcNow < end; await Task.Delay(500))
        {
            if ((await game.Click("CallButton")).IsDone || (await game.Click("BackButton")).IsDone) continue;
            var calling = PlayedGame.All(await game.Look()).FirstOrDefault(static node =>
                (string?)node["type"] == "MultiTableSelectable" && PlayedGame.All(node).Any(static part => (string?)part["type"] == "TurnRing"));
            if (calling is not null) await game.Click((string)calling["name"]!);
        }
    }
}
