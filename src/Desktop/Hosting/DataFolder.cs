using System.Diagnostics;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Locks a player's data folder, so that only one running game uses it. The system releases the lock however the game ends.
/// </summary>
internal sealed class DataFolder : IDisposable
{
    /// <summary>
    /// How long a start waits for the lock. A game that the player has just closed keeps it until its server has ended, although the window
    /// is already gone.
    /// </summary>
    private static readonly TimeSpan m_Patience = TimeSpan.FromSeconds(3);

    private readonly FileStream m_Lock;

    private DataFolder(FileStream held) => m_Lock = held;

    /// <exception cref="StartFault">Another game uses the folder, or it can't be written to.</exception>
    public static DataFolder Claim(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            return new DataFolder(Lock(path));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new StartFault(Say("GAME_CANT_WRITE", path), fault);
        }
    }

    private static FileStream Lock(string path)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(100))
        {
            try
            {
                return new FileStream(Path.Combine(path, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException fault)
            {
                if (Stopwatch.GetElapsedTime(start) > m_Patience) throw new StartFault(Say("GAME_RUNS_ALREADY", path), fault);
            }
        }
    }

    /// <summary>Returns a message in the player's language. The language is read from the data folder.</summary>
    private static string Say(string key, string path)
    {
        using var stored = SaveAndLoadProxy.Open(path);
        return LanguageManager.Shipped(key, LanguageManager.ChoiceIn(stored)).Replace("{[FOLDER]}", path, StringComparison.Ordinal);
    }

    public void Dispose() => m_Lock.Dispose();
}
