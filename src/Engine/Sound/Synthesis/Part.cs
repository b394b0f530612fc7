/*
 * Reads the bars of one instrument into notes, and plays these into a mix. Notes are placed and
 * measured in bars, and only Play turns them into seconds, through the length of a bar that it is
 * given. Bars must have its final count by then, since it places each note within the course of
 * the level.
 */
namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>What one instrument plays in a section: <c>piano level 0.5>0.8</c> with its bars below it.</summary>
internal sealed class Part
{
    private const double SOFT = 0.6;

    private readonly Instrument m_Instrument;
    private readonly Course m_Level;
    private readonly Amount m_Pan;
    private readonly List<Note> m_Notes = [];

    public Part(Block block, Instruments instruments)
    {
        Line = block.Line;
        m_Instrument = instruments.Find(Line);
        var settings = new Settings(Line);
        m_Level = settings.NumberCourse("level", "1");
        m_Pan = settings.Number("pan", "0");
        settings.Close();
        // Bar lines at either end of a line add no empty bars, so a silent bar needs a ".".
        foreach (var inner in block.Inner)
            foreach (var bar in string.Join(' ', inner.Line.Words).Split('|', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
                AddBar(inner.Line, bar.Split(' '));
    }

    public Line Line { get; }
    public int Bars { get; private set; }

    public void Play(Mix mix, double start, double bar, double loose, Dice dice)
    {
        var level = m_Level.Draw(dice);
        foreach (var note in m_Notes)
        {
            // The mean of two noises makes small deviations likelier than large ones, within loose
            // seconds either way.
            var at = Math.Max(0, start + note.At * bar + loose * (dice.Noise() + dice.Noise()) / 2);
            // In a part of 4 bars with level 0.5>0.8, a note at 2 gets about 0.63 before softness
            // and chance.
            var force = Course.At(level, note.At / Bars) * (note.IsSoft ? SOFT : 1) * dice.Between(0.88, 1.06);
            foreach (var pitch in note.Pitches)
            {
                m_Instrument.Play(mix, new Spot(at, force, m_Pan.Draw(dice)), new Stroke(pitch, force, note.Length * bar), dice.Another((int)pitch));
                // The tones of a chord begin one after the other, as under real fingers.
                at += loose * dice.Between(0.3, 1);
            }
        }
    }

    private void AddBar(Line line, string[] words)
    {
        for (var i = 0; i < words.Length; i++)
        {
            var length = 1.0 / words.Length;
            // If "C4 - E4 ." is the second bar, C4 starts at 1 and grows to 0.5, and E4 starts at
            // 1.5 with 0.25. A "-" can also lengthen a note from the bar before.
            if (words[i] == "-" && m_Notes.Count > 0) m_Notes[^1].Length += length;
            else if (words[i] != ".") m_Notes.Add(Read(line, words[i], Bars + i * length, length));
        }
        Bars++;
    }

    private static Note Read(Line line, string word, double at, double length)
    {
        var isSoft = word.StartsWith('(') && word.EndsWith(')');
        var pitches = word.Trim('(', ')').Split('+').Select(tone => Settings.Frequency(tone) ?? throw line.Fault($"\"{word}\" is no tone"));
        // Filling the array runs the query, so a wrong tone fails here and not during Play.
        return new Note(at, [.. pitches], isSoft) { Length = length };
    }

    private sealed record Note(double At, double[] Pitches, bool IsSoft)
    {
        public double Length { get; set; }
    }
}
