namespace Quillfern.Engine.Hosting;

/// <summary>A size of the window or of a screen, in pixels.</summary>
public readonly record struct Resolution(int Width, int Height, int RefreshRate = 0);

/// <summary>The game's window, which the player can resize or put into full screen.</summary>
public interface IDisplay
{
    /// <summary>The resolutions that the system reports. The same size may appear several times, with different refresh rates.</summary>
    IReadOnlyList<Resolution> Resolutions { get; }
    bool IsFullScreen { get; set; }

    /// <summary>Asks the system for another window size. The stage is resized when the window has changed.</summary>
    void Resize(int width, int height);
}
