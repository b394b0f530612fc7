using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Cups;

/// <summary>One tournament, from the first player who sits down until everybody has seen their result.</summary>
public class TournamentTable : PokerTable
{
    private readonly WaitingRoom m_Room;
    private readonly BlindClock m_Clock;
    private readonly Dictionary<int, int> m_Places = [];
    private Contest? m_Contest;

    public TournamentTable(int id, TournamentKind kind, bool isPrivate, TableServices services, Village village) : base(id, kind, isPrivate, services)
    {
        Kind = kind;
        Store = new(services.Database, id);
        Bank = new(this, services);
        Reception = new(this, services);
        Podium = new(this, services);
        m_Room = new(this, village, services.Pace, services.Clock, services.Features);
        m_Clock = new(kind.Levels, kind.BlindTime, services.Clock);
    }

    public override TournamentKind Kind { get; }

    public override TournamentBank Bank { get; }

    public override TournamentReception Reception { get; }

    public override Blinds Blinds => m_Clock.Blinds;

    /// <summary>Whether everybody has paid, so that nobody else can join.</summary>
    public override bool HasBegun => m_Contest is not null;

    /// <summary>The buy-in in chips, even for players who have paid with a ticket; 0 before the tournament begins.</summary>
    public long BuyIn { get; private set; }

    public override int XpMultiplier => Kind.XpMultiplierFor(BuyIn);

    public override int LeagueMultiplier => XpMultiplier * Services.Features.FactorAt(Kind);

    /// <summary>When the tournament began, in server seconds.</summary>
    public long BegunAt { get; private set; }

    internal override IReadOnlyList<long> PrizesLeft => m_Contest?.Prizes ?? [];

    internal override double Ease => Kind.EaseFor(BuyIn);

    internal override bool HasAudience => !Reception.IsDeserted;

    internal Podium Podium { get; }

    internal TournamentStore Store { get; }

    /// <summary>
    /// Whether the game can go on: a player is connected, or all players have been gone for so long that the game goes on without them.
    /// </summary>
    private bool HasCompany => HasAudience ? Seats.Humans.Any(static seat => seat.Line is not null) : Seats.HasPlayers;

    public override bool IsClosedTo(long buyIn) => HasBegun || IsClosing || Seats.BuyIns.Any(other => other != buyIn);

    public override bool Expects(int player) => base.Expects(player) || Podium.Awaits(player);

    public override void Dismiss(int player)
    {
        base.Dismiss(player);
        Podium.Remove(player);
        Wake();
    }

    public override bool Restore()
    {
        if (Store.Find() is not { } stored) return false;
        foreach (var seat in Store.Seats())
            if (seat.IsBot) Seats.Occupy(seat);
            else Reception.Restore(seat);
        Podium.Restore(Store.Results());
        m_Contest = new(stored.Prizes, Seats.Taken.Select(static seat => seat.Number), Kind.SeatCount);
        (BuyIn, BegunAt, m_Clock.Played) = (stored.BuyIn, stored.BegunAt, stored.Played);
        (Button, BigBlindPlayer, HandCount) = (stored.Button, stored.BigBlindPlayer, stored.Hands);
        m_Clock.Raise();
        return true;
    }

    public override async Task Run()
    {
        if (!HasBegun)
        {
            if (!await m_Room.Gather())
            {
                if (IsClosing) Reception.SendHome();
                return;
            }
            // If there is a wheel, it turns first. The time for the blinds begins with the first hand.
            await Announcer.Rest();
        }
        while (m_Contest is { } contest && Seats.Humans.Any())
        {
            if (contest.In.Count == 1) Crown(contest);
            else if (!HasCompany || Services.Pace.HasBreak) await WaitForCompany();
            // If all players are gone and no villager is left, everybody would fold for ever. So the player with the fewest chips is out.
            else if (!HasAudience && !Seats.Taken.Any(static seat => seat.IsBot)) Place(contest.Leave(Seats.Taken.MinBy(static seat => seat.Chips)!.Number));
            else await PlayOn();
            foreach (var seat in Seats.Taken.Where(seat => !contest.In.Contains(seat.Number)).ToArray()) Reception.Leave(seat);
        }
        await Podium.Finish();
        Store.Delete();
    }

    public override PokerRoomData RoomFor(Seat own, long deducted)
    {
        var room = base.RoomFor(own, deducted);
        if (room.playerData.TrueForAll(player => player.ServerSeatIndex != own.Number)) room.playerData.Add(Introduce(own));
        room.tourneyStarted = HasBegun;
        if (HasBegun && m_Clock.UntilNext is { } left) room.blindsRiseIn = Math.Max(1, (int)Math.Ceiling(left.TotalSeconds));
        if (m_Contest is { } contest && Kind.IsDrawn) room.spinAndPlayPrize = contest.Prizes[0];
        return room;
    }

