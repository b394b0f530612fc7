using Quillfern.Server.Core;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tables;

/// <summary>Plays one hand at a table: tells what happens, and waits for whoever has to act.</summary>
internal sealed class HandRunner
{
    // The client's own clock may end a little later than ours.
    private const double GRACE_SECONDS = 0.5;

    private readonly Signal m_Changed = new();
    private readonly HandTeller m_Teller;
    private readonly Announcer m_Announcer;
    private readonly IReadOnlyList<Seat?> m_DealtIn;
    private readonly Action<Divided> m_OnDivided;
    private readonly int m_TurnSeconds;
    private int m_Asked = -1;
    private object? m_Question;
    private TimeSpan m_AskedAt;

    /// <param name="onDivided">Stores the end of the hand, before anybody hears of it.</param>
    public HandRunner(HandSetup setup, IReadOnlyList<Seat?> dealtIn, Announcer announcer, int handNumber, int turnSeconds, Action<Divided> onDivided)
    {
        Hand = new(setup);
        m_DealtIn = dealtIn;
        m_Announcer = announcer;
        m_TurnSeconds = turnSeconds;
        m_OnDivided = onDivided;
        m_Teller = new(announcer, dealtIn, handNumber, turnSeconds);
        foreach (var player in Hand.Players)
            if (dealtIn[player.Seat] is { } seat) seat.Hand = player;
    }

    public PokerHand Hand { get; }

    /// <summary>What is left of the running turn, in whole seconds.</summary>
    public int SecondsLeft =>
        ReferenceEquals(m_Question, Hand.Turn) ? Math.Max(1, (int)Math.Ceiling(m_TurnSeconds - (Uptime.Now - m_AskedAt).TotalSeconds)) : m_TurnSeconds;

    public async Task Play()
    {
        Go(Hand.Start());
        while (!Hand.IsOver)
        {
            await m_Announcer.Finish();
            if (Hand.IsRunningOut) Go(Hand.Continue());
            else if (!Hand.IsOver) await Decide();
        }
        await m_Announcer.Finish();
    }

    /// <summary>False when the move isn't allowed; then nothing has happened.</summary>
    public bool Act(Seat seat, HandAction action, long value) => Go(Hand.Act(seat.Number, action, value));

    public void Show(Seat seat, bool show) => Go(Hand.Show(seat.Number, show));

    public void Leave(Seat seat) => Go(Hand.Leave(seat.Number));

    /// <summary>Looks anew at how long the player in turn may take.</summary>
    public void Reconsider() => m_Changed.Set();

    private bool Go(IReadOnlyList<HandEvent> events)
    {
        if (events.Count == 0) return false;
        if (events[^1] is ShowOrHideAsked asked) m_Asked = asked.Seat;
        if (events[^1] is Divided end) m_OnDivided(end);
        m_Teller.Tell(events, Hand.IsRunningOut);
        m_Changed.Set();
        return true;
    }

    /// <summary>Waits for the player who has to act, for as long as he may take. Returns early when something else changes.</summary>
    private async Task Decide()
    {
        var question = (object?)Hand.Turn ?? this;
        if (!ReferenceEquals(m_Question, question)) (m_Question, m_AskedAt) = (question, Uptime.Now);
        var seat = m_DealtIn[Hand.Turn?.Seat ?? m_Asked] ?? throw new InvalidOperationException("Nobody sits there.");

        var move = Hand.Turn is null ? null : Think(seat);
        var limit = move?.Delay.TotalSeconds ?? PatienceFor(seat);
        if (await m_Changed.Wait(m_AskedAt + TimeSpan.FromSeconds(limit) - Uptime.Now)) return;
        if (move is not { } chosen || !Act(seat, chosen.Action, chosen.Value)) TimeOut(seat);
    }

    private BotMove? Think(Seat seat) => seat.Bot is { } bot && BotView.Of(Hand) is { } view ? bot.Decide(view) : null;

    private double PatienceFor(Seat seat) => Hand.Turn is null
        ? seat.IsPresent ? HandTeller.SHOW_SECONDS : 0
        : seat.IsAway ? GRACE_SECONDS : m_TurnSeconds + GRACE_SECONDS;

    private void TimeOut(Seat seat)
    {
        var isTurn = Hand.Turn is not null;
        var events = Hand.TimeOut(seat.Number);
        if (isTurn && !seat.IsAway && !seat.IsBot)
        {
            seat.IsAway = true;
            events = [events[0], new WentAway(seat.Number), .. events.Skip(1)];
        }
        Go(events);
    }
}
