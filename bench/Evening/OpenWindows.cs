using System.Text.Json.Nodes;
using Quillfern.Players;
using Quillfern.Weather.Tests.Play;

namespace Quillfern.Evening;

/// <summary>
/// Plays a cash table, a cup, the wheel and blackjack at once, while one window after the other is opened over them. Only what is free is pressed,
/// and no turn may run out.
/// </summary>
internal sealed class OpenWindows(PlayedGame game)
{
    private const string NONE = "no window";
    private static readonly TimeSpan m_BetweenWindows = TimeSpan.FromSeconds(4), m_BetweenTables = TimeSpan.FromSeconds(10);

    /// <summary>Those in the menu begin with its button.</summary>
    private static readonly string[] m_Windows =
        ["MissionsButton", "VaultButton", "SideGamesButton", "ChipCounter", "AddTable", "OwnLeague", "MenuButton gear", "MenuButton mail", "MenuButton letterbox"];

    private static readonly string[] m_Answers = ["CallButton", "StandButton", "Bet 100", "RaiseButton", "FoldButton", "PlayAgainButton"];

    private readonly Dictionary<string, (int Answered, int RunOut)> m_Turns = [];
    private readonly HashSet<string> m_Away = [];
    private string m_Open = NONE;

    /// <summary>What lay over the table when it called; its answer is still to come.</summary>
    private string? m_CalledUnder;

    public static async Task<int> Play(double minutes)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-turns-").FullName;
        int runOut;
        using (var game = new PlayedGame(folder, "--address", OwnAddress.New()))
        {
            await game.SignIn();
            await game.Switch("""{"switch":"account","userId":1001,"chips":3000000}""");
            await game.SitDown();
            runOut = await new OpenWindows(game).Play(DateTime.UtcNow.AddMinutes(minutes));
        }
        PlayedGame.Forget(folder);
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
        foreach (var error in await game.Errors()) Console.WriteLine(error);
        return m_Turns.Values.Sum(static turns => turns.RunOut);
    }

    private static string NameOf(JsonNode node) => (string?)node["name"] ?? "";

    private static bool Says(JsonNode tile, string word) => PlayedGame.All(tile).Any(part => (string?)part["text"] == word);

    /// <summary>Wherever he is away his time has run out.</summary>
    private async Task<bool> ComeBack(JsonNode[] tables)
    {
        m_Away.RemoveWhere(name => !tables.Any(tile => NameOf(tile) == name && Says(tile, "AWAY")));
        if (tables.FirstOrDefault(static tile => Says(tile, "AWAY")) is not { } away) return false;
        if (m_Away.Add(NameOf(away))) Count(answered: 0, runOut: 1);
        await game.Click(NameOf(away));
        return true;
    }

    /// <summary>Answers what is in sight, else looks at a table that calls.</summary>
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
        return true;
    }

    private void Count(int answered, int runOut)
    {
        var window = m_CalledUnder ?? m_Open;
        m_CalledUnder = null;
        var before = m_Turns.GetValueOrDefault(window);
        m_Turns[window] = (before.Answered + answered, before.RunOut + runOut);
    }

    /// <summary>The cup first, then the wheel, then blackjack.</summary>
    private async Task<bool> Join(JsonNode[] seen, int open)
    {
        var button = open < 3 ? "AddTable" : "icons/blackjack";
        if (open > 3 || !seen.Any(node => NameOf(node) == button) || !(await game.Click(button)).IsDone) return false;
        await Task.Delay(800);
        var location = open switch { 1 => "l2001 ", 2 => "l3001 ", _ => "l4001" };
        var seat = PlayedGame.All(await game.Look()).Select(NameOf).FirstOrDefault(name => name.StartsWith("Play r", StringComparison.Ordinal) && name.Contains(location, StringComparison.Ordinal));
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
