using Quillfern.Server.Core;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>Plays one hand at a table: announces what happens, and waits for each player who has to act.</summary>
internal sealed class HandRunner
{
    // Seconds added to a player's time, since the countdown of their client may end a little later than the server's.
    private const double GRACE_SECONDS = 0.5;

    /// <summary>Seconds after which a villager shows their cards when all others have folded.</summary>
    private const double VILLAGER_SHOWS_AFTER = 1.5;

    private static readonly TimeSpan m_LongestPause = TimeSpan.FromHours(1);

    private readonly Signal m_Changed;
    private readonly PokerTable m_Table;
    private readonly HandAnnouncer m_Teller;
    private readonly IReadOnlyList<Seat?> m_DealtIn;
    private readonly Func<Seat, Villager, PokerHand, BotMove> m_Think;
    private readonly Func<Seat, PokerHand, bool> m_WantsToShow;
    private HandEvent? m_Asked;
    private TimeSpan m_AskedAt;
    private BotMove? m_BotMove;

    /// <summary>Whether all others have folded to a villager who is going to show their cards.</summary>
    private bool m_VillagerShows;

    /// <param name="dealtIn">The players who are dealt in, by seat. Null for a seat that isn't.</param>
    /// <param name="number">The number of the hand at this table, from 1.</param>
    /// <param name="wantsToShow">Decides whether a villager shows their cards after all others have folded.</param>
    public HandRunner(
        HandSetup setup, IReadOnlyList<Seat?> dealtIn, int number, PokerTable table, Func<Seat, Villager, PokerHand, BotMove> think,
        Func<Seat, PokerHand, bool> wantsToShow)
    {
        (Hand, m_DealtIn, m_Table, m_Think, m_WantsToShow) = (new(setup), dealtIn, table, think, wantsToShow);
        m_Changed = new(table.Clock.Source);
        m_Teller = new(table.Announcer, dealtIn, number, table.Kind.DecisionSeconds);
        foreach (var player in Hand.Players)
            if (dealtIn[player.Seat] is { } seat) (seat.Hand, seat.TakesPart) = (player, seat.IsPresent);
    }

    public PokerHand Hand { get; }

    /// <summary>Whether only bots still hold cards. They play faster then, since players who have folded don't like to wait.</summary>
    public bool IsAmongBots => Hand.Players.All(player => player.HasFolded || m_DealtIn[player.Seat] is { IsBot: true });

    /// <summary>
    /// The rest of the current turn in whole seconds, at least 1. Rounded to the nearest, so that the player never sees more time than they
    /// have.
    /// </summary>
    public int SecondsLeft
    {
        get
        {
            var passed = ReferenceEquals(m_Asked, Hand.Turn) ? m_Table.Clock.Uptime - m_AskedAt : TimeSpan.Zero;
            return Math.Max(1, (int)Math.Round(m_Table.Kind.DecisionSeconds - passed.TotalSeconds));
        }
    }

    public async Task Play()
    {
        Go(Hand.Start());
        while (!Hand.IsOver)
        {
            await m_Table.Announcer.Finish();
            if (m_Table.IsPaused && !Hand.IsOver)
            {
                var since = m_Table.Clock.Uptime;
                await m_Changed.Wait(m_LongestPause);
                // Nobody's time to decide runs during a pause.
                m_AskedAt += m_Table.Clock.Uptime - since;
            }
            else if (Hand.IsRunningOut) Go(Hand.Continue());
            else if (!Hand.IsOver) await Decide();
        }
        m_Table.EnsureStored();
        await m_Table.Announcer.Finish();
    }

    /// <summary>Plays the hand to its end without waiting for the players.</summary>
    /// <param name="closer">
    /// The number of the player who closes the game. They check or fold; the other players stay in with the chips that they have put in.
    /// </param>
    public void PlayOut(int closer)
    {
        while (!Hand.IsOver)
        {
            if (Hand.IsRunningOut)
            {
                Go(Hand.Continue());
                continue;
            }
            var seat = Ask();
            if (Hand.Turn is null || seat.IsBot || seat.PlayerId == closer) MoveFor(seat);
            else Go(Hand.StayIn(seat.Number));
        }
    }

