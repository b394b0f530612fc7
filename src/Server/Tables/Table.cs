using Quillfern.Cards;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Poker;

namespace Quillfern.Server.Tables;

/// <summary>One cash table: who sits there, and hand after hand. Runs on the game loop.</summary>
public sealed class Table
{
    private static readonly TimeSpan m_BeforeFirstHand = TimeSpan.FromSeconds(2);

    private readonly TableServices m_Services;
    private readonly TableBank m_Bank;
    private readonly Signal m_Changed = new();
    private readonly BotHost m_Bots;
    private HandRunner? m_Hand;
    private int m_Button = -1;
    private int m_Hands;

    public Table(int id, TableKind kind, bool isPrivate, TableServices services)
    {
        (Id, Kind, IsPrivate, m_Services) = (id, kind, isPrivate, services);
        Seats = new(kind.SeatCount);
        Announcer = new(id, () => Seats.Taken);
        m_Bank = new(id, services.Database, services.Accounts);
        m_Bots = new(this, services.Pace);
    }

    public int Id { get; }

    public TableKind Kind { get; }

    /// <summary>Found by its number only.</summary>
    public bool IsPrivate { get; }

    public TableSeats Seats { get; }

    public Announcer Announcer { get; }

    /// <summary>Plays until everybody is gone.</summary>
    public async Task Run()
    {
        while (Seats.HasPlayers)
        {
            m_Bots.ComeAndGo();
            if (!CanPlay)
            {
                await m_Changed.Wait(Seats.NextExpiry);
                if (CanPlay && m_Services.Pace.HasPauses) await Task.Delay(m_BeforeFirstHand);
                continue;
            }
            await PlayHand();
            await Announcer.Rest();
        }
    }

    private bool CanPlay => Seats.Taken.Count(seat => seat.Chips > 0) > 1 && Seats.Taken.Any(seat => seat.Line is not null);

    /// <summary>Seats a player for whom a seat is held, or gives him back his own, and tells him how the table stands.</summary>
    public Seat Sit(TableLine line, bool topsOff)
    {
        var deducted = 0L;
        if (Seats.Of(line.PlayerId) is not { } seat)
        {
            seat = BuyIn(line.PlayerId);
            deducted = seat.Chips;
            Announcer.Tell(TableCommands.ON_PLAYER_ADD_TO_SEAT, ToMessage(seat));
        }
        seat.TopsOff = topsOff;
        seat.Line?.Close();
        seat.Line = line;
        line.Tell(new(Id, TableCommands.INIT_ROOM, Picture(seat, deducted)));
        if (seat.IsAway) Back(seat);
        m_Changed.Set();
        return seat;
    }

    /// <summary>A running turn once more, for a client that has just put the table on the screen.</summary>
    public void RepeatTurn(Seat seat)
    {
        if (m_Hand is { Hand.Turn: { } turn }) seat.Line?.Tell(new(Id, TableCommands.ON_TURN_START, turn.ToMessage(m_Hand.SecondsLeft)));
    }

    /// <summary>The connection is gone; the seat stays.</summary>
    public void Lose(TableLine line)
    {
        if (Seats.Of(line.PlayerId) is { } seat && seat.Line == line) seat.Line = null;
    }

    public void Move(Seat seat, HandAction action, long value)
    {
        if (m_Hand is null || seat.Hand is null || m_Hand.Act(seat, action, value)) return;
        // Only the player in turn needs to hear that his move wasn't taken.
        if (m_Hand.Hand.Turn?.Seat == seat.Number) RepeatTurn(seat);
    }

    public void Show(Seat seat, bool show)
    {
        if (seat.Hand is not null) m_Hand?.Show(seat, show);
    }

    public void Back(Seat seat)
    {
        if (!seat.IsAway) return;
        (seat.IsAway, seat.HandsAway) = (false, 0);
        Announcer.Tell(TableCommands.ON_PLAYER_IS_BACK, seat.ToAwayMessage());
        m_Hand?.Reconsider();
    }

    /// <summary>Folds, takes the chips back to the bank and frees the seat.</summary>
    public void Leave(Seat seat, string reason)
    {
        if (seat.Hand is not null) m_Hand?.Leave(seat);
        var chips = seat.Stack;
        if (!seat.IsBot) m_Bank.StandUp(seat.PlayerId, chips, seat.Hand?.PutIn ?? 0);
        var message = new PokerPlayerRemoveData
        {
            index = seat.Number,
            userId = seat.PlayerId,
            name = seat.Name,
            chipsLeft = chips,
            chipsResult = chips - seat.Brought,
            reason = reason,
            type = reason,
        };
        var line = seat.Line;
        Seats.Free(seat);
        Announcer.Tell(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, message);
        if (line is not null)
        {
            message.bank = m_Services.Accounts.Get(seat.PlayerId).Chips;
            line.Tell(new(Id, TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, message));
        }
        m_Changed.Set();
    }

    private Seat BuyIn(int playerId)
    {
        var hold = Seats.HoldOf(playerId) ?? throw Refusal.Full();
        if (!m_Bank.SitDown(playerId, hold.Number, hold.BuyIn)) throw Refusal.NotEnoughChips();
        var player = m_Services.Accounts.Get(playerId);
        return Seats.Take(new(hold.Number, playerId, player.Nickname, player.Level, hold.BuyIn));
    }

    private async Task PlayHand()
    {
        Seat?[] dealtIn = [.. Seats.All.Select(seat => seat is { Chips: > 0 } ? seat : null)];
        m_Button = Seats.After(m_Button, seat => dealtIn[seat.Number] is not null).Number;
        var setup = new HandSetup(m_Button, [.. dealtIn.Select(seat => seat?.Chips)], Kind.SmallBlind, Kind.BigBlind, new Deck(m_Services.Pace.Shuffler));
        m_Hand = new(setup, dealtIn, Announcer, ++m_Hands, Kind.DecisionSeconds, EndHand);
        await m_Hand.Play();
        m_Hand = null;
    }

    private void EndHand(Divided end)
    {
        Seat[] players = [.. Seats.Taken.Where(seat => seat.Hand is not null)];
        m_Services.Database.Atomically(() => m_Bank.EndHand(players.Where(seat => !seat.IsBot)));
        foreach (var seat in players) (seat.Chips, seat.Hand) = (seat.Stack, null);
    }

    private PokerPlayerData ToMessage(Seat seat, bool isOwn = false, long deducted = 0) =>
        seat.ToMessage(seat.IsBot ? seat.Chips : m_Services.Accounts.Get(seat.PlayerId).Chips, isOwn, deducted);

    private PokerRoomData Picture(Seat own, long deducted)
    {
        var hand = m_Hand?.Hand is { IsOver: false } running ? running : null;
        return new()
        {
            name = $"{Id}",
            seatIndex = own.Number,
            setPlayerInTurnIndex = hand?.Turn?.Seat ?? -1,
            turnData = hand?.Turn?.ToMessage(m_Hand?.SecondsLeft ?? Kind.DecisionSeconds),
            tableCards = Messages.ToData(hand?.TableCards ?? []),
            dealer = m_Button,
            smallBlind = Kind.SmallBlind,
            bigBlind = Kind.BigBlind,
            potSize = hand?.Pot ?? 0,
            roundsStarted = m_Hands,
            playerData = [.. Seats.Taken.Select(seat => seat == own ? ToMessage(seat, true, deducted) : ToMessage(seat))],
        };
    }
}
