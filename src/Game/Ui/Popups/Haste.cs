using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>
/// The moment after something has come up under the pointer. Whoever presses in it has not read what stands there: it is the second half of a
/// double click, or was meant for what was there before.
/// </summary>
public readonly record struct Haste(double Until, long LastFrame)
{
    private const double SECONDS = 0.25;

    /// <summary>Who presses on and on through what is said to him still expects more when it is over.</summary>
    private const double SECONDS_AFTER_WORDS = 0.7;

    /// <summary>Where frames take long, the next one still brings what was pressed before anybody could see the change.</summary>
    public static Haste Begin(bool afterWords = false) =>
        new(Stage.Current.Time.Real + (afterWords ? SECONDS_AFTER_WORDS : SECONDS), Stage.Current.Time.Frame + 1);

    public bool IsOver => Stage.Current.Time.Frame > LastFrame && Stage.Current.Time.Real >= Until;
}
