/*
 * Measures whether playing at four tables slows down the frames too much. The public Play makes a
 * temporary folder for the private one, which seats one game at a single table and another at
 * four. Each minute Answer keeps both games playing at once, and then the median frame times of
 * the two are divided. The exit code is 0 only if the median of these factors stays under the
 * limit and the game with four tables reports no errors.
 */
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Evening;

/// <summary>
/// Compares the frame times of a game at four tables with those of a game at one. Both games run at the same time, so that other programs
/// slow down both.
/// </summary>
internal static class FourTables
{
    private const int TABLES = 4;
    private const double MOST_TIMES_AS_LONG = 1.3;

    public static async Task<int> Play(double minutes)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-tables-").FullName;
        var result = await Play(folder, minutes);
        // The inner Play has disposed of both games by now, so neither still runs in the folder
        // that is deleted.
        PlayedGame.DeleteFolder(folder);
        return result;
    }

    private static async Task<int> Play(string folder, double minutes)
    {
        using var one = await SitDown(folder, 1);
        using var four = await SitDown(folder, TABLES);
        var factors = new List<double>();
        for (var minute = 1; minute <= minutes; minute++)
        {
            await Task.WhenAll(Answer(one, 1), Answer(four, 1));
            var (few, many) = (await one.Health(), await four.Health());
            var (fast, slow) = ((double)few["frameMilliseconds"]!["median"]!, (double)many["frameMilliseconds"]!["median"]!);
            factors.Add(slow / fast);
            Console.WriteLine($"minute {minute}: one table {fast:f3} ms a frame, four {slow:f3} ms ({slow / fast:f2} times), "
                + $"{(long)many["memoryBytes"]! / 1e6:f1} MB, {many["allocatedBytesPerFrame"]} bytes a frame");
        }
        var errors = await four.Errors();
        foreach (var error in errors) Console.WriteLine(error);
        // The middle factor, so that a single disturbed minute doesn't decide. With ten minutes it
        // is the sixth smallest.
        var factor = factors.Order().ElementAt(factors.Count / 2);
        Console.WriteLine($"{errors.Length} errors; a frame with four tables takes {factor:f2} times as long as with one (bar: {MOST_TIMES_AS_LONG})");
        return errors.Length == 0 && factor < MOST_TIMES_AS_LONG ? 0 : 1;
    }

    private static async Task<PlayedGame> SitDown(string folder, int tables)
    {
        // The folder is named after the number of tables, and each game gets its own address, so
        // the two don't share data.
        var game = new PlayedGame(Path.Combine(folder, $"{tables}"), "--address", OwnAddress.New());
        await game.SignIn();
        await game.Switch("""{"switch":"account","userId":1001,"chips":1000000}""");
        await game.SitDown();
        // Starts at 1, because SitDown has already taken the first table.
        for (var i = 1; i < tables; i++)
        {
            await game.PressAll("AddTable", "Play r3a0l1001 5000", "PlayButton");
            // Six seconds of play before the next table is added, so that turns at the tables
            // already open get an answer.
            await Answer(game, 0.1);
        }
        await game.Health();
        return game;
    }

    /// <summary>Calls when it is the player's turn at the visible table. Otherwise opens a table where it is their turn.</summary>
    private static async Task Answer(PlayedGame game, double minutes)
    {
        for (var end = DateTime.UtcNow.AddMinutes(minutes); DateTime.UtcNow < end; await Task.Delay(500))
        {
            // Even after a successful click, continue still runs the loop's delay of half a
            // second. The click on another table is tried only if neither button could be pressed.
            if ((await game.Click("CallButton")).IsDone || (await game.Click("BackButton")).IsDone) continue;
            // A table where it is the player's turn is recognised by a TurnRing somewhere inside
            // its node.
            var calling = PlayedGame.All(await game.Look()).FirstOrDefault(static node =>
                ((string?)node["name"])?.StartsWith("Table ", StringComparison.Ordinal) == true
                    && PlayedGame.All(node).Any(static part => (string?)part["type"] == "TurnRing"));
            if (calling is not null) await game.Click((string)calling["name"]!);
        }
    }
}
