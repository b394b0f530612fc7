/*
 * Builds a PuppetModel from a figure's two JSON files. Names of bones and slots are turned into
 * list indices while reading, so whatever is referred to must already be in the model: puppet.json
 * comes before animations.json, and bones come before everything else. The small helpers at the
 * end decide what a missing property means, while wrong values throw and are reported with the
 * file's path.
 */
using System.Numerics;
using System.Text.Json;

namespace Quillfern.Engine.Puppets;

/// <summary>
/// Reads puppet.json and animations.json from a figure's folder. If a value is missing or wrong, the exception names the file.
/// </summary>
internal static class PuppetReader
{
    public static PuppetModel Read(string folder, string name)
    {
        var model = new PuppetModel();
        Read(Path.Combine(folder, "puppet.json"), root => ReadBuild(model, root, name));
        Read(Path.Combine(folder, "animations.json"), root => AnimationReader.Read(model, root));
        return model;
    }

    /// <summary>
    /// Only faults from the callback are wrapped; those from reading or parsing the file pass
    /// through as they are. The document is disposed on return, so the callback must copy out what
    /// it needs and keep no JsonElement.
    /// </summary>
    private static void Read(string file, Action<JsonElement> read)
    {
        using var document = JsonDocument.Parse(File.ReadAllBytes(file));
        try
        {
            read(document.RootElement);
        }
        catch (Exception fault) when (fault is FormatException or KeyNotFoundException or InvalidOperationException)
        {
            throw new FormatException($"{file}: {fault.Message}", fault);
        }
    }

    private static void ReadBuild(PuppetModel model, JsonElement root, string name)
    {
        // ReadBone looks for the parent among the bones added so far, so a parent must stand
        // before its children. Puppet.PlaceBones relies on that order, too, as it multiplies by
        // the parent's finished matrix.
        foreach (var (bone, data) in Entries(root, "bones")) model.Bones.Add(ReadBone(model, bone, data));
        foreach (var (slot, data) in Entries(root, "slots")) model.Slots.Add(ReadSlot(model, slot, data));
        foreach (var (picture, data) in Entries(root, "pictures"))
        {
            // A picture has two numbers or four: [10, 20] is only a pivot, [10, 20, 10, 90] also
            // puts the end at 10, 90.
            var end = data.GetArrayLength() > 2 ? new Vector2(data[2].GetSingle(), data[3].GetSingle()) : (Vector2?)null;
            model.Pictures[picture] = new PuppetPicture($"{name}/{picture}", ReadPoint(data), end);
        }
        foreach (var (skin, data) in Entries(root, "skins"))
            model.Skins[skin] = data.EnumerateObject().ToDictionary(part => part.Name, part => part.Value.GetString() ?? "");
        foreach (var (point, data) in Entries(root, "points"))
            model.Points[point] = (BoneOf(model, data.GetProperty("bone").GetString()), PointOf(data, "at"));
        // Needs the complete lists of bones and slots, since the index of a slot's value depends
        // on the number of bones. The value at rest is dropped because controls add differences: a
        // factor of 10 at a setting of 0.5 adds 5.
        foreach (var (control, data) in Entries(root, "controls"))
            model.Controls[control] = [.. from bone in data.EnumerateObject() from value in bone.Value.EnumerateObject()
                                          select (Pose.Find(model, bone.Name, value.Name).Value, value.Value.GetSingle())];
    }

    private static PuppetBone ReadBone(PuppetModel model, string name, JsonElement data)
    {
        var spring = data.TryGetProperty("spring", out var s)
            ? new PuppetSpring(PointOf(s, "tip"), Number(s, "rate", 4), Number(s, "calm", 0.35f), Number(s, "gain", 1), Number(s, "limit", 30))
            : null;
        var parent = data.TryGetProperty("parent", out var above) ? BoneOf(model, above.GetString()) : -1;
        return new PuppetBone(name, parent, PointOf(data, "at"), Number(data, "turn"), Flag(data, "mirror"), spring);
    }

    /// <summary>
    /// The first bone of "along" wins over "bone". With neither, the slot sits on the bone that has
    /// the slot's own name, and reading fails if there is none.
    /// </summary>
    private static PuppetSlot ReadSlot(PuppetModel model, string name, JsonElement data)
    {
        int[] along = data.TryGetProperty("along", out var bones) ? [.. bones.EnumerateArray().Select(b => BoneOf(model, b.GetString()))] : [];
        var bone = along.Length > 0 ? along[0] : BoneOf(model, data.TryGetProperty("bone", out var other) ? other.GetString() : name);
        var picture = data.TryGetProperty("picture", out var shown) ? shown.GetString() : null;
        return new PuppetSlot(name, bone, along, Number(data, "reach"), Flag(data, "front"), picture, Number(data, "alpha", 1));
    }

    /// <summary>
    /// Returns the first bone of that name. A null name matches none and throws like an unknown
    /// one.
    /// </summary>
    private static int BoneOf(PuppetModel model, string? name)
    {
        var bone = model.Bones.FindIndex(b => b.Name == name);
        return bone >= 0 ? bone : throw new FormatException($"There is no bone {name}.");
    }

    /// <summary>
    /// A missing group counts as empty. The entries are read lazily, so they must be used up before
    /// the document is disposed.
    /// </summary>
    public static IEnumerable<(string Name, JsonElement Data)> Entries(JsonElement data, string name) =>
        data.TryGetProperty(name, out var group) ? group.EnumerateObject().Select(entry => (entry.Name, entry.Value)) : [];

    /// <summary>
    /// The default only stands in for a missing property; a null or a text throws.
    /// </summary>
    public static float Number(JsonElement data, string name, float otherwise = 0) =>
        data.TryGetProperty(name, out var value) ? value.GetSingle() : otherwise;

    private static bool Flag(JsonElement data, string name) => data.TryGetProperty(name, out var value) && value.GetBoolean();
    private static Vector2 PointOf(JsonElement data, string name) => data.TryGetProperty(name, out var value) ? ReadPoint(value) : default;
    private static Vector2 ReadPoint(JsonElement data) => new(data[0].GetSingle(), data[1].GetSingle());
}
