using System.Diagnostics;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.Engine.Tests.Storage;

public sealed class StoredPreferencesTests : IDisposable
{
    private static readonly TimeSpan m_Long = TimeSpan.FromSeconds(60);

    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-").FullName;
    private string File => Path.Combine(m_Folder, "preferences.json");

    [Fact]
    public void Every_kind_of_value_comes_back_exactly_and_only_as_its_own_kind()
    {
        using (var stored = new StoredPreferences(File))
        {
            stored.Set("int", -7);
            stored.Set("long", 9_007_199_254_740_993);
            stored.Set("float", 0.1f);
            stored.Set("double", double.Epsilon);
            stored.Set("text", "Çağrı \"€\"\n");
            stored.Set("gone", 1);
            stored.Delete("gone");
        }
        using var read = new StoredPreferences(File);
        Assert.Equal(-7, read.Get("int", 0));
        Assert.Equal(9_007_199_254_740_993, read.Get("long", 0L));
        Assert.Equal(0.1f, read.Get("float", 0f));
        Assert.Equal(double.Epsilon, read.Get("double", 0d));
        Assert.Equal("Çağrı \"€\"\n", read.Get("text", ""));
        Assert.Equal("none", read.Get("int", "none"));
        Assert.False(read.Has("gone"));
    }

    /// <summary>The game can be killed at any moment while it writes the file.</summary>
    [Fact]
    public async Task The_file_is_complete_at_every_moment_of_a_save()
    {
        using var stored = new StoredPreferences(File);
        stored.Set("text", "");
        stored.Flush();
        var writing = Task.Run(() =>
        {
            for (var i = 0; i < 300; i++)
            {
                stored.Set("text", new string('x', i % 2 * 100_000));
                stored.Flush();
            }
        });
        for (var looks = 0; !writing.IsCompleted || looks == 0; looks++)
        {
            using var whole = JsonDocument.Parse(await System.IO.File.ReadAllBytesAsync(File));
            Assert.Contains(whole.RootElement.GetProperty("text").GetString()!.Length, (int[])[0, 100_000]);
        }
        await writing;
    }

    [Fact]
    public async Task After_a_write_that_failed_the_next_change_is_written_again()
    {
        using var stored = new StoredPreferences(File);
        var obstacle = Directory.CreateDirectory(File + ".new");
        var failed = new TaskCompletionSource();
        void Record(LogLine line) => failed.TrySetResult();
        Log.Written.Add(Record);
        stored.Set("first", 1);
        await failed.Task.WaitAsync(m_Long);
        Log.Written.Remove(Record);

        obstacle.Delete();
        stored.Set("second", 2);
        for (var start = Stopwatch.GetTimestamp(); !System.IO.File.Exists(File); await Task.Delay(20))
            Assert.True(Stopwatch.GetElapsedTime(start) < m_Long, "Nothing is written any more.");
    }

    [Fact]
    public void An_unreadable_file_is_put_aside()
    {
        System.IO.File.WriteAllText(File, "{\"a\":1,");
        using var stored = new StoredPreferences(File);
        Assert.False(stored.Has("a"));
        Assert.Equal("{\"a\":1,", System.IO.File.ReadAllText(File + ".unreadable"));
    }

    [Fact]
    public void A_file_that_could_not_be_opened_is_kept_before_a_new_one_replaces_it()
    {
        System.IO.File.WriteAllText(File, "{\"a\":1}");
        StoredPreferences stored;
        using (new FileStream(File, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) stored = new(File);
        stored.Set("b", 2);
        stored.Dispose();
        Assert.Equal("{\"a\":1}", System.IO.File.ReadAllText(File + ".unreadable"));
        using var read = new StoredPreferences(File);
        Assert.Equal(2, read.Get("b", 0));
    }

    public void Dispose() => Directory.Delete(m_Folder, recursive: true);
}
