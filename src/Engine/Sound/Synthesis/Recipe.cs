using System.Security.Cryptography;
using System.Text;

namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>How a sound is made and played, read from a text.</summary>
public sealed class Recipe
{
    private readonly List<Layer> m_Layers = [];
    private readonly Lazy<string> m_Digest;
    private readonly double m_Loudness;
    private readonly int m_Takes;
    private readonly ulong m_Seed;
    private Room? m_Room;
    private Score? m_Score;

    internal Recipe(string name, string file, string text, Instruments shared, string sharedText)
    {
        Name = name;
        // The digest includes the build of this program, since another synthesiser makes other samples from the same text.
        m_Digest = new(() => DigestOf($"{typeof(Recipe).Module.ModuleVersionId}\n{sharedText}\n{text}"));
        var blocks = Block.Nest(Line.Read(file, text));
        if (blocks.Count == 0 || blocks[0].Line.Head is not ("sound" or "music"))
            throw new RecipeException(file, blocks.Count == 0 ? 1 : blocks[0].Line.Number, "a recipe begins with \"sound\" or \"music\"");
        var head = blocks[0].Line;
        IsMusic = head.Head == "music";
        var settings = new Settings(head);
        var volume = settings.Positive("volume", "1");
        (m_Loudness, Volume) = (volume.Most, new Amount(volume.Least / volume.Most, 1));
        Speed = settings.Positive("speed", "1");
        Loops = settings.Text("loop", "no") == "yes";
        m_Takes = (int)Math.Ceiling(settings.Positive("takes", "1").Least);
        m_Seed = (ulong)settings.Number("seed", "1").Least;
        settings.Close();

        var instruments = new Instruments(shared);
        foreach (var block in blocks.Skip(1)) Read(block, instruments);
        if (Loops && m_Score is null) throw head.Fault("only written music can loop: it has a last bar");
    }

    public string Name { get; }
    public bool IsMusic { get; }
    public bool Loops { get; }

    /// <summary>A factor for the volume of the samples. If it is a range, each playing of the sound gets a random value from it.</summary>
    public Amount Volume { get; }
    /// <summary>A factor for the speed of the samples, chosen like that of the <see cref="Volume"/>.</summary>
    public Amount Speed { get; }

    /// <summary>A hash of everything that influences the samples.</summary>
    public string Digest => m_Digest.Value;

    /// <summary>
    /// Renders all takes. The highest peak among them gets the recipe's volume, so that loud sounds stay louder than quiet ones.
    /// </summary>
    public IReadOnlyList<SoundBuffer> Render() => Master.Finish([.. Enumerable.Range(0, m_Takes).Select(RenderTake)], Loops, m_Loudness);

    private void Read(Block block, Instruments instruments)
    {
        var line = block.Line;
        switch (line.Head)
        {
            case "instrument": instruments.Add(block); break;
            case "room": m_Room = new Room(line); break;
            case "tempo": m_Score = new Score(line); break;
            case "section": (m_Score ?? throw line.Fault("the tempo must be set first")).AddSection(block, instruments); break;
            case "play": (m_Score ?? throw line.Fault("the tempo must be set first")).AddToOrder(line); break;
            default: m_Layers.Add(instruments.ReadLayer(block)); break;
        }
    }

    private static string DigestOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..24];

    private Mix RenderTake(int take)
    {
        var mix = new Mix();
        var dice = new Dice(m_Seed).Another(take);
        for (var i = 0; i < m_Layers.Count; i++) m_Layers[i].Play(mix, new Spot(0, 1, 0), new Stroke(440, 1, 0), dice.Another(i));
        m_Score?.Play(mix, dice);
        m_Room?.Apply(mix, dice);
        if (Loops && m_Score is not null) mix.Fold((int)(m_Score.Seconds * Mix.RATE));
        return mix;
    }
}
