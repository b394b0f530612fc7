namespace Quillfern.GameBase.Ui;

/// <summary>The kinds of popups that appear in the lobby without a press, in the order in which they appear.</summary>
public enum Arrival
{
    /// <summary>Something that happened while the player was away or at a table, such as a new level.</summary>
    Event,

    /// <summary>Something that follows from such an event, such as a feature that a new level has unlocked.</summary>
    Opening,
    Wheel,
    Deal,
    Announcement,
}
