using Quillfern.Engine;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>The events of a blackjack table, in addition to those that every table has.</summary>
public sealed class BlackjackEvents : TableEvents
{
    public readonly Event<TableStep, BlackjackRoomData> OnInitRoom = new();
    public readonly Event<TableStep, BlackjackAskBetData> OnAskBet = new();
    public readonly Event<TableStep, BlackjackHandData, PokerPlayerData> OnBetPlaced = new();
    public readonly Event<TableStep, BlackjackRoundData> OnInitRound = new();
    public readonly Event<TableStep, BlackjackNextDecisionData, PokerPlayerData> OnNextDecision = new();
    public readonly Event<TableStep, BlackjackHandData, PokerPlayerData> OnStandDecision = new();
    public readonly Event<TableStep, BlackjackHandData, PokerPlayerData> OnHitDecision = new();
    public readonly Event<TableStep, BlackjackHandData, PokerPlayerData> OnDoubleDecision = new();
    public readonly Event<TableStep, BlackjackSplitData, PokerPlayerData> OnSplitDecision = new();
    public readonly Event<TableStep, BlackjackHandData> OnDealerCards = new();
    public readonly Event<TableStep, IReadOnlyList<BlackjackHandData>> OnEndRound = new();

    /// <summary>Raised when the server asks whether the player really wants to give up their bet.</summary>
    public readonly Event OnExitQuestion = new();

    /// <summary>
    /// Raised when the player lacks chips: with 0 if they have too few at the table for a bet, or with the number of chips that they want
    /// to buy but can't pay.
    /// </summary>
    public readonly Event<long> OnShortOfChips = new();

    internal void InitRoom(TableStep step, BlackjackRoomData room) => Show(step, OnInitRoom, room);
    internal void AskBet(TableStep step, BlackjackAskBetData asked) => Show(step, OnAskBet, asked);
    internal void BetPlaced(TableStep step, BlackjackHandData hand, PokerPlayerData player) => Show(step, OnBetPlaced, hand, player);
    internal void InitRound(TableStep step, BlackjackRoundData round) => Show(step, OnInitRound, round);
    internal void NextDecision(TableStep step, BlackjackNextDecisionData asked, PokerPlayerData player) => Show(step, OnNextDecision, asked, player);
    internal void StandDecision(TableStep step, BlackjackHandData hand, PokerPlayerData player) => Show(step, OnStandDecision, hand, player);
    internal void HitDecision(TableStep step, BlackjackHandData hand, PokerPlayerData player) => Show(step, OnHitDecision, hand, player);
    internal void DoubleDecision(TableStep step, BlackjackHandData hand, PokerPlayerData player) => Show(step, OnDoubleDecision, hand, player);
    internal void SplitDecision(TableStep step, BlackjackSplitData split, PokerPlayerData player) => Show(step, OnSplitDecision, split, player);
    internal void DealerCards(TableStep step, BlackjackHandData hand) => Show(step, OnDealerCards, hand);
    internal void EndRound(TableStep step, IReadOnlyList<BlackjackHandData> hands) => Show(step, OnEndRound, hands);
    internal void ExitQuestion() => OnExitQuestion.Raise();
    internal void ShortOfChips(long missed = 0) => OnShortOfChips.Raise(missed);
}
