/*
 * Checks that LogFile lets the game go on when the disk or another program is in its way. Each
 * test creates an obstacle in a temporary folder, writes through the static Log while a LogFile is
 * open, and reads the file after the LogFile is disposed of.
 */
using Quillfern.Desktop.Hosting;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class LogFileTests
{
    [Fact]
    public void The_log_is_written_even_where_the_last_one_can_not_be_put_aside()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-");
        var path = Path.Combine(folder.FullName, "game.log");
        File.WriteAllText(path, "last");
        // A folder with the name of the kept log blocks the move, so the new log has to manage
        // with the old file still in place.
        folder.CreateSubdirectory("game.log.last");
        using (new LogFile(path)) Log.Info("The cards are dealt.");
        Assert.EndsWith("Info The cards are dealt.", File.ReadAllText(path).TrimEnd(), StringComparison.Ordinal);
        folder.Delete(recursive: true);
    }

    [Fact]
    public void The_game_starts_without_a_log_if_another_program_locks_it()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-");
        var path = Path.Combine(folder.FullName, "game.log");
        // Only Windows refuses to move a locked file, so something else has to be in the way here.
        folder.CreateSubdirectory("game.log.last");
        // The LogFile is disposed of first and the lock released last. FileMode.Create leaves an
        // empty file, so any text in it would have come from the log.
        using (new FileStream(path, FileMode.Create, FileAccess.ReadWrite, FileShare.None))
        using (new LogFile(path)) Log.Info("Nobody hears this.");
        Assert.Empty(File.ReadAllText(path));
        folder.Delete(recursive: true);
    }

    [SmallDiskFact]
    public void The_log_goes_on_when_a_full_disk_has_room_again()
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-log-");
        using (var disk = new SmallDisk(folder.FullName))
        {
            disk.Fill();
            // One LogFile spans both messages, so it has to recover by itself after a failed
            // write, without being opened again.
            using (new LogFile(Path.Combine(folder.FullName, "game.log")))
            {
                Log.Info("Nobody hears this.");
                disk.MakeRoom();
                Log.Info("The cards are dealt.");
            }
            Assert.EndsWith("Info The cards are dealt.", File.ReadAllText(Path.Combine(folder.FullName, "game.log")).TrimEnd(), StringComparison.Ordinal);
        }
        folder.Delete(recursive: true);
    }
}
