using System.Collections.Concurrent;
using System.Numerics;

namespace Quillfern.Engine.Puppets;

internal sealed record PuppetBone(string Name, int Parent, Vector2 At, float Turn, bool Mirror, PuppetSpring? Spring);

internal sealed record PuppetSpring(Vector2 Tip, float Rate, float Calm, float Gain, float Limit);

/// <summary>A place for pictures: on one bone, or bent along several.</summary>
internal sealed record PuppetSlot(string Name, int Bone, int[] Along, float Reach, bool IsFront, string? Picture, float Alpha);

/// <summary>
/// A picture: its full name, the point of it that lies on the bone and, if it is bent, the point that lies on the last bone.
/// </summary>
internal sealed record PuppetPicture(string Name, Vector2 Pivot, Vector2? End);

/// <summary>How a figure is built and how it can move. All puppets of the same figure share one model.</summary>
public sealed class PuppetModel
{
    private static readonly ConcurrentDictionary<string, Lazy<PuppetModel>> m_Known = new();

    internal PuppetModel() { }

    internal List<PuppetBone> Bones { get; } = [];
    internal List<PuppetSlot> Slots { get; } = [];
    internal Dictionary<string, PuppetPicture> Pictures { get; } = [];
    internal Dictionary<string, Dictionary<string, string>> Skins { get; } = [];
    internal Dictionary<string, (int Bone, Vector2 At)> Points { get; } = [];
    internal Dictionary<string, (int Value, float Factor)[]> Controls { get; } = [];
    internal Dictionary<string, PuppetAnimation> Animations { get; } = [];

    public IEnumerable<string> AnimationNames => Animations.Keys;
    public IEnumerable<string> SkinNames => Skins.Keys;

    /// <summary>Returns the model of a figure. Its files are only read once. Any thread may call this.</summary>
    public static PuppetModel Load(string artFolder, string name) =>
        m_Known.GetOrAdd(Path.Combine(artFolder, name), static (folder, name) => new(() => PuppetReader.Read(folder, name)), name).Value;
}
