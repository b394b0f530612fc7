using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Core.Diagnostics;

/// <summary>
/// Writes down every fault with the steps that led to it, in a file that the player can send along. It stays on the device, doesn't grow
/// for ever, and holds no secrets.
/// </summary>
public sealed class ApplicationLogger : Singleton<ApplicationLogger>
{
    private const int MOST_BREADCRUMBS = 60;
    private const int MOST_REPORTS = 100;
    private const long MOST_BYTES = 1 << 20;

    private readonly string m_File = Path.Combine(Stage.Current.Host.DataFolder, "faults.log");
    private readonly Queue<string> m_Breadcrumbs = [];
    private readonly SortedDictionary<string, string> m_MetaData = [];
    private readonly HashSet<string> m_Reported = [];
    private readonly Lock m_Gate = new();

    /// <summary>Something that helps to understand later reports, such as the version.</summary>
    public void SetKeyValue(string key, string value)
    {
        lock (m_Gate) m_MetaData[key] = value;
    }

    protected override void OnCreate()
    {
        SetKeyValue("System", $"{RuntimeInformation.OSDescription}, {Environment.ProcessorCount} × {RuntimeInformation.ProcessArchitecture}");
        SetKeyValue("DeviceLanguage", CultureInfo.InstalledUICulture.EnglishName);
        Hear(Log.Written, Record);
        Hear(GameEvents.OnLoginSuccessful, NotePlayer);
        Hear(Stage.Current.Scenes.Loaded, NoteScene);
    }

    private void NotePlayer() => SetKeyValue("Player", UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture));

    private void NoteScene(string scene)
    {
        Log.Info($"{scene} stands.");
        SetKeyValue("Scene", scene);
        SetKeyValue("ScreenResolution", $"{Stage.Current.Screen.PixelWidth} x {Stage.Current.Screen.PixelHeight}");
    }

    /// <summary>Any thread.</summary>
    private void Record(LogLine line)
    {
        // Who gives up waiting has no fault.
        if (line.Level == LogLevel.Debug || line.Fault is OperationCanceledException) return;
        lock (m_Gate)
        {
            // Once each: what fails in every frame must not leave out what fails after it.
            if (line.Level == LogLevel.Error && m_Reported.Count < MOST_REPORTS && m_Reported.Add($"{line}")) Report(line);
            m_Breadcrumbs.Enqueue($"{DateTime.UtcNow:HH:mm:ss.fff} {line.Text}");
            if (m_Breadcrumbs.Count > MOST_BREADCRUMBS) m_Breadcrumbs.Dequeue();
        }
    }

    private void Report(LogLine line)
    {
        var report = new StringBuilder($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss} {line}\n");
        foreach (var (key, value) in m_MetaData) report.Append($"    {key}: {value}\n");
        foreach (var crumb in m_Breadcrumbs) report.Append($"    {crumb}\n");
        try
        {
            if (File.Exists(m_File) && new FileInfo(m_File).Length > MOST_BYTES) File.Move(m_File, m_File + ".last", overwrite: true);
            File.AppendAllText(m_File, report.ToString());
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // There is nowhere left to tell it.
        }
    }
}
