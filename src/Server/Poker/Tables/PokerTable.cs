using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>A cash table, hand after hand.</summary>
public sealed class PokerTable : Table
{
    private const int MOST_BOTS = 7;

    private readonly BotHost m_Bots;
    private readonly BotMinds m_Minds;
    private int m_Button = -1;
    private int m_Hands;

    public PokerTable(int id, CashKind kind, bool isPrivate, TableServices services, Village village) : base(id, kind, isPrivate, services)
    {
        Kind = kind;
        Reception = new(this, services);
        m_Bots = new(this, village, services.Pace, MOST_BOTS, 1);
        m_Minds = new(this, services.Pace);
    }

    public override CashKind Kind { get; }

    public override PokerReception Reception { get; }

    /// <summary>The next hand as a test wants it.</summary>
    public HandScript? Script { get; set; }

    public override bool WaitsForScreens => true;

    /// <summary>The running hand.</summary>
    internal HandRunner? Hand { get; private set; }

    protected override bool CanPlay => base.CanPlay && Seats.Taken.Count(seat => seat.Chips > 0) > 1;

    protected override bool Take(Seat seat, string command, SocketObject payload)
    {
        switch (command)
        {
            case TableRequest.MOVE:
                var move = SocketRecord.Read<MoveRequest>(payload);
                Act(seat, (HandAction)move.Action, move.Value);
                return true;
            case TableRequest.SHOW_OR_HIDE:
                if (seat.Hand is not null) Hand?.Show(seat, SocketRecord.Read<ShowOrHideRequest>(payload).Show);
                return true;
            case TableRequest.IM_BACK:
                Reception.Back(seat);
                return true;
            case TableRequest.LEAVE:
                Reception.Leave(seat);
                return true;
            case TableRequest.REBUY:
                Reception.Rebuy(seat, SocketRecord.Read<RebuyRequest>(payload).Buyin);
                return true;
            default:
                // The chips of a top-off have moved already, and only tutorial tables can be paused.
                return command is TableRequest.CONSUME_AUTO_TOPOFF_BANK or TableRequest.PAUSE;
        }
    }

    public override void RepeatTurn(Seat seat)
    {
        if (Hand is { Hand.Turn: { } turn }) seat.Line?.Tell(Message(TableCommands.ON_TURN_START, turn.ToMessage(Hand.SecondsLeft), turn));
    }

    public override void Drop(Seat seat)
    {
        if (seat.Hand is not null) Hand?.Leave(seat);
    }

    /// <summary>Takes a tip from a stack. Not from somebody's last chips, nor while he decides about them.</summary>
    public bool TryTip(Seat seat, long tip)
    {
        if (seat.Stack <= tip || Hand?.Hand.Turn?.Seat == seat.Number) return false;
        Bank.Spend(seat, tip);
        (seat.Hand as HandPlayer)?.Spend(tip);
        return true;
    }

    /// <summary>The table as a player sees it who has just come in.</summary>
    /// <param name="deducted">Taken from his bank right now.</param>
    public PokerRoomData RoomFor(Seat own, long deducted)
    {
        var hand = Hand?.Hand is { IsOver: false } running ? running : null;
        return new()
        {
            name = $"{Id}",
            seatIndex = own.Number,
            setPlayerInTurnIndex = hand?.Turn?.Seat ?? -1,
            turnData = hand?.Turn?.ToMessage(Hand?.SecondsLeft ?? Kind.DecisionSeconds),
            tableCards = Messages.ToData(hand?.TableCards ?? []),
            dealer = m_Button,
            smallBlind = Kind.SmallBlind,
            bigBlind = Kind.BigBlind,
            potSize = hand?.Pot ?? 0,
            roundsStarted = m_Hands,
            playerData = [.. Seats.Taken.Select(seat => Messages.AddHand(Introduce(seat, seat == own ? deducted : 0), seat, seat == own))],
            bank = Bank.BalanceOf(own),
        };
    }

    /// <summary>Stores the hand, with all that it has brought.</summary>
    /// <returns>What is to be told about that.</returns>
    internal PlayedHand EndHand(Divided end, IReadOnlyList<Seat?> dealtIn)
    {
        var played = HandRecord.Of(this, end, dealtIn);
        StoreHand(() => Services.Database.Atomically(() =>
        {
            HandStatistics.Count(Services.Statistics, end, dealtIn);
            Bank.EndHand(played, (seat, gain) => played.Tell(seat.PlayerId, TableCommands.ON_XP_GAINED, gain));
        }));
        return played;
    }

    protected override void Prepare()
    {
        if (Script?.Stacks is { } stacks) m_Bots.Arrange(stacks);
        else m_Bots.ComeAndGo();
    }

    protected override async Task Play()
    {
        var script = Script;
        Script = null;
        Seat?[] dealtIn = [.. Seats.All.Select(seat => seat is { Chips: > 0 } ? seat : null)];
        m_Button = script?.Button ?? Seats.After(m_Button, seat => dealtIn[seat.Number] is not null).Number;
        var setup = new HandSetup(m_Button, [.. dealtIn.Select(seat => seat?.Chips)], Kind.SmallBlind, Kind.BigBlind, Chance.Shuffle(script?.Cards));
        Hand = new(setup, dealtIn, ++m_Hands, this, (seat, villager, hand) => m_Minds.Think(seat, villager, hand, script));
        await Hand.Play();
        Hand = null;
        await Announcer.Rest();
        Reception.CareForStacks();
    }

    private void Act(Seat seat, HandAction action, long value)
    {
        // What comes a moment too late for one turn must not count for the next, which he hasn't seen yet.
        var isAsked = Hand is { Hand.Turn: { } turn } && turn.Seat == seat.Number && ReferenceEquals(seat.Line?.ToldTurn, turn);
        if (Hand is null || seat.Hand is null || isAsked && Hand.Act(seat, action, value)) return;
        Services.Log.LogWarning("Table {Table}: {Action} of {Value} by player {Player} not taken", Id, action, value, seat.PlayerId);
        // Only the player in turn needs to hear of it.
        if (isAsked) RepeatTurn(seat);
    }
}
