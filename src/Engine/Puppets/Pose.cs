namespace Quillfern.Engine.Puppets;

/// <summary>
/// The order of the numbers in a pose, an array with every number that animations can change: five numbers for each bone, then two for each
/// slot.
/// </summary>
internal static class Pose
{
    public const int X = 0, Y = 1, TURN = 2, WIDE = 3, TALL = 4, ALPHA = 0, BEND = 1;
    private const int PER_BONE = 5, PER_SLOT = 2;

    private static readonly string[] m_BoneValues = ["x", "y", "turn", "wide", "tall"];

    public static int SizeOf(PuppetModel model) => OfSlot(model, model.Slots.Count);
    public static int OfBone(int bone) => bone * PER_BONE;
    public static int OfSlot(PuppetModel model, int slot) => model.Bones.Count * PER_BONE + slot * PER_SLOT;

    public static bool IsAlpha(PuppetModel model, int value) =>
        value >= OfSlot(model, 0) && (value - OfSlot(model, 0)) % PER_SLOT == ALPHA;

    /// <summary>Returns the index of a named value of a bone or slot, and the value that it has at rest.</summary>
    public static (int Value, float AtRest) Find(PuppetModel model, string part, string name)
    {
        if (name is "alpha" or "bend")
        {
            var slot = model.Slots.FindIndex(s => s.Name == part);
            if (slot >= 0) return name == "alpha" ? (OfSlot(model, slot) + ALPHA, model.Slots[slot].Alpha) : (OfSlot(model, slot) + BEND, 1);
        }
        var (bone, value) = (model.Bones.FindIndex(b => b.Name == part), Array.IndexOf(m_BoneValues, name));
        if (bone < 0 || value < 0) throw new FormatException($"There is no {name} of {part}.");
        return (OfBone(bone) + value, value >= WIDE ? 1 : 0);
    }
}
