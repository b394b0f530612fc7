namespace Quillfern.Game.Poker.Table;

/// <summary>What a lesson lets the player answer.</summary>
public enum PokerAction
{
    None = 0,
    Call = 3,
    Raise = 4,

    /// <summary>By the least that is possible.</summary>
    FixedRaise = 20,
    All = 21,
}
