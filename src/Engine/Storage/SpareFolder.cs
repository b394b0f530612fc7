namespace Quillfern.Engine.Storage;

/// <summary>
/// A folder of files that can be made again, such as pictures and sounds. It leaves enough room on the disk for files that can't be made
/// again. Any thread may use it.
/// </summary>
/// <param name="free">Returns how many bytes are free. Null: the disk is asked.</param>
public sealed class SpareFolder(string path, Func<long>? free = null)
{
    private const long LEFT_FOR_OTHERS = 200 << 20;

    public string PathOf(string name) => Path.Combine(path, name);

    /// <summary>Writes a file. Returns false if there is no room for it.</summary>
    public bool TryWrite(string name, ReadOnlySpan<byte> content)
    {
        if (Free - content.Length < LEFT_FOR_OTHERS) return false;
        SafeFile.Write(PathOf(name), content);
        return true;
    }

    /// <summary>
    /// Deletes the files that haven't been used for longest, until the disk has enough free space for other files, and this folder contains
    /// at most <paramref name="most"/> bytes.
    /// </summary>
    public void Trim(long most = long.MaxValue)
    {
        var files = Directory.Exists(path) ? new DirectoryInfo(path).GetFiles() : [];
        // Another process may delete files here at the same time. Deleted files have no length.
        files = [.. files.Where(static file => file.Exists)];
        var (kept, room) = (files.Sum(static file => file.Length), files.Length > 0 ? Free : 0);
        foreach (var file in files.OrderBy(static file => file.LastAccessTimeUtc))
        {
            if (kept <= most && room >= LEFT_FOR_OTHERS) return;
            kept -= file.Length;
            room += file.Length;
            file.Delete();
        }
    }

    private long Free
    {
        get
        {
            if (free is not null) return free();
            var known = new DirectoryInfo(Path.GetFullPath(path));
            while (!known.Exists && known.Parent is { } above) known = above;
            try
            {
                return new DriveInfo(OperatingSystem.IsWindows() ? known.Root.FullName : known.FullName).AvailableFreeSpace;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ArgumentException)
            {
                // Some network folders don't report their free space.
                return long.MaxValue;
            }
        }
    }
}
