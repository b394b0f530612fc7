namespace Quillfern.Engine.Storage;

/// <summary>Files that are either the old or the new one, whenever the machine stops.</summary>
public static class SafeFile
{
    /// <summary>Writes beside the file, then takes its place. <paramref name="secret"/>: readable by its owner only.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content, bool secret = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // Always the same name, so that what a killed game leaves is written over.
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
