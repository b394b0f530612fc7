using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>What the player can answer in his turn. Raises are chips to put in now, the call included.</summary>
public sealed record TurnOffer(long Call, long Stack, long LeastRaise, long MostRaise, long Pot, long Unit)
{
    public TurnOffer(PokerTurnStartData turn)
        : this(turn.CallAmount, turn.ChipsAmount, turn.MinRaise, Math.Min(turn.MaxRaise, turn.ChipsAmount), turn.PotAmount, turn.RaiseSteps) { }

    public bool IsCheck => Call < 1;

    /// <summary>Calling takes the whole stack: the all-in is the only way to stay.</summary>
    public bool IsCallAllIn => !IsCheck && Call >= Stack;

    /// <summary>Nothing but the whole stack is taken, also as a call; what nobody can answer stays with him.</summary>
    public bool IsAllInOrFold { get; init; }

    public bool MayRaise => IsAllInOrFold || IsCallAllIn || MostRaise > Call;

    /// <summary>There is nothing to choose between the smallest raise and the stack.</summary>
    public bool IsAllInOnly => MayRaise && (IsCallAllIn || LeastRaise >= MostRaise);
}
