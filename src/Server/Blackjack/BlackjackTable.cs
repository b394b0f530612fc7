using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Blackjack.Rules;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Blackjack;

/// <summary>A table where blackjack is played.</summary>
public sealed class BlackjackTable : Table
{
    private const int MOST_BOTS = 2;

    private readonly BotHost m_Bots;

    /// <summary>Players who asked to leave when the round was already decided. They leave when they have seen its end.</summary>
    private readonly HashSet<Seat> m_Leavers = [];
    private Betting? m_Betting;
    private RoundRunner? m_Runner;

    public BlackjackTable(int id, BlackjackKind kind, bool isPrivate, TableServices services, Village village) : base(id, kind, isPrivate, services)
    {
        Kind = kind;
        Reception = new(this, services);
        m_Bots = new(this, village, services.Pace, isPrivate ? 0 : MOST_BOTS, kind.Stakes[0]);
    }

    public override BlackjackKind Kind { get; }

    public override BlackjackReception Reception { get; }

    /// <summary>What a test prescribes for the next round, null for a normal round.</summary>
    public RoundScript? Script { get; set; }

    protected override bool Handle(Seat seat, string command, SocketObject payload)
    {
        switch (command)
        {
            case BlackjackRequest.PROCESS_ACTION:
                Act(seat, SocketRecord.Read<BlackjackActionRequest>(payload));
                return true;
            // A client that has connected since the last decision doesn't know of the round, and has been told no turn yet.
            case BlackjackRequest.EXIT when m_Runner is { Round.IsOver: true } && m_Runner.MayWin(seat) && seat.Line?.ToldTurn is not null:
                m_Leavers.Add(seat);
                return true;
            case BlackjackRequest.EXIT when seat.Hand is { PutIn: > 0 } && m_Runner?.MayWin(seat) != false:
                seat.Line?.SendWhenReady(Message(TableCommands.ON_EXIT_ROOM_REQUEST, new EmptyRecord()));
                return true;
            case BlackjackRequest.EXIT or BlackjackRequest.EXIT_NOW:
                Reception.Leave(seat);
                return true;
            case TableRequest.REBUY:
                Reception.Buy(seat, SocketRecord.Read<RebuyRequest>(payload).Buyin);
                return true;
            default:
                return command == TableRequest.CONSUME_AUTO_TOPOFF_BANK;
        }
    }

    public override void Welcome(Villager villager) => m_Bots.Welcome(villager);

    public override void RepeatTurn(Seat seat)
    {
        if (m_Runner?.ToMessage() is { } turn) seat.Line?.SendWhenReady(turn);
    }

    public override void Drop(Seat seat)
    {
        m_Betting?.Leave(seat);
        m_Runner?.Leave(seat);
    }

    /// <summary>Describes the table to a player who has just come in.</summary>
    /// <param name="deducted">Chips that were just taken from the player's bank.</param>
    public BlackjackRoomData RoomFor(Seat own, long deducted)
    {
        var round = m_Runner?.Round is { IsOver: false } running ? running : null;
        var players = Seats.Taken.Select(seat => Introduce(seat, seat == own ? deducted : 0)).ToList();
        // Before the deal, each bet follows in a message of its own. So the stacks are sent as they were before the bets.
        if (m_Betting is not null) players.ForEach(player => player.UserChips = Seats.All[player.ServerSeatIndex]?.Chips ?? 0);
        return new()
        {
            Players = players,
            Hands = round is null ? [] : [.. round.Hands.Select(hand => hand.ToMessage(Kind)), round.Dealer.ToHiddenMessage(Kind)],
            gamePrivacyLevel = IsPrivate ? BlackjackRoomData.PRIVATE : 0,
            bank = Bank.BalanceOf(own),
            handGain = own.HandGain,
            isHandVoid = own.IsHandVoid,
        };
    }

    /// <summary>Returns the question that players are being asked, and the bets so far.</summary>
    public IEnumerable<Outgoing> Describe(Seat receiver) => m_Betting?.Describe(receiver) ?? (m_Runner?.ToMessage() is { } turn ? [turn] : []);

