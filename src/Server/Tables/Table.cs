using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Sockets;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Tables;

/// <summary>One table with its seats, whatever is played there. Runs on the game loop.</summary>
public abstract class Table
{
    private static readonly TimeSpan m_BeforeFirstHand = TimeSpan.FromSeconds(2);

    private readonly Signal m_Changed;
    private bool m_IsClosing;
    private bool m_IsVoid;

    protected Table(int id, TableKind kind, bool isPrivate, TableServices services)
    {
        (Id, IsPrivate, Services) = (id, isPrivate, services);
        m_Changed = new(services.Clock.Source);
        Seats = new(kind.SeatCount, services.Pace, services.Clock);
        Invited = new(Seats, services.Clock);
        Chance = new(services.Pace);
        Announcer = new(id, () => Seats.Taken, services.Pace, services.Clock);
        Bank = new TableBank(this, services);
    }

    public int Id { get; }

    public abstract TableKind Kind { get; }

    /// <summary>Whether players can find the table only by its number.</summary>
    public bool IsPrivate { get; }

    public TableSeats Seats { get; }

    public InvitedPeople Invited { get; }

    /// <summary>The factor for experience that players gain here.</summary>
    public virtual int XpMultiplier => Kind.XpMultiplier;

    /// <summary>The factor for league points that players gain here.</summary>
    public virtual int LeagueMultiplier => XpMultiplier;

    public abstract Reception Reception { get; }

    public virtual TableBank Bank { get; }

    public Announcer Announcer { get; }

    public TableChance Chance { get; }

    /// <summary>Called once, when the next turn begins.</summary>
    public Action? OnNextTurn { get; set; }

    /// <summary>Whether messages for a client wait until the client shows the table. Only the state of the table is sent earlier.</summary>
    public virtual bool WaitsForScreens => false;

    /// <summary>Whether the players have paid. If they haven't yet, a restart ends the table.</summary>
    public virtual bool HasBegun => true;

    /// <summary>Whether nobody new can sit down with this buy-in.</summary>
    public virtual bool IsClosedTo(long buyIn) => m_IsClosing;

    /// <summary>Whether the player sits here or has another reason to come back, such as the result of a cup.</summary>
    public virtual bool Expects(int player) => Seats.Of(player) is not null;

    protected TableServices Services { get; }

    internal ServerClock Clock => Services.Clock;

    protected internal bool IsClosing => m_IsClosing;

    protected virtual bool CanPlay => !m_IsClosing && Seats.Taken.Any(static seat => seat.Line is not null);

    /// <summary>Restores the seats from before a restart or a fault. The hand that was running is void.</summary>
    /// <returns>False if the table can't go on.</returns>
    public virtual bool Restore()
    {
        var seats = Services.Tables.SeatsOf(Id);
        if (seats.Count == 0 || seats.Any(seat => seat.Number >= Kind.SeatCount)) return false;
        foreach (var seat in seats) Reception.Restore(seat);
        return true;
    }

