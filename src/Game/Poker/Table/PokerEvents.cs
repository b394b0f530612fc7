using Quillfern.Game.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>What happens at a poker table, beside what happens at every table.</summary>
public sealed class PokerEvents : TableEvents
{
    public event Action<TableStep, PokerRoomData>? OnInitRoom;
    public event Action<TableStep, int>? OnDealerIndex;
    public event Action<TableStep, PokerNewHandData>? OnNewHandStarted;
    public event Action<TableStep, PokerCardsData>? OnDealCards;
    public event Action<TableStep, PokerTurnStartData, PokerPlayerData>? OnTurnStart;
    public event Action<TableStep, PokerMoveData, PokerPlayerData>? OnMove;
    public event Action<TableStep, PokerNewRoundData>? OnNewRound;
    public event Action<TableStep, PokerCardsRevealedData, PokerPlayerData>? OnPlayerCardsRevealed;
    public event Action<TableStep, PokerShowOrHideCardsData, PokerPlayerData?>? OnShowOrHideCards;
    public event Action<TableStep, Division>? OnDevideWin;
    public event Action<TableStep, PokerPlayerData>? OnRebuyActivated;
    public event Action<TableStep, PokerPlayerData>? OnPlayerIsAway;

    public event Action<PokerPlayerData>? OnPlayerIsBack;

    /// <summary>A mark at a seat is set or taken away.</summary>
    public event Action<PokerPlayerStatusData, PokerPlayerData>? OnPlayerStatus;

    /// <summary>The own player is out of chips and may buy in again.</summary>
    public event Action<RebuyStatusData>? OnRebuyOffered;

    /// <summary>Only this answer is taken from now on.</summary>
    public event Action<PokerAction>? OnBlockDecisionInputExceptForAction;

    /// <summary>The player has pressed another one.</summary>
    public event Action? OnDecisionRefused;

    internal void BlockDecisionInputExceptForAction(PokerAction action) => OnBlockDecisionInputExceptForAction?.Invoke(action);
    internal void DecisionRefused() => OnDecisionRefused?.Invoke();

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

    internal void PlayerIsBack(PokerPlayerData player) => OnPlayerIsBack?.Invoke(player);
    internal void PlayerStatus(PokerPlayerStatusData mark, PokerPlayerData player) => OnPlayerStatus?.Invoke(mark, player);
    internal void RebuyOffered(RebuyStatusData offer) => OnRebuyOffered?.Invoke(offer);
}
