using Quillfern.Engine.Drawing;
using Quillfern.Engine.Sound;

namespace Quillfern.Engine.Hosting;

/// <summary>A host without window, fonts or sound, for tests and tools. It gives all letters the same width.</summary>
public sealed class HeadlessHost(string artFolder, string? dataFolder = null) : IHost
{
    public PictureBook Pictures { get; } = new(artFolder);
    public SilentOutput Sound { get; } = new(static () => Stage.Current.Time.Real);
    ISoundOutput IHost.Sound => Sound;
    public string DataFolder => dataFolder ??= Directory.CreateTempSubdirectory("quillfern-").FullName;
    public double Clock { get; set; }
    public TimeProvider Time { get; init; } = TimeProvider.System;
    public string Clipboard { get; set; } = "";
    public IDisplay? Display { get; init; }
    public List<string> Opened { get; } = [];
    public bool IsInBackground { get; set; }
    public bool IsOutOfSight { get; set; }
    public List<(string Title, string Message, string Picture)> Notices { get; } = [];

    /// <summary>What would be shown after the game has ended.</summary>
    public IReadOnlyList<LeftNotice> NoticesLeft { get; private set; } = [];

    /// <summary>The task that <see cref="Prepare"/> returns, for which popups wait. Tests replace it.</summary>
    public Task Preparing { get; set; } = Task.CompletedTask;

    /// <summary>The pictures that were to be prepared.</summary>
    public HashSet<string> Prepared { get; } = [];
    public bool HasQuit { get; private set; }

    public float Measure(string text, FontFace face) => text.Length * 0.6f;
    public float CapHeight(FontFace face) => 0.71f;

    public Task Prepare(IReadOnlyList<string> pictures, bool isForLater)
    {
        Prepared.UnionWith(pictures);
        return Preparing;
    }

    public bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https")) return false;
        Opened.Add(uri.AbsoluteUri);
        return true;
    }

    public bool HasNotices => true;

    public void ShowNotice(string title, string message, string picture) => Notices.Add((title, message, picture));
    public void LeaveNotices(IReadOnlyList<LeftNotice> notices) => NoticesLeft = notices;
    public void Quit() => HasQuit = true;
}
