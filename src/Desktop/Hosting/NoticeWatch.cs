using System.Diagnostics;
using System.Globalization;
using Quillfern.Engine.Hosting;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Shows notices after the game has ended. A shell script waits for them, perhaps for days, since it needs much less memory than a .NET program.
/// </summary>
internal static class NoticeWatch
{
    private const int SECONDS_BETWEEN_LOOKS = 60;

    /// <summary>A time that the system's clock doesn't reach.</summary>
    private const int NEVER = int.MaxValue;

    /// <summary>
    /// Reads time, latest time, title, message and picture file of each notice from the file $1. After each pause of $2 seconds, the script
    /// shows one notice at most, so that those that became due while the computer slept don't appear all at once. /proc/uptime shows the time
    /// of <see cref="SystemClock"/>.
    /// The script survives a closed terminal. It ends when the file has been deleted or replaced, or when the player has logged out, since the
    /// system then deletes the folder $XDG_RUNTIME_DIR. Without such a folder, nothing waits.
    /// </summary>
    private const string SCRIPT = """
        trap '' HUP INT
        exec >/dev/null 2>&1 <"$1" 3<"$XDG_RUNTIME_DIR"
        while read -r time && read -r latest && read -r title && read -r message && read -r picture; do
            while
                sleep "$2" && [ /dev/fd/0 -ef "$1" ] && [ /dev/fd/3 -ef "$XDG_RUNTIME_DIR" ] || exit
                read -r now rest </proc/uptime
                [ "${now%.*}" -lt "$time" ]
            do :; done
            [ "${now%.*}" -gt "$latest" ] || notify-send --app-name=Quillfern --icon="$picture" -- "$title" "$message"
        done
        """;

    /// <summary>Starts the script with these notices, which replace those of the last game.</summary>
    /// <param name="notices">The earliest first. Their times are seconds of <see cref="SystemClock"/>, and their pictures are files.</param>
    public static void Start(string dataFolder, IReadOnlyList<LeftNotice> notices)
    {
        End(dataFolder);
        if (notices.Count == 0) return;
        using var script = Process.Start(Prepare(dataFolder, notices, SECONDS_BETWEEN_LOOKS));
    }

    /// <summary>Deletes the notices that the last game has left. The script that waits for them ends soon, and shows nothing until then.</summary>
    internal static void End(string dataFolder) => File.Delete(FileIn(dataFolder));

    /// <summary>
    /// Writes the notices to the file, and returns how to start the script. Each text gets one line, even if a server has sent it with several.
    /// </summary>
    internal static ProcessStartInfo Prepare(string dataFolder, IEnumerable<LeftNotice> notices, double pause)
    {
        File.WriteAllLines(FileIn(dataFolder), notices.SelectMany(static notice => (string[])
        [
            $"{Math.Ceiling(notice.Time)}", $"{Math.Ceiling(notice.Latest ?? NEVER)}", notice.Title.ReplaceLineEndings(" "),
            notice.Message.ReplaceLineEndings(" "), notice.Picture,
        ]));
        return new("sh", ["-c", SCRIPT, "quillfern-notices", FileIn(dataFolder), pause.ToString(CultureInfo.InvariantCulture)]) { WorkingDirectory = "/" };
    }

    private static string FileIn(string dataFolder) => Path.Combine(dataFolder, "notices");
}
