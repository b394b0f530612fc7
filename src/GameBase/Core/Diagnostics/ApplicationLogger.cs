using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Core.Diagnostics;

/// <summary>
/// Writes errors, with the steps that led to them, to a file that the player can send to support. The file stays on the device, its size is
/// limited, and it contains no secrets.
/// </summary>
public sealed class ApplicationLogger : Singleton<ApplicationLogger>
{
    private const int MOST_BREADCRUMBS = 120;
    private const int MOST_REPORTS = 100;
    private const long MOST_BYTES = 1 << 20;

    private readonly string m_File = Path.Combine(Stage.Current.Host.DataFolder, "faults.log");
    private readonly Queue<string> m_Breadcrumbs = [];
    private readonly SortedDictionary<string, string> m_MetaData = [];
    private readonly HashSet<string> m_Reported = [];
    private readonly Lock m_Gate = new();

    /// <summary>Stores a fact that helps to understand later reports, such as the game's version.</summary>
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
        Log.Info($"{scene} is complete.");
        SetKeyValue("Scene", scene);
        SetKeyValue("ScreenResolution", $"{Stage.Current.Screen.PixelWidth} x {Stage.Current.Screen.PixelHeight}");
    }

    /// <summary>
    /// Stores a line of the log as one of the steps that the next report will contain. If the line is an error, writes a report. Called on
    /// any thread.
    /// </summary>
    private void Record(LogLine line)
    {
        // A cancelled wait isn't an error.
        if (line.Level == LogLevel.Debug || line.Fault is OperationCanceledException) return;
        lock (m_Gate)
        {
            // Each error is reported once. Otherwise, one that occurs in every frame would use up all reports.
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
            // If even this file can't be written, there is no other place to report the error.
        }
    }
}
