namespace Quillfern.Server.Storage;

/// <summary>
/// The folder where the server keeps its files. Except on Windows, only their owner can read them. Only one server at a time uses them.
/// </summary>
public static class DataFolder
{
    private const UnixFileMode OWNER = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Creates the folder if it's missing. Other servers can't use it until the result is disposed or the process ends.</summary>
    public static IDisposable Open(string path)
    {
        Directory.CreateDirectory(path);
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, OWNER | UnixFileMode.UserExecute);
        return new FileStream(Path.Combine(path, "server.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }

    public static void WriteSecret(string path, string text)
    {
        File.Delete(path);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OWNER;
        using var file = new StreamWriter(path, options);
        file.Write(text);
    }
}
