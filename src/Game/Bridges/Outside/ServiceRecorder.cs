using System.Text;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>Stands where an outside service would be: each call becomes a line of a file in the player's folder, and goes nowhere else.</summary>
internal sealed class ServiceRecorder(string service)
{
    private const long MOST_BYTES = 1024 * 1024;

    private readonly string m_File = Path.Combine(Folder, service + ".log");

    private static string Folder => Path.Combine(Stage.Current.Host.DataFolder, "services");

    /// <summary>Whatever any service was told.</summary>
    public static void DeleteAll()
    {
        try
        {
            if (Directory.Exists(Folder)) Directory.Delete(Folder, recursive: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"What services were told can't be deleted: {fault.Message}");
        }
    }

    public void Write(string call, params ReadOnlySpan<(string Key, string Value)> values)
    {
        var line = new JsonObject { ["call"] = call };
        foreach (var (key, value) in values) line[key] = value;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(m_File)!);
            // Begun anew before it fills anybody's disk.
            if (File.Exists(m_File) && new FileInfo(m_File).Length > MOST_BYTES) File.Delete(m_File);
            File.AppendAllText(m_File, JsonText.Print(line) + "\n", Encoding.UTF8);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"What was told to {service} couldn't be noted: {fault.Message}");
        }
    }
}
