using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// The moment after a popup has appeared or gone, in which presses are ignored. A player who presses then hasn't read what is there: the
/// press is the second half of a double click, or was meant for what was there before.
/// </summary>
public readonly record struct Haste(double Until, long LastFrame)
{
    private const double SECONDS = 0.25;

    /// <summary>A player who presses quickly through a conversation expects more of it, so the end of one needs a longer pause.</summary>
    private const double SECONDS_AFTER_WORDS = 0.7;

    /// <summary>
    /// Starts the pause. It lasts at least until the next frame is over: if frames take long, that frame still delivers presses from before
    /// the player could see the change.
    /// </summary>
    public static Haste Begin(bool afterWords = false) =>
        new(Stage.Current.Time.Real + (afterWords ? SECONDS_AFTER_WORDS : SECONDS), Stage.Current.Time.Frame + 1);

    public bool IsOver => Stage.Current.Time.Frame > LastFrame && Stage.Current.Time.Real >= Until;
}
