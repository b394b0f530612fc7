using System.Diagnostics;
using System.Text.Json.Nodes;
using Quillfern.Shared.Play;
using Quillfern.Shared.Players;

namespace Quillfern.Evening;

/// <summary>
/// Plays a cash table, a cup, the wheel and blackjack at the same time. Meanwhile, one window after the other opens above the tables, and
/// the player uses packs, chests, wheels and dice. Fails if a turn runs out, or if a press on "Your turn" doesn't lead to the answer
/// buttons within a second.
/// </summary>
internal sealed class OpenWindows(PlayedGame game)
{
    private const string NONE = "no window";
    private static readonly TimeSpan m_BetweenWindows = TimeSpan.FromSeconds(4), m_BetweenTables = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan m_LongestWay = TimeSpan.FromSeconds(1), m_LongestLook = TimeSpan.FromSeconds(5);

    /// <summary>For each window, the buttons that lead to it from the table.</summary>
    private static readonly string[] m_Windows =
    [
        "MissionsButton", "VaultButton", "SideGamesButton", "ChipCounter", "AddTable", "OwnLeague", "MenuButton gear", "MenuButton mail",
            "MenuButton letterbox",
        "MenuButton inventory CARD_PACK_CLASSIC UseButton",
        "MenuButton inventory CHEST_CLASSIC UseButton",
        "MenuButton inventory SPIN_TOKEN UseButton SpinButton",
        "MenuButton inventory DICE_JADE UseButton DeluxeRollButton",
        "ChipCounter Buy1001 PayButton",
    ];

    /// <summary>The items that the player needs to use a pack, a chest, a wheel and dice.</summary>
    private static readonly int[] m_Things = [3001, 2001, 3301, 3101];

    private static readonly string[] m_Answers = ["CallButton", "StandButton", "Bet 100", "RaiseButton", "FoldButton", "PlayAgainButton"];

    private readonly Dictionary<string, (int Answered, int RunOut)> m_Turns = [];
    private readonly HashSet<string> m_Away = [];
    private readonly Dictionary<string, TimeSpan> m_Slowest = [];
    private string m_Open = NONE;

    /// <summary>
    /// The window that was open above the table when the player pressed "Your turn". Null if there was none, and after the player has
    /// answered or missed their turn.
    /// </summary>
    private string? m_CalledUnder;