    /// <summary>Makes a player's move. Returns false and changes nothing if it isn't allowed.</summary>
    public bool Act(Seat seat, HandAction action, long value)
    {
        // Set before the move, which may end the hand and store who took part.
        seat.TakesPart = true;
        return Go(Hand.Act(seat.Number, action, value));
    }

    public void Show(Seat seat, bool show) => Go(Hand.Show(seat.Number, show));

    public void Leave(Seat seat) => Go(Hand.Leave(seat.Number));

    /// <summary>Checks again how long the player in turn may take, for example when they have come back.</summary>
    public void Reconsider() => m_Changed.Set();

    private bool Go(IReadOnlyList<HandEvent> events)
    {
        if (events.Count == 0) return false;
        m_Changed.Set();
        m_Table.Minds.Watch(events, m_DealtIn);
        if (events[^1] is ShowOrHideAsked asked) m_VillagerShows = m_DealtIn[asked.Seat] is { IsBot: true } winner && m_WantsToShow(winner, Hand);
        // The result of a hand is stored before any client is told.
        var played = events[^1] is Divided end ? m_Table.EndHand(end, m_DealtIn) : null;
        m_Teller.Announce(events, IsAmongBots, Hand.IsRunningOut, m_VillagerShows);
        if (played is not null) m_Table.Announcer.Send(played);
        return true;
    }

    /// <summary>
    /// Waits for the player who has to act, and decides for them when their time is over. Returns early if the hand changes while this
    /// waits.
    /// </summary>
    private async Task Decide()
    {
        var seat = Ask();
        var limit = TimeSpan.FromSeconds(Math.Min(m_BotMove?.Delay.TotalSeconds ?? double.MaxValue, PatienceFor(seat)));
        // Without anybody watching, nobody gets time to decide.
        if (m_Table.HasAudience && await m_Changed.Wait(m_AskedAt + limit - m_Table.Clock.Uptime)) return;
        MoveFor(seat);
    }

    /// <summary>
    /// Returns the seat that has to act. Also decides a villager's move, but only once for each turn, however often the wait is
    /// interrupted.
    /// </summary>
    private Seat Ask()
    {
        var asked = (HandEvent?)Hand.Turn ?? Hand.Question;
        if (!ReferenceEquals(m_Asked, asked))
        {
            (m_Asked, m_AskedAt) = (asked, m_Table.Clock.Uptime);
            m_BotMove = null;
            if (Hand.Turn is not null) m_Table.BeginTurn();
        }
        var seat = m_DealtIn[Hand.Turn?.Seat ?? Hand.Question?.Seat ?? -1] ?? throw new InvalidOperationException("Nobody sits there.");
        if (seat.Villager is { } villager && Hand.Turn is not null) m_BotMove ??= m_Think(seat, villager, Hand);
        return seat;
    }

    private void MoveFor(Seat seat)
    {
        if (Hand.Question is not null && m_VillagerShows) Show(seat, true);
        else if (m_BotMove is not { } chosen || !Act(seat, chosen.Action, chosen.Value)) TimeOut(seat);
    }

    private double PatienceFor(Seat seat) => Hand.Turn is null
        ? m_VillagerShows ? VILLAGER_SHOWS_AFTER : seat.IsPresent ? HandAnnouncer.SHOW_SECONDS + GRACE_SECONDS : 0
        : seat.IsAway ? GRACE_SECONDS : m_Table.Kind.DecisionSeconds + GRACE_SECONDS;

    private void TimeOut(Seat seat)
    {
        var isTurn = Hand.Turn is not null;
        var events = Hand.TimeOut(seat.Number);
        if (isTurn && !seat.IsAway && !seat.IsBot)
        {
            m_Table.Reception.MarkAway(seat);
            events = [events[0], new WentAway(seat.Number), .. events.Skip(1)];
        }
        Go(events);
    }
}