    /// <summary>Plays until all players are gone, or the table closes.</summary>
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
                if (Services.Pace.HasPauses) await Clock.Pause(m_BeforeFirstHand);
            }
            else
            {
                await Play();
                // Bots without delays never wait, so the other work on the game loop gets its turn here.
                await Task.Yield();
            }
        }
        if (m_IsClosing) Reception.SendHome();
    }

    /// <summary>Ends the table after the running hand. A cup that has begun is played to its end.</summary>
    public void Close()
    {
        m_IsClosing = true;
        Announcer.Send(TableCommands.ON_MAINTENANCE_MODE, new EmptyRecord());
        Wake();
    }

    /// <summary>Seats a villager with a suitable stack, if a seat is free.</summary>
    public abstract void Welcome(Villager villager);

    /// <summary>Plays the running hand, if there is one, to its end without waiting for the players.</summary>
    /// <param name="closer">
    /// The number of the player who closes the game. The server decides for them as if their time were over. Nobody else has to give up the
    /// chips that they have put in.
    /// </param>
    public void PlayOut(int closer)
    {
        (Seat Seat, long Chips)[] before = [.. Seats.Humans.Where(static seat => seat.Stack < seat.Chips).Select(static seat => (seat, seat.Chips))];
        var undecided = FinishHand(closer);
        foreach (var (seat, chips) in before)
        {
            var gain = seat.Hand is null ? seat.Chips - chips : 0;
            // A player isn't told about a hand that has returned exactly their bet.
            if (gain != 0 || seat.Hand is not null || undecided.Contains(seat)) Services.Tables.AddPlayedOut(Id, seat.PlayerId, gain);
        }
    }

    /// <summary>Removes a player who has left without waiting for the table's answer, and deletes their reservation.</summary>
    public virtual void Dismiss(int player)
    {
        if (Seats.Of(player) is { } seat) Reception.Leave(seat);
        Seats.ForgetHold(player);
        Wake();
    }

    /// <summary>Empties the table without moving any chips, since it's about to be restored from what is stored.</summary>
    /// <param name="why">The message to the players. If it's null, their clients connect again automatically.</param>
    public void Abandon(Refusal? why = null)
    {
        foreach (var seat in Seats.Taken.ToArray())
        {
            // Requests that still arrive over this connection must not move chips here.
            (var line, seat.Line) = (seat.Line, null);
            if (why is not null) line?.Refuse(why);
            line?.Close();
            Seats.Free(seat);
        }
        Seats.ForgetHolds();
    }

    /// <summary>
    /// Lets a waiting table go on. Called when something has changed for the table, for example when somebody has come, gone or bought
    /// chips.
    /// </summary>
    public void Wake() => m_Changed.Set();

    /// <summary>Handles a request of a player's client, which may be for the game or for a feature.</summary>
    /// <returns>False for an unknown command.</returns>
    public bool Ask(Seat seat, string command, SocketObject payload)
    {
        if (command != TableRequest.TOP_OFF) return Handle(seat, command, payload) || Services.Features.Handle(this, seat, command, payload);
        seat.TopsOff = SocketRecord.Read<TopOffRequest>(payload).AutoTopoff;
        return true;
    }

    /// <returns>False for a command that has nothing to do with the game.</returns>
    protected abstract bool Handle(Seat seat, string command, SocketObject payload);

    /// <summary>Sends the current turn to one client again.</summary>
    public abstract void RepeatTurn(Seat seat);

    /// <summary>Takes a player out of the running hand.</summary>
    public abstract void Drop(Seat seat);

    /// <summary>Sets a stack for a test, without moving chips from or to the player's bank.</summary>
    public void SetStack(Seat seat, long chips)
    {
        seat.Chips = chips;
        if (!seat.IsBot) Bank.Store(seat);
    }

    /// <summary>Describes a player at the table as the other players see them.</summary>
    /// <param name="deducted">Chips that were just taken from the player's bank.</param>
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

    /// <summary>Returns the portrait of a player who may not have sat down yet.</summary>
    public string FaceOf(int player)
    {
        var seated = new PokerPlayerData { UserID = player, UserAvatarURL = "" };
        Services.Features.Each(feature => feature.Introduce(seated));
        return seated.UserAvatarURL;
    }

    public Outgoing Message(string command, SocketRecord record, object? subject = null) => Announcer.Message(Id, command, record, subject);

    /// <summary>Throws if the hand could not be stored, so that the table is restored.</summary>
    internal void EnsureStored()
    {
        if (m_IsVoid) throw new InvalidOperationException("The end of the hand was not stored.");
    }

    /// <summary>Leaves out players whose accounts were deleted since the deal, since nothing can be stored for them.</summary>
    /// <param name="dealtIn">The players who were dealt in, by seat.</param>
    protected IReadOnlyList<Seat?> WithoutDeleted(IReadOnlyList<Seat?> dealtIn) =>
        [.. dealtIn.Select(seat => seat is { IsBot: false } && Services.Accounts.Find(seat.PlayerId) is null ? null : seat)];

    internal void BeginTurn()
    {
        OnNextTurn?.Invoke();
        OnNextTurn = null;
    }

    /// <summary>Waits until <see cref="Wake"/> is called. Returns false if that doesn't happen within <paramref name="limit"/>.</summary>
    protected internal Task<bool> Changes(TimeSpan limit) => m_Changed.Wait(limit);

    /// <summary>Stores the beginning or the end of a hand. If that fails, the hand is void.</summary>
    protected void StoreHand(Action store)
    {
        try
        {
            store();
        }
        catch (Exception fault)
        {
            m_IsVoid = true;
            // Nobody may leave with chips that they have won in a void hand.
            Abandon(Refusal.OfDisk(fault));
            throw;
        }
    }

    /// <summary>Called before each hand, to let bots come and go.</summary>
    protected abstract void Prepare();

    /// <inheritdoc cref="PlayOut"/>
    /// <returns>The players whose bets were returned because they still had to make a decision.</returns>
    protected abstract IReadOnlyCollection<Seat> FinishHand(int closer);

    /// <summary>Plays one hand.</summary>
    protected abstract Task Play();
}
