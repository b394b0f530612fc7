using Quillfern.Engine;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>The events of a poker table, in addition to those that every table has.</summary>
public sealed class PokerEvents : TableEvents
{
    public readonly Event<TableStep, PokerRoomData> OnInitRoom = new();
    public readonly Event<TableStep, int> OnDealerIndex = new();
    public readonly Event<TableStep, PokerNewHandData> OnNewHandStarted = new();
    public readonly Event<TableStep, PokerCardsData> OnDealCards = new();
    public readonly Event<TableStep, PokerTurnStartData, PokerPlayerData> OnTurnStart = new();
    public readonly Event<TableStep, PokerMoveData, PokerPlayerData> OnMove = new();
    public readonly Event<TableStep, PokerNewRoundData> OnNewRound = new();
    public readonly Event<TableStep, PokerCardsRevealedData, PokerPlayerData> OnPlayerCardsRevealed = new();
    public readonly Event<TableStep, PokerShowOrHideCardsData, PokerPlayerData?> OnShowOrHideCards = new();
    public readonly Event<TableStep, Division> OnDevideWin = new();
    public readonly Event<TableStep, PokerPlayerData> OnRebuyActivated = new();
    public readonly Event<TableStep, PokerPlayerData> OnPlayerIsAway = new();

    /// <summary>Raised when the player sees new cards, or when cards have been taken away.</summary>
    public readonly Event OnCardsSeen = new();

    public readonly Event<PokerPlayerData> OnPlayerIsBack = new();

    /// <summary>
    /// Raised when the local player has decided whether the others may see their cards, with true if they may. Also raised with false if the
    /// player hasn't answered in time.
    /// </summary>
    public readonly Event<bool> OnCardsChosen = new();

    /// <summary>Raised when a player gets or loses a mark: the flame or the crown.</summary>
    public readonly Event<PokerPlayerStatusData, PokerPlayerData> OnPlayerStatus = new();

    /// <summary>Raised when the local player is out of chips and may buy in again.</summary>
    public readonly Event<RebuyStatusData> OnRebuyOffered = new();

    /// <summary>Raised when a lesson changes which answers the player may give.</summary>
    public readonly Event<PokerAction> OnBlockDecisionInputExceptForAction = new();

    /// <summary>Raised when the player has pressed an answer that isn't allowed.</summary>
    public readonly Event OnDecisionRefused = new();

    internal void BlockDecisionInputExceptForAction(PokerAction action) => OnBlockDecisionInputExceptForAction.Raise(action);
    internal void DecisionRefused() => OnDecisionRefused.Raise();

    internal void InitRoom(TableStep step, PokerRoomData room) => Show(step, OnInitRoom, room);
    internal void DealerIndex(TableStep step, int seat) => Show(step, OnDealerIndex, seat);
    internal void NewHandStarted(TableStep step, PokerNewHandData hand) => Show(step, OnNewHandStarted, hand);
    internal void DealCards(TableStep step, PokerCardsData deal) => Show(step, OnDealCards, deal);
    internal void TurnStart(TableStep step, PokerTurnStartData turn, PokerPlayerData player) => Show(step, OnTurnStart, turn, player);
    internal void Move(TableStep step, PokerMoveData move, PokerPlayerData player) => Show(step, OnMove, move, player);
    internal void NewRound(TableStep step, PokerNewRoundData round) => Show(step, OnNewRound, round);
    internal void CardsRevealed(TableStep step, PokerCardsRevealedData cards, PokerPlayerData player) =>
        Show(step, OnPlayerCardsRevealed, cards, player);
    internal void ShowOrHideCards(TableStep step, PokerShowOrHideCardsData asked, PokerPlayerData? player) =>
        Show(step, OnShowOrHideCards, asked, player);
    internal void DevideWin(TableStep step, Division division) => Show(step, OnDevideWin, division);
    internal void RebuyActivated(TableStep step, PokerPlayerData player) => Show(step, OnRebuyActivated, player);
    internal void PlayerIsAway(TableStep step, PokerPlayerData player) => Show(step, OnPlayerIsAway, player);

    internal void CardsSeen() => OnCardsSeen.Raise();
    internal void CardsChosen(bool areShown) => OnCardsChosen.Raise(areShown);
    internal void PlayerIsBack(PokerPlayerData player) => OnPlayerIsBack.Raise(player);
    internal void PlayerStatus(PokerPlayerStatusData mark, PokerPlayerData player) => OnPlayerStatus.Raise(mark, player);
    internal void RebuyOffered(RebuyStatusData offer) => OnRebuyOffered.Raise(offer);
}
