using Quillfern.Server.Poker;

namespace Quillfern.Server.Tests.Poker;

/// <summary>Writes the events of a hand as short lines, so that tests can compare them.</summary>
internal static class HandText
{
    public static string Of(HandEvent told) => told switch
    {
        DealerSet button => $"button {button.Seat}",
        HandStarted hand => $"stacks {Join(hand.Stacks)}",
        Moved move => $"{move.Seat} {move.Action} {move.Money} left {move.ChipsLeft} cost {move.CostCall}",
        Dealt deal => $"dealt {Join(deal.Sequence)}",
        TurnStarted turn => $"turn {turn.Seat} call {turn.CostCall} raise {turn.MinRaise}-{turn.MaxRaise} "
            + $"chips {turn.ChipAmount} bet {turn.BetAmount} pot {turn.PotAmount}",
        RoundDealt round => $"round {round.Round} {Join(round.Cards)}",
        Revealed shown => $"shown {shown.Seat} {Join(shown.Cards)}",
        ShowOrHideAsked asked => $"asked {asked.Seat}",
        Divided end => string.Join('\n', [$"table {Join(end.TableCards)} back {end.GivenBack} to {end.GivenBackSeat}", .. end.Results.Select(Of)]),
        _ => throw new ArgumentException($"Unknown event {told}."),
    };

    private static string Of(SeatResult result) =>
        $"{result.Seat} {result.Category} betted {result.Betted} wins {Join(result.Wins.Select(win => $"{win.Amount} of {win.Pot}"))} "
        + $"with {Join(result.BestCards)} of {Join(result.PocketCards)}";

    private static string Join<T>(IEnumerable<T> values) => string.Join(' ', values);
}
