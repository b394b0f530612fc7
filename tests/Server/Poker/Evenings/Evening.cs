using System.Diagnostics;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tests.Poker.Evenings;

/// <summary>A table of one bot of each temperament and a guest, with 100 big blinds for everybody before each hand.</summary>
internal sealed class Evening
{
    public const int BIG_BLIND = 100;

    private readonly Random m_Random;
    private readonly Func<BotView, (HandAction Action, long Value)>[] m_Players;

    public Evening(int seed, Func<BotView, (HandAction Action, long Value)> guest)
    {
        m_Random = new(seed);
        m_Players = [.. Temperament.All.Select(temperament => Ask(new Bot(temperament, m_Random))), guest];
    }

    /// <summary>One for each temperament, in their order, and the guest's.</summary>
    public Habits[] Habits { get; } = NewHabits();

    public int Decisions { get; private set; }

    public TimeSpan DecisionTime { get; private set; }

    public static Habits[] Sum(IEnumerable<Evening> evenings)
    {
        var all = NewHabits();
        foreach (var evening in evenings)
            for (var i = 0; i < all.Length; i++) all[i].Add(evening.Habits[i]);
        return all;
    }

    public void Play(int hands)
    {
        for (var i = 0; i < hands; i++) PlayHand(i % m_Players.Length);
    }

    private void PlayHand(int button)
    {
        long?[] stacks = [.. m_Players.Select(_ => (long?)(100 * BIG_BLIND))];
        var hand = new PokerHand(new(button, stacks, BIG_BLIND / 2, BIG_BLIND, new(m_Random)));
        Note(hand, hand.Start());
        while (!hand.IsOver)
        {
            if (BotView.Of(hand) is { } view)
            {
                var (action, value) = m_Players[view.Turn.Seat](view);
                Habits[view.Turn.Seat].Decided(view, action, value);
                Note(hand, hand.Act(view.Turn.Seat, action, value));
            }
            else Note(hand, hand.IsRunningOut ? hand.Continue() : hand.Show(hand.Players.Single(player => !player.HasFolded).Seat, false));
        }
        for (var seat = 0; seat < m_Players.Length; seat++) Habits[seat].Finished(hand.Stacks[seat] - 100 * BIG_BLIND);
    }

    private void Note(PokerHand hand, IReadOnlyList<HandEvent> events)
    {
        if (events.Count == 0) throw new InvalidOperationException("A move was refused.");
        foreach (var told in events)
        {
            if (told is RoundDealt { Round: 1 })
                foreach (var player in hand.Players.Where(player => !player.HasFolded)) Habits[player.Seat].Flops++;
            if (told is Revealed shown) Habits[shown.Seat].Showdowns++;
        }
    }

    private Func<BotView, (HandAction, long)> Ask(Bot bot) => view =>
    {
        var start = Stopwatch.GetTimestamp();
        var move = bot.Decide(view);
        DecisionTime += Stopwatch.GetElapsedTime(start);
        Decisions++;
        return (move.Action, move.Value);
    };

    private static Habits[] NewHabits() => [.. Enumerable.Range(0, Temperament.All.Count + 1).Select(_ => new Habits())];
}
