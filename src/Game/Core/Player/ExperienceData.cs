namespace Quillfern.Game.Core.Player;

/// <summary>One change of the player's experience.</summary>
public readonly record struct ExperienceData(
    long GainedExperience, long OldExperience, long NewExperience, long ExperienceNeeded, int TimesLeveledUp)
{
    /// <summary>For a place in a cup. Its result names the amount.</summary>
    public bool IsForPlace { get; init; }
}
