namespace Quillfern.Game.Poker.Table;

/// <summary>The answers that a lesson allows.</summary>
public enum PokerAction
{
    None = 0,
    Call = 3,
    Raise = 4,

    /// <summary>A raise by the smallest possible amount.</summary>
    FixedRaise = 20,
    All = 21,
}