    /// <summary>Stores the result of a round, with all that the players have gained by it.</summary>
    /// <param name="players">The players of the round, by seat. Some may have left since.</param>
    /// <param name="gains">Receives the experience that players have gained, by seat.</param>
    internal PlayedHand EndRound(RoundSettled end, IReadOnlyList<Seat?> players, Dictionary<int, XpData> gains)
    {
        var played = new PlayedHand(Id, Kind.Saloon, Kind.Template, Kind.Unit, 0,
            [.. WithoutDeleted(players).OfType<Seat>().Where(static seat => !seat.IsBot)
                .Select(seat => Record(seat, end.Hands.Where(hand => hand.Seat == seat.Number).ToArray()))]);
        // Players whose connection is lost before they have seen the result are told when they return.
        foreach (var seat in Seats.Humans.Where(static seat => seat.Hand is not null)) seat.HandGain = seat.Stack - seat.Chips;
        StoreHand(() => Bank.EndHand(played, (seat, gain) => gains[seat.Number] = gain));
        return played;
    }

    protected override void Prepare() => m_Bots.Prepare(Script?.Stacks);

    protected override async Task Play()
    {
        Reception.CareForStacks();
        var bots = new BlackjackBots(Kind, Chance, Services.Pace, Script);
        var cards = Script?.Cards;
        Script = null;

        m_Betting = new(this, bots);
        await m_Betting.CollectBets();
        var players = m_Betting.Players;
        m_Betting = null;
        if (players.All(static seat => seat is null))
        {
            Bank.ForgetOpenBets();
            return;
        }
        m_Runner = new(this, players, bots, Chance.FillShoe(cards));
        StoreHand(() => Bank.BeginHand(players.OfType<Seat>()));
        await m_Runner.Play();
        m_Runner = null;
        await Announcer.Rest();
        foreach (var seat in m_Leavers.Where(Seats.Taken.Contains)) Reception.Leave(seat);
        m_Leavers.Clear();
        foreach (var seat in Seats.Humans.Where(static seat => seat.Line is not null)) seat.HandGain = 0;
    }

    protected override IReadOnlyCollection<Seat> FinishHand(int closer) => m_Runner?.PlayOut(closer) ?? [];

    /// <summary>
    /// Records the result of a player's hands. The round counts as won only if the player gets back more than they have bet.
    /// </summary>
    private static PlayerHand Record(Seat seat, IReadOnlyList<BlackjackHand> hands)
    {
        // A player who has left has no hands any more, but their bet counts.
        var (stake, won) = (seat.Hand?.PutIn ?? 0, hands.Sum(static hand => hand.Won));
        return new(seat.PlayerId, seat.Number, seat.Line is not null, false, stake, won > stake ? won : 0, null)
        {
            IsBlackjack = hands.Any(static hand => hand.IsBlackjack),
        };
    }

    private void Act(Seat seat, BlackjackActionRequest request)
    {
        // An answer that comes a moment too late for one question must not count for the next, which the player hasn't seen yet.
        if (request.Action == BlackjackUserDecision.BET)
        {
            if (m_Betting is not null && ReferenceEquals(seat.Line?.ToldTurn, m_Betting)) m_Betting.Bet(seat, (long)request.BetAmount);
            return;
        }
        if (m_Runner is not { Round.Turn: { } turn } || turn.Hand.Seat != seat.Number || !ReferenceEquals(seat.Line?.ToldTurn, turn)) return;
        if (BlackjackMessages.MoveOf(request.Action) is { } move && m_Runner.Act(seat, request.HandId, move)) return;
        Services.Log.LogWarning("Table {Table}: {Action} by player {Player} was refused", Id, request.Action, seat.PlayerId);
        // The client may have counted more chips than the player has.
        Reception.SendStack(seat);
        // The client has hidden its buttons, and shows them again when it receives the turn again.
        RepeatTurn(seat);
    }
}
