using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Table;

/// <summary>
/// What one table tells its view. Events with a step are shown one at a time: who shows one ends its step when everything of it has been
/// seen. Nobody listening, the step ends by itself.
/// </summary>
public sealed class PokerEvents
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
    public event Action<TableStep, PokerPlayerData>? OnUserLeft;
    public event Action<TableStep, PokerPlayerData>? OnRebuyActivated;
    public event Action<TableStep, PokerPlayerData>? OnPlayerIsAway;

    public event Action<PokerPlayerData>? OnUserJoined;
    public event Action<PokerPlayerData>? OnPlayerIsBack;

    /// <summary>A stack has changed outside a hand.</summary>
    public event Action<PokerPlayerData>? OnChipsUpdated;

    /// <summary>A player stands on another rank now.</summary>
    public event Action<PokerPlayerData>? OnPlayersLeagueDataUpdated;

    /// <summary>The players at the table have changed.</summary>
    public event Action? OnUsersUpdated;

    /// <summary>The own player has made his choice, or it was made for him: his clock stops.</summary>
    public event Action? OnHideTimer;

    /// <summary>The own player is out of chips; he may buy in again after so many seconds.</summary>
    public event Action<int>? OnRebuyOffered;

    public event Action? OnMaintenanceMode;

    /// <summary>How slowly the server answers, 0 to 1.</summary>
    public event Action<float>? OnSfResponseTimeReport;

    /// <summary>The server is later than it said it would be, or has spoken again.</summary>
    public event Action<bool>? OnSmartfoxDelayed;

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
    internal void UserLeft(TableStep step, PokerPlayerData player) => Show(step, OnUserLeft, player);
    internal void RebuyActivated(TableStep step, PokerPlayerData player) => Show(step, OnRebuyActivated, player);
    internal void PlayerIsAway(TableStep step, PokerPlayerData player) => Show(step, OnPlayerIsAway, player);

    internal void UserJoined(PokerPlayerData player) => OnUserJoined?.Invoke(player);
    internal void PlayerIsBack(PokerPlayerData player) => OnPlayerIsBack?.Invoke(player);
    internal void ChipsUpdated(PokerPlayerData player) => OnChipsUpdated?.Invoke(player);
    internal void PlayersLeagueDataUpdated(PokerPlayerData player) => OnPlayersLeagueDataUpdated?.Invoke(player);
    internal void UsersUpdated() => OnUsersUpdated?.Invoke();
    internal void HideTimer() => OnHideTimer?.Invoke();
    internal void RebuyOffered(int cooldown) => OnRebuyOffered?.Invoke(cooldown);
    internal void MaintenanceMode() => OnMaintenanceMode?.Invoke();
    internal void ResponseTime(float lag) => OnSfResponseTimeReport?.Invoke(lag);
    internal void Delayed(bool isLate) => OnSmartfoxDelayed?.Invoke(isLate);

    private static void Show<T>(TableStep step, Action<TableStep, T>? viewers, T told)
    {
        if (viewers is null) step.End();
        else viewers(step, told);
    }

    private static void Show<T1, T2>(TableStep step, Action<TableStep, T1, T2>? viewers, T1 first, T2 second)
    {
        if (viewers is null) step.End();
        else viewers(step, first, second);
    }
}
