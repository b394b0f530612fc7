namespace Quillfern.Engine.Storage;

/// <summary>
/// A folder of things that can be made again. They are kept only while the disk has room for all that can't, and are the first to go. Any thread.
/// </summary>
/// <param name="free">How many bytes are free; left out, the disk says so itself.</param>
public sealed class SpareFolder(string path, Func<long>? free = null)
{
    private const long LEFT_FOR_OTHERS = 200 << 20;

    public string PathOf(string name) => Path.Combine(path, name);

    /// <summary>False when there is no room for the file.</summary>
    public bool TryWrite(string name, ReadOnlySpan<byte> content)
    {
        if (Free - content.Length < LEFT_FOR_OTHERS) return false;
        SafeFile.Write(PathOf(name), content);
        return true;
    }

    /// <summary>Takes away what was used longest ago, until there is room for others and the rest is no larger than <paramref name="most"/>.</summary>
    public void Trim(long most = long.MaxValue)
    {
        var files = Directory.Exists(path) ? new DirectoryInfo(path).GetFiles() : [];
        // Another one may delete files here meanwhile, which then have no length.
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
                // Some folders on other machines don't tell.
                return long.MaxValue;
            }
        }
    }
}
