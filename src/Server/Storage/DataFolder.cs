namespace Quillfern.Server.Storage;

/// <summary>Files that only their owner can read.</summary>
public static class DataFolder
{
    private const UnixFileMode OWNER = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static void Create(string path)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(path);
        else Directory.CreateDirectory(path, OWNER | UnixFileMode.UserExecute);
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
