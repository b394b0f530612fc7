namespace Quillfern.Game.Core.Player;

/// <summary>One change of the player's experience.</summary>
public readonly record struct ExperienceData(
    long GainedExperience, long OldExperience, long NewExperience, long ExperienceNeeded, int TimesLeveledUp);
