using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>What the player can answer in their turn. Raises are the chips to put in now, the call included.</summary>
public sealed record TurnOffer(long Call, long Stack, long LeastRaise, long MostRaise, long Pot, long Unit)
{
    public TurnOffer(PokerTurnStartData turn)
        : this(turn.CallAmount, turn.ChipsAmount, turn.MinRaise, Math.Min(turn.MaxRaise, turn.ChipsAmount), turn.PotAmount, turn.RaiseSteps) { }

    public bool IsCheck => Call < 1;

    /// <summary>Whether calling takes the whole stack, so that going all in is the only way to stay.</summary>
    public bool IsCallAllIn => !IsCheck && Call >= Stack;

    /// <summary>Whether the player can only fold or go all in, even to call. They get back the chips that nobody can match.</summary>
    public bool IsAllInOrFold { get; init; }

    public bool MayRaise => IsAllInOrFold || IsCallAllIn || MostRaise > Call;

    /// <summary>Whether the whole stack is the only possible raise.</summary>
    public bool IsAllInOnly => MayRaise && (IsCallAllIn || LeastRaise >= MostRaise);
}
