namespace Quillfern.Game.Hints;

/// <summary>What Mr Halvestra explains. The names are stored, so that he says each thing once.</summary>
public enum TipId
{
    Intro1 = 0,
    Intro2 = 1,
    SitNGoIntro = 2,
    SpinAndPlayIntro = 4,
    SitNGoRing = 5,
    CashGameBuyIn = 7,
    CashGameTable = 8,
    SitNGo = 9,
    SpinAndPlay = 10,
    MultiTable = 32,
    TutorialIntroQuestion = 36,
    TutorialCompleted = 37,
    BlackjackExplanation = 44,
}
