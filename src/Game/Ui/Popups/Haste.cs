using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// A short pause after a popup has appeared or closed, in which presses are ignored. A press at that moment is the second half of a double
/// click, or was meant for what was there before.
/// </summary>
public readonly record struct Haste(double Until, long LastFrame)
{
    private const double SECONDS = 0.25;

    /// <summary>
    /// The pause after a conversation is longer, since a player who presses quickly through the sentences doesn't expect the end.
    /// </summary>
    private const double SECONDS_AFTER_WORDS = 0.7;

    /// <summary>
    /// Starts the pause. It lasts at least until the next frame is over: if frames take long, that frame still contains presses that the
    /// player made before the change was visible.
    /// </summary>
    public static Haste Begin(bool afterWords = false) =>
        new(Stage.Current.Time.Real + (afterWords ? SECONDS_AFTER_WORDS : SECONDS), Stage.Current.Time.Frame + 1);

    public bool IsOver => Stage.Current.Time.Frame > LastFrame && Stage.Current.Time.Real >= Until;
}
