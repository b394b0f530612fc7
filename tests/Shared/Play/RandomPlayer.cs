using System.Text.Json.Nodes;

namespace Quillfern.Shared.Play;

/// <summary>
/// Presses whatever can be pressed, at random, except the buttons that quit the game or log out. Keeps the last steps, so that a fault can
/// be reported together with what led to it.
/// </summary>
/// <param name="game">A game that has been started.</param>
/// <param name="seed">The same seed leads to the same choices, as long as the game shows the same.</param>
/// <param name="isExpected">Returns whether an error is expected; null if none is.</param>
public sealed class RandomPlayer(PlayedGame game, int seed, Func<string, bool>? isExpected = null)
{
    private const int KEPT_STEPS = 25;

    // Texts change with the language, names don't.
    private static readonly string[] m_LeftAlone = ["LOGOUT", "door", "QuitGamePopup"];

    private readonly Random m_Random = new(seed);
    private readonly Queue<string> m_Steps = [];

    public int Clicks { get; private set; }

    /// <summary>How often each control was pressed, by its name and those of the two nodes around it.</summary>
    public SortedDictionary<string, int> Pressed { get; } = [];

    /// <summary>Plays for some time. Returns null if nothing went wrong, otherwise the errors and the steps before them.</summary>
    public async Task<string?> Play(TimeSpan time)
    {
        for (var end = DateTime.UtcNow + time; DateTime.UtcNow < end;)
        {
            try
            {
                await Step();
            }
            catch (HttpRequestException) when (game.HasEnded)
            {
                return Describe("The game has ended.", game.Said);
            }
            if (Clicks % 20 == 0 && await Faults() is { Length: > 0 } errors) return Describe(errors);
        }
        return await Faults() is { Length: > 0 } last ? Describe(last) : null;
    }

    private async Task<string[]> Faults() => [.. (await game.Errors()).Where(error => isExpected?.Invoke(error) != true)];

    private async Task Step()
    {
        var things = Reachable(await game.Look(), "").ToList();
        if (things.Exists(static thing => thing.Path.Contains("QuitGamePopup")))
        {
            Record("NoButton of QuitGamePopup");
            await game.Ask(HttpMethod.Post, "click", new JsonObject { ["in"] = "QuitGamePopup", ["name"] = "NoButton" });
        }
        else if (m_Random.Next(40) == 0)
        {
            Record("Escape");
            await game.Press("Escape");
        }
        else if (things.Count == 0)
        {
            await Task.Delay(100);
            return;
        }
        else
        {
            var thing = things[m_Random.Next(things.Count)];
            Record(thing.Path);
            // The press is anywhere on the control, so that sliders move and lists scroll.
            await game.Click(thing.X + (m_Random.NextDouble() - 0.5) * thing.Width * 0.8, thing.Y + (m_Random.NextDouble() - 0.5) * thing.Height * 0.8);
        }
        await Task.Delay(m_Random.Next(8) == 0 ? m_Random.Next(2500) : m_Random.Next(150));
    }

    private static IEnumerable<Thing> Reachable(JsonNode node, string path)
    {
        var name = (string)node["name"]!;
        if (m_LeftAlone.Contains(name) && name != "QuitGamePopup") yield break;
        path = path.Length == 0 ? name : $"{path}/{name}";
        if (node["pointer"] is not null && (bool)node["enabled"]!)
            yield return new Thing(path, (double)node["x"]!, (double)node["y"]!, (double)node["width"]!, (double)node["height"]!);
        if (node["children"] is not JsonArray children) yield break;
        foreach (var child in children)
            foreach (var thing in Reachable(child!, path)) yield return thing;
    }

    private void Record(string step)
    {
        Clicks++;
        var kind = string.Join('/', step.Split('/')[^Math.Min(3, step.Count(static letter => letter == '/') + 1)..]);
        Pressed[kind] = Pressed.GetValueOrDefault(kind) + 1;
        m_Steps.Enqueue($"{DateTime.UtcNow:HH:mm:ss.fff} {step}");
        if (m_Steps.Count > KEPT_STEPS) m_Steps.Dequeue();
    }

    private string Describe(params string[] faults) =>
        $"After {Clicks} clicks with seed {seed}:\n{string.Join('\n', faults)}\nThe last steps:\n{string.Join('\n', m_Steps)}";

    private readonly record struct Thing(string Path, double X, double Y, double Width, double Height);
}
