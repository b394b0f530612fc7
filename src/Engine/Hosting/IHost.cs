using Quillfern.Engine.Drawing;
using Quillfern.Engine.Sound;

namespace Quillfern.Engine.Hosting;

/// <summary>
/// What the engine needs from the program around it: measuring letters, preparing pictures, and a few functions of the system.
/// </summary>
public interface IHost
{
    PictureBook Pictures { get; }
    ISoundOutput Sound { get; }

    /// <summary>The folder with this player's files.</summary>
    string DataFolder { get; }

    /// <summary>Returns the width of a line of text at type size 1, without letter spacing.</summary>
    float Measure(string text, FontFace face);

    /// <summary>Returns the height of capital letters at type size 1.</summary>
    float CapHeight(FontFace face);

    /// <summary>
    /// Prepares pictures in the background. The task ends when they can be drawn or making them has failed; the task itself never fails.
    /// </summary>
    /// <param name="isForLater">Whether pictures that are on the screen are prepared before these.</param>
    Task Prepare(IReadOnlyList<string> pictures, bool isForLater = false);

    /// <summary>Seconds by a clock that goes on while the machine sleeps, and that nobody can set.</summary>
    double Clock { get; }

    /// <summary>The system's time and timers, for everything that waits for another program.</summary>
    TimeProvider Time => TimeProvider.System;

    string Clipboard { get; set; }

    /// <summary>The window and its screen. Null if there is no window to resize.</summary>
    IDisplay? Display => null;

    /// <summary>Opens a web address in the system's browser. Anything but http and https is refused.</summary>
    bool OpenAddress(string address);

    /// <summary>Whether another window, or none, has the keyboard's focus.</summary>
    bool IsInBackground => false;

    /// <summary>Whether the window is minimised or hidden, so that nobody can see what it shows.</summary>
    bool IsOutOfSight => false;

    /// <summary>Whether the system can show notifications from the game.</summary>
    bool HasNotices => false;

    /// <summary>Shows a notification of the system now.</summary>
    /// <param name="picture">The name of the drawing beside the message.</param>
    void ShowNotice(string title, string message, string picture) { }

    /// <summary>Lets the system show notifications after the game has ended. They replace those that were left to it before.</summary>
    /// <param name="notices">The earliest first.</param>
    void LeaveNotices(IReadOnlyList<LeftNotice> notices) { }

    void Quit();
}