    public override void Welcome(Villager villager)
    {
        if (Seats.FreeNumber() is not { } number) return;
        Reception.Introduce(Seats.Occupy(new(number, villager.Id, villager.Name, villager.Level, Kind.StartingChips) { Villager = villager }));
    }

    /// <summary>Begins the tournament: takes the fees, draws the prizes and stores the stacks, all of it or nothing.</summary>
    /// <returns>A player who can no longer pay, or null if the tournament has begun.</returns>
    internal Seat? Begin()
    {
        var fees = Seats.Humans.Select(seat => (Seat: seat, Fee: Bank.FeeOf(seat))).ToArray();
        if (Array.Find(fees, static entry => entry.Fee is null).Seat is { } broke) return broke;
        BuyIn = Seats.BuyIns.First();
        var prizes = Kind.DrawPrizes(BuyIn, Chance);
        Services.Database.Atomically(() =>
        {
            foreach (var (seat, fee) in fees)
                if (!Services.Purse.TryTake(seat.PlayerId, fee!)) throw new InvalidOperationException($"Player {seat.PlayerId} can't pay.");
            Store.Begin(new(BuyIn, prizes, Services.Clock.Seconds, TimeSpan.Zero, Button, BigBlindPlayer, HandCount), Seats.Taken);
        });
        BegunAt = Services.Clock.Seconds;
        m_Contest = new(prizes, Seats.Taken.Select(static seat => seat.Number), Kind.SeatCount);
        Announcer.SendAtOnce(TournamentCommands.ON_WAIT_START_ENDED, new WaitStartEndedData());
        foreach (var (seat, fee) in fees)
            seat.Line?.SendWhenReady(
                Message(TournamentCommands.ON_ENTRY_FEE, new SitNGoFeeData { fees = [new(fee!.Type, fee.Value)], bank = Bank.BalanceOf(seat) }));
        if (Kind.TellPrizes(BuyIn, prizes) is var (command, message, seconds)) Announcer.Send(command, message, seconds);
        return null;
    }

    /// <summary>Stores the stacks at the end of a hand, and the places of players who have lost all their chips.</summary>
    internal void Settle(IReadOnlyList<Seat> players)
    {
        if (m_Contest is not { } contest) return;
        Store.StoreHand(m_Clock.Played, Button, BigBlindPlayer, HandCount, players);
        var placings = contest.EndHand(Button, [.. Seats.All.Select(static seat => seat?.Chips)], seat => Seats.All[seat]?.Stack ?? 0);
        foreach (var placing in placings) Place(placing);
        if (contest.In.Count == 1) Crown(contest);
    }

    /// <summary>Gives a place to a player who leaves although they still have chips. These chips leave the game with them.</summary>
    internal void GiveUp(Seat seat)
    {
        if (m_Contest is not { } contest || !contest.In.Contains(seat.Number)) return;
        // The place is stored first. If that fails, the player stays in the tournament.
        Place(contest.PlaceNow(seat.Number), hasGivenUp: true);
        contest.Leave(seat.Number);
    }

    internal int? PlaceOf(Seat seat) => m_Places.TryGetValue(seat.Number, out var place) ? place : null;

    /// <summary>Does nothing: <see cref="WaitingRoom"/> invites villagers, and later nobody can join.</summary>
    protected override void Prepare() { }

    private void Crown(Contest contest) => Place(contest.Leave(contest.In[0]));

    private void Place(Placing placing, bool hasGivenUp = false)
    {
        m_Places[placing.Seat] = placing.Place;
        Podium.Place(Seats.All[placing.Seat] ?? throw new InvalidOperationException("Nobody sits there."), placing, hasGivenUp);
    }

    private async Task WaitForCompany()
    {
        m_Clock.Stop();
        await Changes(Seats.NextExpiry);
    }

    private async Task PlayOn()
    {
        m_Clock.Start();
        if (m_Clock.Raise())
            Announcer.Send(
                TournamentCommands.ON_BLINDS_RAISED, new RaiseBlindsData { smallBlind = Blinds.Small, bigBlind = Blinds.Big, blindLevel = m_Clock.Level });
        Arrange();
        await Play();
        await Task.Yield();
    }

    /// <summary>Sets the stacks that a test has prescribed.</summary>
    private void Arrange()
    {
        foreach (var (number, chips) in (Script?.Stacks ?? []).Index())
            if (chips > 0 && Seats.All.ElementAtOrDefault(number) is { } seat) SetStack(seat, chips);
    }
}
