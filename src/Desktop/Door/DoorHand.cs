using System.Numerics;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Input;

namespace Quillfern.Desktop.Door;

/// <summary>The reason why a script's request can't be carried out, with the HTTP status of the answer.</summary>
internal sealed class DoorRefusal(int status, string message) : Exception(message)
{
    public int Status => status;
}

/// <summary>
/// Moves the pointer, presses and types for a script. Like a player, a script can only press what can be seen and reached. Runs on the game
/// thread, between frames.
/// </summary>
internal sealed class DoorHand(Stage stage, FrameQueue frames)
{
    private const float FRAMES_PER_SECOND = 60;

    /// <summary>
    /// The number of seconds for which a press is tried again, since a fading shade or a short lock may cover the target.
    /// </summary>
    private const double PATIENCE = 1;

    public async Task<string> Click(JsonElement where)
    {
        var (place, name) = await Reach(where);
        Post(InputKind.Move, place);
        await frames.NextFrame();
        Post(InputKind.Down, place);
        await frames.NextFrame();
        Post(InputKind.Up, place);
        await frames.NextFrame();
        return name;
    }

    public async Task<string> Drag(JsonElement how)
    {
        var ((from, name), (to, _)) = (await Reach(how.GetProperty("from")), Find(how.GetProperty("to"), mustAnswer: false));
        var steps = Math.Max(2, (int)((how.TryGetProperty("seconds", out var seconds) ? seconds.GetSingle() : 0.3f) * FRAMES_PER_SECOND));
        Post(InputKind.Move, from);
        await frames.NextFrame();
        Post(InputKind.Down, from);
        for (var i = 1; i <= steps; i++)
        {
            await frames.NextFrame();
            Post(InputKind.Move, Vector2.Lerp(from, to, (float)i / steps));
        }
        await frames.NextFrame();
        Post(InputKind.Up, to);
        await frames.NextFrame();
        return name;
    }

    public async Task<string> Turn(JsonElement how)
    {
        var (place, name) = Find(how, mustAnswer: false);
        Post(InputKind.Move, place);
        stage.Pointer.Post(new InputEvent(InputKind.Wheel, new Vector2(0, how.GetProperty("notches").GetSingle())));
        await frames.NextFrame();
        return name;
    }

    public async Task<string> Type(string text)
    {
        foreach (var letter in text.EnumerateRunes()) stage.Pointer.Post(new InputEvent(InputKind.Text) { Text = letter.ToString() });
        await frames.NextFrame();
        return text;
    }

    public async Task<string> Press(JsonElement how)
    {
        var name = how.GetProperty("key").GetString();
        if (!Enum.TryParse<Key>(name, ignoreCase: true, out var key)) throw new DoorRefusal(400, $"There is no key {name}.");
        var down = new InputEvent(InputKind.KeyDown) { Key = key, Control = Is("control"), Shift = Is("shift") };
        stage.Pointer.Post(down);
        await frames.NextFrame();
        stage.Pointer.Post(down with { Kind = InputKind.KeyUp });
        await frames.NextFrame();
        return key.ToString();

        bool Is(string modifier) => how.TryGetProperty(modifier, out var held) && held.GetBoolean();
    }

    public async Task<string> Wait(JsonElement what)
    {
        var gone = what.TryGetProperty("gone", out var isGone) && isGone.GetBoolean();
        var latest = stage.Time.Real + (what.TryGetProperty("seconds", out var seconds) ? seconds.GetDouble() : 10);
        while (Matching(what).Any() == gone)
        {
            if (stage.Time.Real > latest) throw new DoorRefusal(408, $"{Describe(what)} {(gone ? "is still there" : "has not come")}.");
            await frames.NextFrame();
        }
        return Describe(what);
    }

    private async Task<(Vector2 Place, string Name)> Reach(JsonElement where)
    {
        for (var latest = stage.Time.Real + PATIENCE; ;)
        {
            try
            {
                return Find(where);
            }
            catch (DoorRefusal refusal) when (refusal.Status == 409 && stage.Time.Real < latest)
            {
                await frames.NextFrame();
            }
        }
    }

    private void Post(InputKind kind, Vector2 canvas) =>
        stage.Pointer.Post(new InputEvent(kind, stage.Screen.ToPixels(canvas)) { Button = kind == InputKind.Move ? 0 : 1 });

    /// <summary>
    /// Returns the position to press, and the name of the node there. If several nodes match, the topmost one that can be pressed is
    /// chosen.
    /// </summary>
    private (Vector2 Place, string Name) Find(JsonElement where, bool mustAnswer = true)
    {
        if (where.TryGetProperty("x", out var x)) return (new Vector2(x.GetSingle(), where.GetProperty("y").GetSingle()), "");
        var found = Matching(where).Reverse().ToList();
        if (found.Count == 0) throw new DoorRefusal(404, $"{Describe(where)} is not to be seen.");
        var best = found.Find(node => !mustAnswer || WhyNot(node) is null);
        if (best is null) throw new DoorRefusal(409, $"{Describe(where)} can't be pressed: {WhyNot(found[0])}.");
        return (best.Box.Centre, best.Node.Name);
    }

    private IEnumerable<SeenNode> Matching(JsonElement what)
    {
        var all = SeenNode.Look(stage).Seen();
        if (TextOf(what, "in") is { } outer) all = all.Where(node => IsCalled(node, outer)).SelectMany(static node => node.Seen());
        var (name, text) = (TextOf(what, "name"), TextOf(what, "text"));
        if (name is null && text is null) throw new DoorRefusal(400, "A name or a text is needed.");
        return all.Where(node => (name is null || IsCalled(node, name))
            && (text is null || string.Equals(node.Text?.Trim(), text.Trim(), StringComparison.OrdinalIgnoreCase)));
    }

    private string? WhyNot(SeenNode wanted)
    {
        if (!wanted.IsEnabled) return "it is disabled";
        var met = stage.At(wanted.Box.Centre);
        if (met is null) return "nothing there answers the pointer";
        if (!IsBelow(met, wanted.Node) && !IsBelow(wanted.Node, met)) return $"{met.Name} lies on top";
        return stage.Pointer.IsTooSoon(wanted.Box.Centre) ? "it has come there only just now" : null;
    }

    private static bool IsBelow(Node? node, Node above)
    {
        while (node is not null && node != above) node = node.Parent;
        return node is not null;
    }

    private static bool IsCalled(SeenNode node, string name) => node.Node.Name == name || node.Node.GetType().Name == name;
    private static string? TextOf(JsonElement what, string member) => what.TryGetProperty(member, out var text) ? text.GetString() : null;
    private static string Describe(JsonElement what) => TextOf(what, "name") ?? $"\"{TextOf(what, "text")}\"";
}
