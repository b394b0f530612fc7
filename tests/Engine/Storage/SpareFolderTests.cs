using Quillfern.Engine.Storage;

namespace Quillfern.Engine.Tests.Storage;

public sealed class SpareFolderTests : IDisposable
{
    private const long MB = 1 << 20;

    private readonly DirectoryInfo m_Folder = Directory.CreateTempSubdirectory("quillfern-spare-");

    public void Dispose() => m_Folder.Delete(recursive: true);

    /// <summary>The folder holds three files of one megabyte. File 1 was last used on the first day, file 3 on the last.</summary>
    [Theory]
    [InlineData(300, 10, "1 2 3")]
    [InlineData(300, 2, "2 3")]
    [InlineData(199, 10, "2 3")]
    [InlineData(50, 10, "")]
    public void Files_that_were_used_longest_ago_are_deleted_first(long free, long most, string kept)
    {
        for (var day = 1; day <= 3; day++)
        {
            var file = Path.Combine(m_Folder.FullName, $"{day}");
            File.WriteAllBytes(file, new byte[MB]);
            File.SetLastAccessTimeUtc(file, DateTime.UnixEpoch.AddDays(day));
        }
        new SpareFolder(m_Folder.FullName, () => free * MB).Trim(most * MB);
        Assert.Equal(kept, string.Join(' ', m_Folder.GetFiles().Select(static file => file.Name).Order()));
    }

    [Fact]
    public void The_folder_leaves_disk_space_that_others_may_need()
    {
        var folder = new SpareFolder(Path.Combine(m_Folder.FullName, "new"), static () => 201 * MB);
        Assert.False(folder.TryWrite("large", new byte[2 * MB]));
        Assert.True(folder.TryWrite("small", new byte[MB]));
        Assert.Equal(["small"], new DirectoryInfo(Path.Combine(m_Folder.FullName, "new")).GetFiles().Select(static file => file.Name));
    }
}
