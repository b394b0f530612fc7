using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Poker;
using Quillfern.Server.Sockets;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>One cash table, hand after hand. Runs on the game loop.</summary>
public sealed class Table
{
    private static readonly TimeSpan m_BeforeFirstHand = TimeSpan.FromSeconds(2);

    private readonly TableServices m_Services;
    private readonly Signal m_Changed = new();
    private readonly BotHost m_Bots;
    private int m_Button = -1;
    private int m_Hands;
    private bool m_IsClosing;

    public Table(int id, TableKind kind, bool isPrivate, TableServices services, Village village)
    {
        (Id, Kind, IsPrivate, m_Services) = (id, kind, isPrivate, services);
        Seats = new(kind.SeatCount, services.Pace);
        Chance = new(services.Pace);
        Announcer = new(id, () => Seats.Taken, services.Pace);
        Bank = new(this, services);
        Reception = new(this, services);
        m_Bots = new(this, village, services.Pace);
    }

    public int Id { get; }

    public TableKind Kind { get; }

    /// <summary>Found by its number only.</summary>
    public bool IsPrivate { get; }

    public TableSeats Seats { get; }

    public Reception Reception { get; }

    public TableBank Bank { get; }

    public Announcer Announcer { get; }

    public TableChance Chance { get; }

    /// <summary>The running hand.</summary>
    internal HandRunner? Hand { get; private set; }

    /// <summary>The next hand as a test wants it.</summary>
    public HandScript? Script { get; set; }

    /// <summary>Called once, when the next turn begins.</summary>
    public Action? OnNextTurn { get; set; }

    private bool CanPlay => !m_IsClosing && Seats.Taken.Count(seat => seat.Chips > 0) > 1 && Seats.Taken.Any(seat => seat.Line is not null);

    /// <summary>Plays until everybody is gone.</summary>
    public async Task Run()
    {
        var isFirst = true;
        while (Seats.HasPlayers && !m_IsClosing)
        {
            if (Script?.Stacks is { } stacks) m_Bots.Arrange(stacks);
            else m_Bots.ComeAndGo();

            if (!CanPlay)
            {
                isFirst = true;
                await m_Changed.Wait(Seats.NextExpiry);
            }
            else if (isFirst)
            {
                isFirst = false;
                if (m_Services.Pace.HasPauses) await Task.Delay(m_BeforeFirstHand / m_Services.Pace.Speed);
            }
            else
            {
                await PlayHand();
                // Bots at full speed wait for nothing, and everybody else would wait for them.
                await Task.Yield();
            }
        }
        if (m_IsClosing) Reception.SendHome();
    }

    /// <summary>Ends the table after the running hand.</summary>
    public void Close()
    {
        m_IsClosing = true;
        Announcer.Tell(TableCommands.ON_MAINTENANCE_MODE, new EmptyRecord());
        Wake();
    }

    /// <summary>Lets go of everybody without a chip: the table starts anew.</summary>
    /// <param name="why">Told to the players; without a reason their clients come back by themselves.</param>
    public void Abandon(Refusal? why = null)
    {
        foreach (var seat in Seats.Taken.ToArray())
        {
            // Nothing that still comes over the line may move chips here.
            (var line, seat.Line) = (seat.Line, null);
            if (why is not null) line?.Refuse(why);
            line?.Close();
            Seats.Free(seat);
        }
        Seats.ForgetHolds();
    }

    /// <summary>Somebody has come, gone, or bought chips.</summary>
    public void Wake() => m_Changed.Set();

    public void Act(Seat seat, HandAction action, long value)
    {
        // What comes a moment too late for one turn must not count for the next, which he hasn't seen yet.
        var isAsked = Hand is { Hand.Turn: { } turn } && turn.Seat == seat.Number && ReferenceEquals(seat.Line?.ToldTurn, turn);
        if (Hand is null || seat.Hand is null || isAsked && Hand.Act(seat, action, value)) return;
        m_Services.Log.LogWarning("Table {Table}: {Action} of {Value} by player {Player} not taken", Id, action, value, seat.PlayerId);
        // Only the player in turn needs to hear of it.
        if (isAsked) RepeatTurn(seat);
    }

    /// <summary>The running turn once more, to one client.</summary>
    public void RepeatTurn(Seat seat)
    {
        if (Hand is { Hand.Turn: { } turn }) seat.Line?.Tell(Message(TableCommands.ON_TURN_START, turn.ToMessage(Hand.SecondsLeft), turn));
    }

    internal void BeginTurn()
    {
        OnNextTurn?.Invoke();
        OnNextTurn = null;
    }

    public Outgoing Message(string command, SocketRecord record, object? subject = null) => Announcer.Message(Id, command, record, subject);

    /// <summary>For tests: chips from nowhere.</summary>
    public void SetStack(Seat seat, long chips)
    {
        seat.Chips = chips;
        if (!seat.IsBot) Bank.Store(seat);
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
            playerData = [.. Seats.Taken.Select(seat => Introduce(seat, seat == own, seat == own ? deducted : 0))],
            bank = Bank.BalanceOf(own),
        };
    }

    /// <summary>Who sits there, as the others see him.</summary>
    /// <param name="isOwn">He gets it himself, with his cards.</param>
    public PokerPlayerData Introduce(Seat seat, bool isOwn = false, long deducted = 0)
    {
        var seated = seat.ToMessage(Bank.Of(seat), isOwn, deducted);
        m_Services.Features.Each(feature => feature.Introduce(seated));
        return seated;
    }

    private async Task PlayHand()
    {
        var script = Script;
        Script = null;
        Seat?[] dealtIn = [.. Seats.All.Select(seat => seat is { Chips: > 0 } ? seat : null)];
        m_Button = script?.Button ?? Seats.After(m_Button, seat => dealtIn[seat.Number] is not null).Number;
        var setup = new HandSetup(m_Button, [.. dealtIn.Select(seat => seat?.Chips)], Kind.SmallBlind, Kind.BigBlind, Chance.Shuffle(script?.Cards));
        Hand = new(setup, dealtIn, ++m_Hands, this, (seat, bot, hand) => m_Bots.Think(seat, bot, hand, script));
        await Hand.Play();
        Hand = null;
        await Announcer.Rest();
        Reception.CareForStacks();
    }
}
