using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// What the player can answer in their turn, with all amounts in chips. The smallest and the largest raise include the call.
/// </summary>
public sealed record TurnOffer(long Call, long Stack, long LeastRaise, long MostRaise, long Pot, long Unit)
{
    public TurnOffer(PokerTurnStartData turn)
        : this(turn.CallAmount, turn.ChipsAmount, turn.MinRaise, Math.Min(turn.MaxRaise, turn.ChipsAmount), turn.PotAmount, turn.RaiseSteps) { }

    public bool IsCheck => Call < 1;

    /// <summary>Whether calling takes the whole stack, so that the player can only go all in or fold.</summary>
    public bool IsCallAllIn => !IsCheck && Call >= Stack;

    /// <summary>Whether players at this table can only fold or go all in. They get back the chips that nobody can match.</summary>
    public bool IsAllInOrFold { get; init; }

    public bool MayRaise => IsAllInOrFold || IsCallAllIn || MostRaise > Call;

    /// <summary>Whether the whole stack is the only possible raise.</summary>
    public bool IsAllInOnly => MayRaise && (IsCallAllIn || LeastRaise >= MostRaise);
}
