using System.Text;
using System.Text.Json.Nodes;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Bridges.Outside;

/// <summary>Replaces an outside service. Each call becomes a line in a file in the game's data folder, and is sent nowhere.</summary>
internal sealed class ServiceRecorder(string service)
{
    private const long MOST_BYTES = 1024 * 1024;

    private readonly string m_File = Path.Combine(Folder, service + ".log");

    private static string Folder => Path.Combine(Stage.Current.Host.DataFolder, "services");

    /// <summary>Deletes the records of all services.</summary>
    public static void DeleteAll()
    {
        try
        {
            if (Directory.Exists(Folder)) Directory.Delete(Folder, recursive: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The record of what services received can't be deleted: {fault.Message}");
        }
    }

    public void Write(string call, params ReadOnlySpan<(string Key, string Value)> values)
    {
        var line = new JsonObject { ["call"] = call };
        foreach (var (key, value) in values) line[key] = value;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(m_File)!);
            // A large file is deleted and begun again, so that it never fills the disk.
            if (File.Exists(m_File) && new FileInfo(m_File).Length > MOST_BYTES) File.Delete(m_File);
            File.AppendAllText(m_File, JsonText.Print(line) + "\n", Encoding.UTF8);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A message to {service} couldn't be recorded: {fault.Message}");
        }
    }
}
