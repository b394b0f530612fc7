namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// Written music. The parts of a section have the same number of bars. <c>play evening+tune</c> plays two sections together; several such
/// lines are played one after the other. A bar is divided evenly among its words: a tone (<c>A4</c>), several tones together
/// (<c>F3+A3+C4</c>), a soft one (<c>(A4)</c>), a pause (<c>.</c>), or <c>-</c> to hold the last tone.
/// </summary>
internal sealed class Score
{
    private readonly double m_Bar;
    private readonly double m_Loose;
    private readonly Dictionary<string, Section> m_Sections = [];
    private readonly List<Section[]> m_Order = [];

    /// <param name="line">
    /// For example <c>tempo 72 beats 3 loose 12ms</c>: beats per minute, beats per bar, and by how much the musicians miss the beat.
    /// </param>
    public Score(Line line)
    {
        var settings = new Settings(line, 0);
        m_Bar = settings.Positive("beats", "4").Least * 60 / settings.Positive("tempo", "80").Least;
        m_Loose = settings.Time("loose", "0").Most;
        settings.Close();
    }

    public double Seconds => m_Order.Sum(together => together[0].Bars) * m_Bar;

    public void AddSection(Block block, Instruments instruments)
    {
        var line = block.Line;
        if (line.Words.Length != 2 || block.Inner.Count == 0) throw line.Fault("a section has one name, and its parts below it");
        var parts = block.Inner.ConvertAll(part => new Part(part, instruments));
        if (parts.Find(part => part.Bars != parts[0].Bars) is { } odd)
            throw odd.Line.Fault($"this part has {odd.Bars} bars, the first one {parts[0].Bars}");
        if (!m_Sections.TryAdd(line.Words[1], new Section(parts[0].Bars, parts))) throw line.Fault($"there are two sections {line.Words[1]}");
    }

    /// <summary>Adds the sections that a line such as <c>play evening+tune</c> names to the end of the music. They sound together.</summary>
    public void AddToOrder(Line line)
    {
        if (line.Words.Length != 2) throw line.Fault("write the sections to play together as one word: play evening+tune");
        var together = Array.ConvertAll(line.Words[1].Split('+'), name =>
            m_Sections.GetValueOrDefault(name) ?? throw line.Fault($"there is no section \"{name}\" above"));
        if (together.Any(section => section.Bars != together[0].Bars)) throw line.Fault("these sections aren't equally long");
        m_Order.Add(together);
    }

    public void Play(Mix mix, Dice dice)
    {
        var (start, number) = (0.0, 0);
        foreach (var together in m_Order)
        {
            foreach (var part in together.SelectMany(section => section.Parts))
                part.Play(mix, start, m_Bar, m_Loose, dice.Another(number++));
            start += together[0].Bars * m_Bar;
        }
    }

    private sealed record Section(int Bars, List<Part> Parts);
}
