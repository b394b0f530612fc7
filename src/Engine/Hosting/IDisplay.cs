namespace Quillfern.Engine.Hosting;

/// <summary>A size of the window or of a screen, in pixels.</summary>
public readonly record struct Resolution(int Width, int Height, int RefreshRate = 0);

/// <summary>The window on its screen.</summary>
public interface IDisplay
{
    /// <summary>As the system reports them: one size may come several times, with different rates.</summary>
    IReadOnlyList<Resolution> Resolutions { get; }
    bool IsFullScreen { get; set; }

    /// <summary>Asks for a size of the window. The stage is told when it has changed.</summary>
    void Resize(int width, int height);
}
