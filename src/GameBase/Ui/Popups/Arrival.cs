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

    /// <summary>
    /// Something that doesn't change soon, and that the player is shown once. It appears only if no event, no deal, no announcement and no other
    /// introduction has appeared since the log-in. Otherwise it is dropped, and has to be added again after the next log-in.
    /// </summary>
    Introduction,
}
