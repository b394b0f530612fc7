namespace Quillfern.Game.Ui;

/// <summary>What comes to the player by itself in the lobby, in the order in which it may come.</summary>
public enum Arrival
{
    /// <summary>What has happened meanwhile, such as a new level.</summary>
    Event,

    /// <summary>What a new level has opened.</summary>
    Opening,
    Wheel,
    Deal,
    Announcement,
}
