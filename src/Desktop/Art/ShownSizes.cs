using System.Globalization;
using System.Text;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.Desktop.Art;

/// <summary>
/// Remembers up to four sizes in which each drawing was shown, so that its pixels can be made before it is shown again. Sizes are relative
/// to the drawing's own size and to the scale of the window.
/// </summary>
internal sealed class ShownSizes
{
    private const int MOST_SIZES = 4, SHOWN_FIRST = 8;

    private readonly string m_Path;
    private readonly Dictionary<string, List<float>> m_Sizes = [];
    private bool m_Changed;

    public ShownSizes(string path)
    {
        m_Path = path;
        try
        {
            if (File.Exists(path)) Read(File.ReadLines(path));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The sizes of the pictures can't be read and are measured again: {fault.Message}");
        }
    }

    /// <summary>
    /// The names of the drawings that were shown first when the game was started for the first time. Each later start needs their pixels
    /// immediately.
    /// </summary>
    public IEnumerable<string> First => m_Sizes.Keys.Take(SHOWN_FIRST);

    public IReadOnlyList<float> Of(string name) => m_Sizes.GetValueOrDefault(name) ?? (IReadOnlyList<float>)[1];

    public void Record(string name, float size)
    {
        size = MathF.Round(size, 3);
        if (!m_Sizes.TryGetValue(name, out var sizes)) m_Sizes[name] = sizes = [];
        if (size <= 0 || sizes.Contains(size)) return;
        if (sizes.Count == MOST_SIZES) sizes.RemoveAt(0);
        sizes.Add(size);
        m_Changed = true;
    }

    private void Read(IEnumerable<string> lines)
    {
        foreach (var line in lines)
        {
            var words = line.Split(' ');
            var sizes = new List<float>();
            foreach (var word in words.AsSpan(1))
                if (float.TryParse(word, CultureInfo.InvariantCulture, out var size) && size is > 0 and < 100) sizes.Add(size);
            if (sizes.Count > 0) m_Sizes[words[0]] = sizes;
        }
    }

    public void Save()
    {
        if (!m_Changed) return;
        var text = new StringBuilder();
        foreach (var (name, sizes) in m_Sizes)
        {
            text.Append(name);
            foreach (var size in sizes) text.Append(' ').Append(size.ToString(CultureInfo.InvariantCulture));
            text.Append('\n');
        }
        try
        {
            SafeFile.Write(m_Path, Encoding.UTF8.GetBytes(text.ToString()));
            m_Changed = false;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The sizes of the pictures can't be saved: {fault.Message}");
        }
    }
}
