namespace Quillfern.Game.Ui;

/// <summary>The order in which popups that open by themselves appear in the lobby.</summary>
public enum Arrival
{
    /// <summary>Something that happened while the player was away or at a table, such as a new level.</summary>
    Event,

    /// <summary>A feature that a new level has opened.</summary>
    Opening,
    Wheel,
    Deal,
    Announcement,
}
