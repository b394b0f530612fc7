namespace Quillfern.GameBase.Core.Player;

/// <summary>A change of the player's experience.</summary>
public readonly record struct ExperienceData(
    long GainedExperience, long OldExperience, long NewExperience, long ExperienceNeeded, int TimesLeveledUp)
{
    /// <summary>
    /// Whether the player has earned the experience by their final place in a cup. The cup's result then shows the amount.
    /// </summary>
    public bool IsForPlace { get; init; }

    /// <summary>What the player's new level needs. 0 if no level follows it.</summary>
    public long NeededNow { get; init; }
}
