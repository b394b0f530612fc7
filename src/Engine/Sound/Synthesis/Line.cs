namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>A line of a recipe, split into words. Empty lines and remarks are left out.</summary>
internal sealed record Line(string File, int Number, int Indent, string[] Words)
{
    public string Head => Words[0];

    public RecipeException Fault(string problem) => new(File, Number, problem);

    public static List<Line> Read(string file, string text)
    {
        var lines = new List<Line>();
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var words = WithoutNote(raw).Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length > 0) lines.Add(new Line(file, number, raw.TakeWhile(char.IsWhiteSpace).Count(), words));
        }
        return lines;
    }

    /// <summary>Removes the remark at the end of a line. A hash begins one only at the start of a word, since F#3 is a tone.</summary>
    private static string WithoutNote(string raw)
    {
        for (var at = raw.IndexOf('#'); at >= 0; at = raw.IndexOf('#', at + 1))
            if (at == 0 || char.IsWhiteSpace(raw[at - 1])) return raw[..at];
        return raw;
    }
}

/// <summary>A line, and the lines that are indented below it.</summary>
internal sealed record Block(Line Line, List<Block> Inner)
{
    public static List<Block> Nest(IReadOnlyList<Line> lines)
    {
        var at = 0;
        return ReadBlocks(lines, ref at, -1);
    }

    private static List<Block> ReadBlocks(IReadOnlyList<Line> lines, ref int at, int outer)
    {
        var blocks = new List<Block>();
        while (at < lines.Count && lines[at].Indent > outer)
        {
            var line = lines[at++];
            if (blocks.Count > 0 && line.Indent != blocks[0].Line.Indent) throw line.Fault("is indented unlike the lines around it");
            blocks.Add(new Block(line, ReadBlocks(lines, ref at, line.Indent)));
        }
        return blocks;
    }
}
