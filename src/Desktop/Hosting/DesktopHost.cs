/*
 * Answers the engine's requests by passing them on to the window, SDL, the typefaces or another
 * process. Prepare and both notice methods look up names in Pictures, which uses the art folder
 * beside the program unless the creator sets another book. If a browser or a notifier can't be
 * started, this is logged and the game goes on.
 */
using System.Diagnostics;
using Quillfern.Desktop.Sound;
using Quillfern.Desktop.Text;
using Quillfern.Desktop.Window;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Sound;

namespace Quillfern.Desktop.Hosting;

/// <summary>
/// Gives the engine what belongs to the system: files, sound, the clipboard, the browser, notices. If <paramref name="notedAddresses"/> is
/// given, web addresses are added to it instead of opened in a browser.
/// </summary>
internal sealed class DesktopHost(GameWindow window, string dataFolder, List<string>? notedAddresses = null) : IHost
{
    private const string NOTIFIER = "notify-send";

    public PictureBook Pictures { get; init; } = new(Path.Combine(AppContext.BaseDirectory, "art"));
    public ISoundOutput Sound { get; } = new Loudspeaker();
    public string DataFolder { get; } = dataFolder;
    public IDisplay? Display => window;
    public double Clock => SystemClock.Seconds;
    public string Clipboard { get => Sdl.Clipboard; set => Sdl.Clipboard = value; }

    public float Measure(string text, FontFace face) => Typefaces.Of(face).Place(text).Width;
    public float CapHeight(FontFace face) => Typefaces.Of(face).CapHeight;
    public Task Prepare(IReadOnlyList<string> pictures, bool isForLater) =>
        window.View.Art.Prepare(pictures.Select(name => Pictures[name]), isForLater);

    public bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https")) return false;
        if (notedAddresses is not null)
        {
            notedAddresses.Add(uri.AbsoluteUri);
            return true;
        }
        try
        {
            // Start may return null if a running browser takes the address, which still counts as
            // opened. Disposing the Process object doesn't close the browser.
            using var browser = Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception fault) when (fault is InvalidOperationException or System.ComponentModel.Win32Exception)
        {
            Log.Warning($"No browser could be opened: {fault.Message}");
            return false;
        }
    }

    public bool IsInBackground => !window.Options.Offscreen && !window.IsActive;

    public bool IsOutOfSight => window.IsCovered;

    /// <summary>
    /// Worked out once for each host, so a notifier that is installed later isn't noticed.
    /// </summary>
    public bool HasNotices { get; } = OperatingSystem.IsLinux()
        && (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => File.Exists(Path.Combine(folder, NOTIFIER)));

    public void ShowNotice(string title, string message, string picture)
    {
        if (!HasNotices) return;
        try
        {
            // The "--" ends the options, so a title that begins with a dash is still read as text.
            // Each list item arrives as one argument, so spaces and quotes need no escaping.
            using var notice = Process.Start(NOTIFIER, ["--app-name=Quillfern", $"--icon={Pictures[picture].File}", "--", title, message]);
        }
        catch (System.ComponentModel.Win32Exception fault)
        {
            Log.Warning($"The system shows no notice: {fault.Message}");
        }
    }

    public void LeaveNotices(IReadOnlyList<LeftNotice> notices)
    {
        if (!HasNotices || window.Options.Offscreen || window.Options.Test) return;
        try
        {
            // The watch gets no picture book, so each notice is copied with its picture's name
            // replaced by the file's path, or by empty text if there is no file.
            NoticeWatch.Start(DataFolder, [.. notices.Select(notice => notice with { Picture = Pictures[notice.Picture].File ?? "" })]);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or System.ComponentModel.Win32Exception)
        {
            Log.Warning($"The system will show no notices after the game: {fault.Message}");
        }
    }

    public void Quit() => window.Exit();
}
