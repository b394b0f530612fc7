namespace Quillfern.Engine.Storage;

/// <summary>Writes files so that a complete one is always there, old or new, even if the machine stops while writing.</summary>
public static class SafeFile
{
    /// <summary>
    /// Writes the content to a new file, which then replaces the old one. With <paramref name="secret"/>, only the file's owner can read
    /// it; this has no effect on Windows.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> content, bool secret = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // The new file always has the same name, so that the next write replaces what a killed game has left behind.
        var beside = path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (secret && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(beside, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }
}
