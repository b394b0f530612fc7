using Quillfern.Cards;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Converts what happens at a poker table into messages for clients.</summary>
internal static class Messages
{
    public static PokerNewHandData ToMessage(this HandStarted start, int handNumber) => new()
    {
        roundsStarted = handNumber,
        playerData = [.. start.Stacks.Select((stack, seat) => new UpdatePlayerData(seat, stack))],
    };

    public static PokerMoveData ToMessage(this Moved move, string name) => new()
    {
        index = move.Seat,
        type = (PokerPlayer.Action)move.Action,
        money = move.Money,
        chipsLeft = move.ChipsLeft,
        costCall = move.CostCall,
        canCheck = move.CanCheck,
        name = name,
    };

    /// <summary>Describes the deal to one player, with their own cards only.</summary>
    public static PokerCardsData ToMessage(this Dealt deal, Seat receiver) => new()
    {
        playerIndex = receiver.Number,
        cards = receiver.Hand is null ? [] : ToData(deal.Cards[receiver.Number]),
        dealSequence = [.. deal.Sequence],
        dealerIndex = deal.Button,
    };

    public static PokerTurnStartData ToMessage(this TurnStarted turn, int seconds) => new()
    {
        ServerSeatIndex = turn.Seat,
        CallAmount = turn.CostCall,
        MinRaise = turn.MinRaise,
        MaxRaise = turn.MaxRaise,
        RaiseSteps = (int)turn.RaiseSteps,
        ChipsAmount = turn.ChipAmount,
        BetAmount = turn.BetAmount,
        PotAmount = turn.PotAmount,
        TurnTime = seconds,
    };

    public static PokerNewRoundData ToMessage(this RoundDealt round) => new() { round = round.Round, cards = ToData(round.Cards) };

    public static PokerCardsRevealedData ToMessage(this Revealed shown, string name) =>
        new() { index = shown.Seat, name = name, cards = ToData(shown.Cards) };

    public static PokerDevideWinningsData ToMessage(this Divided end, IReadOnlyList<Seat?> dealtIn) => new()
    {
        players = [.. end.Winners.Select(result => ToMessage(result, dealtIn[result.Seat]))],
        lastHandResult = [.. end.Results.Select(result => ToMessage(result, dealtIn[result.Seat]))],
        TableCards = ToData(end.TableCards),
        maxBettingPlayerGetsBack = end.GivenBack,
        maxBettingPlayerGetsBackAtIndex = end.GivenBackSeat,
    };

    public static PokerPlayerAwayData ToAwayMessage(this Seat seat) =>
        new() { UserID = seat.PlayerId, ServerSeatIndex = seat.Number, UserName = seat.Name };

    /// <summary>Adds a player's bet, last move and cards in the current hand to the data that clients get about the player.</summary>
    /// <param name="isOwn">Whether the data goes to the player themselves. Only then does it contain their cards.</param>
    public static PokerPlayerData AddHand(PokerPlayerData seated, Seat seat, bool isOwn)
    {
        if (seat.Hand is not HandPlayer hand) return seated;
        (seated.CurrentBetAmount, seated.HasCards, seated.LastMove) = (hand.Bet, !hand.HasFolded, hand.LastMove?.ToMessage(seat.Name));
        if (isOwn) seated.UserCards = ToData(hand.Cards);
        return seated;
    }

    public static List<PokerCardData> ToData(IReadOnlyList<Card> cards) => [.. cards.Select(static card => new PokerCardData(card))];

    private static WinningPlayerData ToMessage(SeatResult result, Seat? seat) => new()
    {
        index = result.Seat,
        userId = seat?.PlayerId ?? -1,
        name = seat?.Name ?? "",
        avatarUrl = seat?.Picture ?? "",
        winnerOrder = result.Order,
        handType = result.Category is { } category ? WinningPlayerData.HAND_NAMES[(int)category] : "",
        betted = result.Betted,
        win = [.. result.Wins.Select(share => new WinData(share.Amount, share.Pot))],
        cards = ToData(result.BestCards),
        pocketCards = ToData(result.PocketCards),
    };
}
