namespace Quillfern.Game.Hints;

/// <summary>What Mr Halvestra explains. The names are stored, so that he says each thing once.</summary>
public enum TipId
{
    Intro1 = 0,
    Intro2 = 1,
    TutorialIntroQuestion = 36,
    TutorialCompleted = 37,
}
