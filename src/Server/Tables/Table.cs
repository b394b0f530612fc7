using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Catalogue;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>One table with its seats, whatever is played there. Runs on the game loop.</summary>
public abstract class Table
{
    private static readonly TimeSpan m_BeforeFirstHand = TimeSpan.FromSeconds(2);

    private readonly Signal m_Changed = new();
    private bool m_IsClosing;
    private bool m_IsVoid;

    protected Table(int id, TableKind kind, bool isPrivate, TableServices services)
    {
        (Id, IsPrivate, Services) = (id, isPrivate, services);
        Seats = new(kind.SeatCount, services.Pace);
        Chance = new(services.Pace);
        Announcer = new(id, () => Seats.Taken, services.Pace);
        Bank = new TableBank(this, services);
    }

    public int Id { get; }

    public abstract TableKind Kind { get; }

    /// <summary>The table is found by its number only.</summary>
    public bool IsPrivate { get; }

    public TableSeats Seats { get; }

    /// <summary>How many times experience counts here.</summary>
    public virtual int XpMultiplier => Kind.XpMultiplier;

    public abstract Reception Reception { get; }

    public virtual TableBank Bank { get; }

    public Announcer Announcer { get; }

    public TableChance Chance { get; }

    /// <summary>Called once, when the next turn begins.</summary>
    public Action? OnNextTurn { get; set; }

    /// <summary>Clients ask for their seats when they have the table on the screen. Until then they are told nothing but how it stands.</summary>
    public virtual bool WaitsForScreens => false;

    /// <summary>False while nobody has paid anything. A restart ends such a table.</summary>
    public virtual bool HasBegun => true;

    /// <summary>Nobody new can sit down with so many chips.</summary>
    public virtual bool IsClosedTo(long buyIn) => false;

    /// <summary>The player sits here, or is to come back for something else.</summary>
    public virtual bool Expects(int player) => Seats.Of(player) is not null;

    protected TableServices Services { get; }

    protected internal bool IsClosing => m_IsClosing;

    protected virtual bool CanPlay => !m_IsClosing && Seats.Taken.Any(static seat => seat.Line is not null);

    /// <summary>Brings back whoever sat here before a restart. Their running hand is void.</summary>
    /// <returns>False when there is nothing to go on with.</returns>
    public virtual bool Restore()
    {
        var seats = Services.Tables.SeatsOf(Id);
        if (seats.Count == 0 || seats.Any(seat => seat.Number >= Kind.SeatCount)) return false;
        foreach (var seat in seats) Reception.Restore(seat);
        return true;
    }

