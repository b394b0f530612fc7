using Quillfern.Engine.Drawing;
using Quillfern.Engine.Sound;

namespace Quillfern.Engine.Hosting;

/// <summary>What the engine needs of the program around it: letters to measure, pictures to make ready, and a little of the system.</summary>
public interface IHost
{
    PictureBook Pictures { get; }
    ISoundOutput Sound { get; }

    /// <summary>Where this player's files lie.</summary>
    string DataFolder { get; }

    /// <summary>The advance of a line of text at type size 1, without spacing.</summary>
    float Measure(string text, FontFace face);

    /// <summary>How high capitals are at type size 1.</summary>
    float CapHeight(FontFace face);

    /// <summary>Makes pictures ready in the background. The task ends when they can be drawn, and never fails.</summary>
    /// <param name="isForLater">Whether all pictures on the screen come first.</param>
    Task Prepare(IReadOnlyList<string> pictures, bool isForLater = false);

    /// <summary>Seconds by a clock that goes on while the machine sleeps, and that nobody can set.</summary>
    double Clock { get; }

    string Clipboard { get; set; }

    /// <summary>Null where there is no window that could change.</summary>
    IDisplay? Display => null;

    /// <summary>Opens a web address in the system's browser. Anything but http and https is refused.</summary>
    bool OpenAddress(string address);

    /// <summary>The player looks at another window.</summary>
    bool IsInBackground => false;

    /// <summary>The window is minimised: nobody can see what it shows.</summary>
    bool IsOutOfSight => false;

    /// <summary>The system can show notices of the game.</summary>
    bool HasNotices => false;

    void ShowNotice(string title, string message) { }

    void Quit();
}
