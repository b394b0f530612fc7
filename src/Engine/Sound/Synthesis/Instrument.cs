namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>Several layers that are played together under one name, such as a piano or a clay chip.</summary>
internal sealed class Instrument(Pitch pitch, IReadOnlyList<Layer> layers) : Source
{
    /// <summary>The pitch at which the instrument is played if the recipe gives none.</summary>
    public Pitch Pitch => pitch;

    public override void Play(Mix mix, Spot spot, Stroke stroke, Dice dice)
    {
        for (var i = 0; i < layers.Count; i++) layers[i].Play(mix, spot, stroke, dice.Another(i));
    }
}

/// <summary>The instruments that a recipe can name, besides the plain waves.</summary>
internal sealed class Instruments(Instruments? shared = null)
{
    private readonly Dictionary<string, Instrument> m_Known = [];

    /// <summary>Reads <c>instrument NAME …</c> with its layers. These can use instruments that were read before.</summary>
    public void Add(Block block)
    {
        var line = block.Line;
        if (line.Words.Length < 2) throw line.Fault("the instrument has no name");
        var settings = new Settings(line, 2);
        var pitch = settings.Pitch("pitch", "A4");
        settings.Close();
        if (block.Inner.Count == 0) throw line.Fault($"the instrument {line.Words[1]} has no layers");
        var instrument = new Instrument(pitch, [.. block.Inner.Select(ReadLayer)]);
        if (!m_Known.TryAdd(line.Words[1], instrument)) throw line.Fault($"there are two instruments {line.Words[1]}");
    }

    public Layer ReadLayer(Block block)
    {
        if (block.Inner.Count > 0) throw block.Inner[0].Line.Fault($"nothing can stand below \"{block.Line.Head}\"");
        var settings = new Settings(block.Line);
        Source source = block.Line.Head switch
        {
            "tone" => new Tone(settings),
            "noise" => new Noise(settings),
            "string" => new StringWave(settings),
            "voice" => new Voice(settings, block.Line),
            _ => Find(block.Line),
        };
        var layer = new Layer(settings, source);
        settings.Close();
        return layer;
    }

    public Instrument Find(Line line) => Find(line.Head) ?? throw line.Fault(
        $"there is no instrument \"{line.Head}\", only tone, noise, string, voice, {string.Join(", ", Names)}");

    private Instrument? Find(string name) => m_Known.GetValueOrDefault(name) ?? shared?.Find(name);
    private IEnumerable<string> Names => m_Known.Keys.Concat(shared?.Names ?? []);
}
