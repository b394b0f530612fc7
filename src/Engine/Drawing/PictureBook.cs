using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.RegularExpressions;
using Quillfern.Engine.Hosting;

namespace Quillfern.Engine.Drawing;

/// <summary>The drawings of the art folder by name: <c>ui/btn_orange</c> is art/ui/btn_orange.svg. Other pictures can be added.</summary>
public sealed partial class PictureBook
{
    private readonly Dictionary<string, Picture> m_Pictures = [];
    private readonly Dictionary<string, NineSlice> m_Slices = [];

    /// <summary>The added pictures, and how to make them. Each one stays in memory only as long as something uses it.</summary>
    private readonly Dictionary<string, (Func<Picture> Make, WeakReference<Picture?> Made)> m_Added = [];

    public PictureBook(string folder)
    {
        Folder = folder;
        var slices = Path.Combine(folder, "nine_slice.json");
        if (!System.IO.File.Exists(slices)) return;
        using var document = JsonDocument.Parse(System.IO.File.ReadAllBytes(slices));
        foreach (var entry in document.RootElement.GetProperty("pictures").EnumerateObject())
        {
            var border = entry.Value.GetProperty("border").EnumerateArray().Select(side => side.GetSingle()).ToArray();
            m_Slices[entry.Name] = new NineSlice(
                new Edges(border[0], border[1], border[2], border[3]), entry.Value.GetProperty("margin").GetSingle());
        }
    }

    public string Folder { get; }

    /// <summary>Adds a picture that isn't in the folder, unless the name is known.</summary>
    /// <param name="make">Called when the picture is needed, and again when it is needed after nothing has used it for a while.</param>
    public void Add(string name, Func<Picture> make) => m_Added.TryAdd(name, (make, new WeakReference<Picture?>(null)));

    public bool Has(string name) => m_Added.ContainsKey(name)
        || (m_Pictures.TryGetValue(name, out var known) ? !known.IsMissing : System.IO.File.Exists(FileOf(name)));

    /// <summary>The names of all drawings of a folder, such as <c>ui</c>.</summary>
    public IEnumerable<string> In(string folder) => Directory.EnumerateFiles(Path.Combine(Folder, folder), "*.svg")
        .Select(file => $"{folder}/{Path.GetFileNameWithoutExtension(file)}");

    /// <summary>
    /// Returns a picture by its name. If its file is missing or damaged, this is logged once as an error, and a conspicuous placeholder is
    /// returned.
    /// </summary>
    public Picture this[string name]
    {
        get
        {
            if (m_Added.TryGetValue(name, out var added))
            {
                if (!added.Made.TryGetTarget(out var made)) added.Made.SetTarget(made = added.Make());
                return made;
            }
            if (!m_Pictures.TryGetValue(name, out var picture)) m_Pictures[name] = picture = Read(name);
            return picture;
        }
    }

    private string FileOf(string name) => Path.Combine(Folder, name + ".svg");

    private Picture Read(string name)
    {
        var file = FileOf(name);
        try
        {
            return new Picture(name, ReadSize(file), m_Slices.GetValueOrDefault(name)) { File = file };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"There is no picture {name}: {fault.Message}");
            return new Picture(name, new Vector2(128)) { IsMissing = true };
        }
    }

    private static Vector2 ReadSize(string file)
    {
        using var reader = new StreamReader(file);
        var head = new char[600];
        var text = new string(head, 0, reader.ReadBlock(head));
        return new Vector2(Number(WidthOf().Match(text)), Number(HeightOf().Match(text)));

        static float Number(Match match) =>
            match.Success ? float.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) : throw new InvalidDataException("The file names no size.");
    }

    [GeneratedRegex("""<svg[^>]*?\swidth="([\d.]+)""")]
    private static partial Regex WidthOf();

    [GeneratedRegex("""<svg[^>]*?\sheight="([\d.]+)""")]
    private static partial Regex HeightOf();
}
