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
    BoardwalkIntro = 13,
    VaultIntro = 17,
    BoardwalkJackpotRoll = 20,
    Prestige = 21,
    BoardwalkFirstRoll = 22,
    BoardwalkUpgradeAvailable = 23,
    BoardwalkFirstUpgrade = 24,
    LuckyDiceIntro = 28,
    MultiTable = 32,
    TutorialIntroQuestion = 36,
    TutorialCompleted = 37,
    StampCardIntro = 41,
    BlackjackIntro = 43,
    BlackjackExplanation = 44,
    CommunityJoinCommunity = 46,
    MansionHuntMissions = 54,
    SpinningWheelIntroductionWithReward = 56,
    TowerIntro = 57,
    DailySpinningWheelIntroduction = 60,
}
