namespace Quillfern.Server.Http;

/// <summary>
/// Other clients replace all their texts by the server's, but look for many of them under names of their own. They get these texts twice.
/// </summary>
public static class OtherNames
{
    public const string FILE = "other-names";

    /// <param name="texts">A text table with one text a line.</param>
    public static string AddTo(string texts)
    {
        var ours = texts.Split('\n').Where(static line => line.IndexOf(',') > 0)
            .ToDictionary(static line => line[..line.IndexOf(',')], static line => line[line.IndexOf(',')..]);
        using var file = new StreamReader(typeof(OtherNames).Assembly.GetManifestResourceStream(FILE)!);
        return texts + string.Concat(file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(line =>
        {
            var cells = line.Split(',');
            return $"{cells[0]}{cells[2..].Aggregate(ours[cells[1]], Rename)}\n";
        }));
    }

    /// <param name="gap">The name of a gap in our text, "=", and the name that others fill, or nothing if they leave the gap out.</param>
    private static string Rename(string text, string gap) =>
        gap.Split('=') is [var ours, var theirs] ? text.Replace($"{{[{ours}]}}", theirs.Length > 0 ? $"{{[{theirs}]}}" : "") : text;
}