    public static async Task<int> Play(double minutes)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-turns-").FullName;
        int runOut;
        using (var game = new PlayedGame(folder, "--address", OwnAddress.New()))
        {
            await game.SignIn();
            await game.Switch("""{"switch":"account","userId":1001,"chips":3000000}""");
            await game.Switch("""{"switch":"store","userId":1001,"cents":1000000}""");
            foreach (var thing in m_Things) await game.Switch($$"""{"switch":"give","userId":1001,"itemId":{{thing}},"amount":500}""");
            await game.SitDown();
            runOut = await new OpenWindows(game).Play(DateTime.UtcNow.AddMinutes(minutes));
        }
        PlayedGame.DeleteFolder(folder);
        return runOut == 0 ? 0 : 1;
    }

    private async Task<int> Play(DateTime end)
    {
        var (nextWindow, nextTable, windows) = (DateTime.UtcNow, DateTime.UtcNow, 0);
        for (; DateTime.UtcNow < end; await Task.Delay(200))
        {
            var seen = PlayedGame.All(await game.Look()).ToArray();
            var tables = seen.Where(static node => NameOf(node).StartsWith("Table ", StringComparison.Ordinal)).ToArray();
            if (await ComeBack(tables) || await Answer(seen, tables)) continue;
            if (m_Open == NONE && DateTime.UtcNow > nextTable && await Join(seen, tables.Length)) nextTable = DateTime.UtcNow + m_BetweenTables;
            else if (DateTime.UtcNow > nextWindow)
            {
                nextWindow = DateTime.UtcNow + m_BetweenWindows;
                if (m_Open == NONE) await Open(m_Windows[windows++ % m_Windows.Length]);
                else await Close();
            }
        }
        foreach (var (window, (answered, runOut)) in m_Turns.OrderBy(static turns => turns.Key))
            Console.WriteLine($"{window}: {answered + runOut} turns asked, {answered} answered, {runOut} run out");
        foreach (var (window, time) in m_Slowest.OrderBy(static slowest => slowest.Key))
            Console.WriteLine($"{window}: from \"Your turn\" to the answers {time.TotalSeconds:f2} s at most");
        foreach (var error in await game.Errors()) Console.WriteLine(error);
        return m_Turns.Values.Sum(static turns => turns.RunOut) + m_Slowest.Values.Count(static time => time > m_LongestWay);
    }

    private static string NameOf(JsonNode node) => (string?)node["name"] ?? "";

    private static bool Says(JsonNode tile, string word) => PlayedGame.All(tile).Any(part => (string?)part["text"] == word);

    /// <summary>Returns to a table where the player is away, and counts the turn that has run out there.</summary>
    private async Task<bool> ComeBack(JsonNode[] tables)
    {
        m_Away.RemoveWhere(name => !tables.Any(tile => NameOf(tile) == name && Says(tile, "AWAY")));
        if (tables.FirstOrDefault(static tile => Says(tile, "AWAY")) is not { } away) return false;
        if (m_Away.Add(NameOf(away))) Count(answered: 0, runOut: 1);
        await game.Click(NameOf(away));
        return true;
    }

    /// <summary>Presses an answer button if one is visible. Otherwise opens a table where it is the player's turn.</summary>
    private async Task<bool> Answer(JsonNode[] seen, JsonNode[] tables)
    {
        foreach (var answer in m_Answers.Where(answer => seen.Any(node => NameOf(node) == answer && (bool?)node["enabled"] == true)))
            if ((await game.Click(answer)).IsDone)
            {
                if (answer != "PlayAgainButton") Count(answered: 1, runOut: 0);
                else if (await game.Sees("PlayButton", 5)) await game.Click("PlayButton");
                return true;
            }
        if (tables.FirstOrDefault(static tile => Says(tile, "YOUR TURN")) is not { } calling || !(await game.Click(NameOf(calling))).IsDone) return false;
        if (m_Open != NONE) m_CalledUnder = m_Open;
        m_Open = NONE;
        await Reach();
        return true;
    }

    /// <summary>
    /// Presses the first answer button that appears after a press on "Your turn", and records how long it took to appear. Records nothing
    /// if the turn ends before that.
    /// </summary>
    private async Task Reach()
    {
        var way = Stopwatch.StartNew();
        while (way.Elapsed < m_LongestLook)
        {
            var seen = PlayedGame.All(await game.Look()).ToArray();
            var answer = m_Answers.FirstOrDefault(answer => seen.Any(node => NameOf(node) == answer && (bool?)node["enabled"] == true));
            if (answer is null && !seen.Any(static node => (string?)node["text"] == "YOUR TURN")) return;
            if (answer is null || !(await game.Click(answer)).IsDone) continue;
            var window = m_CalledUnder ?? m_Open;
            if (way.Elapsed > m_Slowest.GetValueOrDefault(window)) m_Slowest[window] = way.Elapsed;
            if (answer != "PlayAgainButton") Count(answered: 1, runOut: 0);
            return;
        }
        m_Slowest[m_CalledUnder ?? m_Open] = way.Elapsed;
    }

    private void Count(int answered, int runOut)
    {
        var window = m_CalledUnder ?? m_Open;
        m_CalledUnder = null;
        var before = m_Turns.GetValueOrDefault(window);
        m_Turns[window] = (before.Answered + answered, before.RunOut + runOut);
    }

    /// <summary>Joins one more table: a cup after the first table, then a table with a prize wheel, then blackjack.</summary>
    /// <param name="open">The number of tables at which the player sits.</param>
    private async Task<bool> Join(JsonNode[] seen, int open)
    {
        var button = open < 3 ? "AddTable" : "icons/blackjack";
        if (open > 3 || !seen.Any(node => NameOf(node) == button) || !(await game.Click(button)).IsDone) return false;
        await Task.Delay(800);
        var location = open switch { 1 => "l2001 ", 2 => "l3001 ", _ => "l4001" };
        var seat = PlayedGame.All(await game.Look()).Select(NameOf)
            .FirstOrDefault(name => name.StartsWith("Play r", StringComparison.Ordinal) && name.Contains(location, StringComparison.Ordinal));
        if (seat is null || !(await game.Click(seat)).IsDone || !await game.Sees("PlayButton", 5)) await game.Press("Escape");
        else
        {
            await Task.Delay(500);
            if ((await game.Click("PlayButton")).IsDone) Console.WriteLine($"One more table: {seat}");
        }
        return true;
    }

    private async Task Open(string window)
    {
        foreach (var button in window.Split(' '))
        {
            if (!(await game.Click(button)).IsDone) return;
            m_Open = window;
            await Task.Delay(300);
        }
    }

    private async Task Close()
    {
        m_Open = NONE;
        await game.Press("Escape");
    }
}