    /// <summary>Plays until everybody is gone.</summary>
    public virtual async Task Run()
    {
        var isFirst = true;
        while (Seats.HasPlayers && !m_IsClosing)
        {
            Prepare();
            if (!CanPlay || Services.Pace.HasBreak)
            {
                isFirst |= !CanPlay;
                await m_Changed.Wait(Seats.NextExpiry);
            }
            else if (isFirst)
            {
                isFirst = false;
                if (Services.Pace.HasPauses) await Task.Delay(m_BeforeFirstHand / Services.Pace.Speed);
            }
            else
            {
                await Play();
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
        Announcer.Send(TableCommands.ON_MAINTENANCE_MODE, new EmptyRecord());
        Wake();
    }

    /// <summary>A villager sits down with a stack that fits, if a seat is free.</summary>
    public abstract void Welcome(Villager villager);

    /// <summary>Plays the running hand to its end at once, if there is one.</summary>
    /// <param name="closer">For this player is done what is done when his time is over. Nobody else gives up what he has put in.</param>
    public void PlayOut(int closer)
    {
        (Seat Seat, long Chips)[] before = [.. Seats.Humans.Where(static seat => seat.Stack < seat.Chips).Select(static seat => (seat, seat.Chips))];
        var undecided = FinishHand(closer);
        foreach (var (seat, chips) in before)
        {
            var gain = seat.Hand is null ? seat.Chips - chips : 0;
            // Nothing is told of a hand that was played out and has returned exactly the bet.
            if (gain != 0 || seat.Hand is not null || undecided.Contains(seat)) Services.Tables.AddPlayedOut(Id, seat.PlayerId, gain);
        }
    }

    /// <summary>Lets a player go who has left without the table's last word. Nothing here waits for him any more.</summary>
    public virtual void Dismiss(int player)
    {
        if (Seats.Of(player) is { } seat) Reception.Leave(seat);
        Seats.ForgetHold(player);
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

    /// <summary>What a player's client asks for, of the game or of a feature.</summary>
    /// <returns>False for a command that nobody knows.</returns>
    public bool Ask(Seat seat, string command, SocketObject payload)
    {
        if (command != TableRequest.TOP_OFF) return Handle(seat, command, payload) || Services.Features.Handle(this, seat, command, payload);
        seat.TopsOff = SocketRecord.Read<TopOffRequest>(payload).AutoTopoff;
        return true;
    }

    /// <returns>False for a command that has nothing to do with the game.</returns>
    protected abstract bool Handle(Seat seat, string command, SocketObject payload);

    /// <summary>The running turn once more, to one client.</summary>
    public abstract void RepeatTurn(Seat seat);

    /// <summary>Takes somebody out of the running hand.</summary>
    public abstract void Drop(Seat seat);

    /// <summary>For tests: chips from nowhere.</summary>
    public void SetStack(Seat seat, long chips)
    {
        seat.Chips = chips;
        if (!seat.IsBot) Bank.Store(seat);
    }

    /// <summary>Who sits there, as the others see him.</summary>
    /// <param name="deducted">Taken from his bank right now.</param>
    public PokerPlayerData Introduce(Seat seat, long deducted = 0)
    {
        var seated = new PokerPlayerData
        {
            ServerSeatIndex = seat.Number,
            UserChips = seat.Stack,
            UserChipsDeducted = deducted,
            UserChipsBroughtToTable = seat.Brought,
            IsBot = seat.IsBot,
            IsAway = seat.IsAway,
            IsRebuying = seat.IsRebuying,
            UserID = seat.PlayerId,
            UserName = seat.Name,
            UserLevel = seat.Level,
            UserAvatarURL = seat.Picture,
            UserChipsOnBank = Bank.Of(seat),
            UserRingCount = 0,
        };
        Services.Features.Each(feature => feature.Introduce(seated));
        seat.Picture = seated.UserAvatarURL;
        return seated;
    }

    /// <summary>What somebody looks like who may not have sat down yet.</summary>
    public string FaceOf(int player)
    {
        var seated = new PokerPlayerData { UserID = player, UserAvatarURL = "" };
        Services.Features.Each(feature => feature.Introduce(seated));
        return seated.UserAvatarURL;
    }

    public Outgoing Message(string command, SocketRecord record, object? subject = null) => Announcer.Message(Id, command, record, subject);

    /// <summary>Throws when the end of the hand could not be stored: the table then has to begin anew.</summary>
    internal void EnsureStored()
    {
        if (m_IsVoid) throw new InvalidOperationException("The end of the hand was not stored.");
    }

    /// <summary>Who has left the village for good since the deal owns nothing any more to which a hand could add.</summary>
    /// <param name="dealtIn">By seat.</param>
    protected IReadOnlyList<Seat?> WithoutDeleted(IReadOnlyList<Seat?> dealtIn) =>
        [.. dealtIn.Select(seat => seat is { IsBot: false } && Services.Accounts.Find(seat.PlayerId) is null ? null : seat)];

    internal void BeginTurn()
    {
        OnNextTurn?.Invoke();
        OnNextTurn = null;
    }

    /// <summary>Waits until <see cref="Wake"/> is called; false when it isn't in that time.</summary>
    protected internal Task<bool> Changes(TimeSpan limit) => m_Changed.Wait(limit);

    /// <summary>Stores the end of a hand, whoever's move has ended it. When that fails the hand is void.</summary>
    protected void StoreHand(Action store)
    {
        try
        {
            store();
        }
        catch (Exception fault)
        {
            m_IsVoid = true;
            // Nobody may take home what he has won in it.
            Abandon(Refusal.OfDisk(fault));
            throw;
        }
    }

    /// <summary>Who is to sit here for the next hand, besides the players.</summary>
    protected abstract void Prepare();

    /// <inheritdoc cref="PlayOut"/>
    /// <returns>The players who got bets back because they still had to decide about them.</returns>
    protected abstract IReadOnlyCollection<Seat> FinishHand(int closer);

    /// <summary>Plays one hand.</summary>
    protected abstract Task Play();
}
