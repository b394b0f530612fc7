/*
 * Reads a JSON object of named animations into the model's Animations. Each animation's settings
 * are read first, then the keys of each part through a PartKeys of its own, then the events. Names
 * of slots and pictures are checked against the model while keys are read, so the model must hold
 * these beforehand. If an animation is refused, those read before it stay in the model.
 */
using System.Text.Json;

namespace Quillfern.Engine.Puppets;

internal static class AnimationReader
{
    private const float USUAL_BLEND = 0.16f;
    private const float SHORTEST_BLEND = 0.001f;
    /// <summary>
    /// The least time between the point where a loop starts again and the end. Without a loop start
    /// it is the least length of the whole animation.
    /// </summary>
    private const float SHORTEST_ROUND = 0.01f;

    public static void Read(PuppetModel model, JsonElement root)
    {
        foreach (var entry in root.EnumerateObject())
        {
            try
            {
                // An animation that has the same name as an earlier one replaces it.
                model.Animations[entry.Name] = Read(model, entry.Name, entry.Value);
            }
            catch (Exception fault) when (fault is FormatException or KeyNotFoundException or InvalidOperationException)
            {
                throw new FormatException($"{entry.Name}: {fault.Message}", fault);
            }
        }
        // This waits until all animations are read, because one may name a next animation that
        // comes later in the data.
        foreach (var animation in model.Animations.Values)
            if (animation.Next is { } next && !model.Animations.ContainsKey(next))
                throw new FormatException($"{animation.Name}: there is no animation {next}.");
    }

    private static PuppetAnimation Read(PuppetModel model, string name, JsonElement data)
    {
        // A missing "loop" has the kind Undefined and counts as no loop. True loops from 0, and a
        // number such as 0.5 loops from that time.
        var loop = data.TryGetProperty("loop", out var l) ? l : default;
        var animation = new PuppetAnimation
        {
            Name = name,
            Length = PuppetReader.Number(data, "length"),
            Track = (int)PuppetReader.Number(data, "track"),
            Blend = Math.Max(PuppetReader.Number(data, "blend", USUAL_BLEND), SHORTEST_BLEND),
            Loops = loop.ValueKind is JsonValueKind.True or JsonValueKind.Number,
            LoopsFrom = loop.ValueKind == JsonValueKind.Number ? loop.GetSingle() : 0,
            Next = data.TryGetProperty("next", out var next) ? next.GetString() : null,
        };
        if (animation.Length - animation.LoopsFrom < SHORTEST_ROUND) throw new FormatException("It has no length.");

        var keys = data.GetProperty("keys");
        foreach (var part in keys.EnumerateObject()) new PartKeys(model, animation, keys, part.Name).Add(part.Value, 0, 1);
        // Events are written like "0.2 step,0.5 land". An empty piece, as after a trailing comma,
        // has no words and is refused by ReadEvent.
        if (data.TryGetProperty("events", out var events))
            foreach (var text in (events.GetString() ?? "").Split(','))
                animation.Events.Add(ReadEvent(text.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        animation.Events.Sort((a, b) => a.Time.CompareTo(b.Time));
        return animation;
    }

    private static (float, string) ReadEvent(string[] words) =>
        words is [var time, var name] ? (KeyCurve.ReadNumber(time), name) : throw new FormatException("An event is a time and a name.");

    /// <summary>Reads the keys of one bone or slot: its own, and those that it borrows from another one with "like".</summary>
    private sealed class PartKeys(PuppetModel model, PuppetAnimation animation, JsonElement all, string part)
    {
        /// <summary>
        /// Counts the borrows made for this part. A chain without a circle has fewer borrows than
        /// there are parts, so a higher count than that proves a circle and ends the recursion.
        /// </summary>
        private int m_Depth;

        public void Add(JsonElement keys, float later, float strength)
        {
            // Borrowed keys must come first: AddValues and AddPictures remove what is there for
            // the same value or slot, so the part's own keys win.
            if (keys.TryGetProperty("like", out var like)) Borrow((like.GetString() ?? "").Split(' '), later, strength);
            foreach (var value in keys.EnumerateObject())
            {
                if (value.Name == "like") continue;
                // A plain number becomes a single key at time 0: 30 is read as "0 30".
                var text = value.Value.ValueKind == JsonValueKind.Number ? "0 " + value.Value.GetRawText() : value.Value.GetString() ?? "";
                if (value.Name == "picture") AddPictures(text, later);
                else AddValues(value.Name, text, later, strength);
            }
        }

        /// <summary>
        /// The words are a part, a delay and a strength; the last two may be left out. Along a
        /// chain, delays add up and strengths multiply: "arm 0.1 0.5" leading to "leg 0.2 0.5"
        /// gives 0.3 and 0.25. The keys still go to the part that borrows.
        /// </summary>
        private void Borrow(string[] words, float later, float strength)
        {
            if (++m_Depth > all.EnumerateObject().Count()) throw new FormatException($"{part} borrows from itself.");
            later += words.Length > 1 ? KeyCurve.ReadNumber(words[1]) : 0;
            strength *= words.Length > 2 ? KeyCurve.ReadNumber(words[2]) : 1;
            Add(all.GetProperty(words[0]), later, strength);
        }

        private void AddValues(string name, string text, float later, float strength)
        {
            var (value, rest) = Pose.Find(model, part, name);
            // The last argument is true only if the whole animation repeats, not if it loops from
            // a later time.
            var curve = new KeyCurve(text, animation.Length, animation is { Loops: true, LoopsFrom: 0 });
            animation.Values.RemoveAll(keys => keys.Value == value);
            animation.Values.Add(new ValueKeys(value, curve, rest, later, strength));
        }

        /// <summary>
        /// Pictures take over the delay of a borrow but not its strength.
        /// </summary>
        private void AddPictures(string text, float later)
        {
            var slot = model.Slots.FindIndex(s => s.Name == part);
            if (slot < 0) throw new FormatException($"There is no slot {part}.");
            animation.Pictures.RemoveAll(keys => keys.Slot == slot);
            animation.Pictures.Add(new PictureKeys(slot, [.. text.Split(',').Select(ReadPicture)], later));
        }

        private (float, string?, bool) ReadPicture(string text)
        {
            if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var time, var shown])
                throw new FormatException($"\"{text}\" is no picture at a time.");
            // "0.2 smile?" gives 0.2, "smile" and true. A "-" gives null, while "none" is passed
            // on as a name; neither has to be among the model's pictures.
            var picture = shown.TrimEnd('?');
            if (picture is not ("none" or "-") && !model.Pictures.ContainsKey(picture)) throw new FormatException($"There is no picture {picture}.");
            return (KeyCurve.ReadNumber(time), picture == "-" ? null : picture, shown.EndsWith('?'));
        }
    }
}
