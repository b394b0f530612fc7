using System.Diagnostics;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Villagers;

namespace Quillfern.Shared.Evenings;

/// <summary>The players at a table: villagers, with or without a guest. They play as on the server, but without its tables and clocks.</summary>
public sealed class Company
{
    public const int GUEST = 0;

    private readonly int[] m_Ids;
    private readonly Func<BotView, (HandAction Action, long Value)>[] m_Players;
    private readonly HandReading m_Reading;

    public Company(IEnumerable<Villager> villagers, Func<BotView, (HandAction Action, long Value)>? guest, Gossip gossip, Random random)
    {
        Villagers = [.. villagers];
        m_Ids = [.. Villagers.Select(static villager => villager.Id), .. guest is null ? [] : (int[])[GUEST]];
        m_Players = [.. Villagers.Select(villager => Ask(new Bot(villager.Temperament, random))), .. guest is null ? [] : new[] { guest }];
        m_Reading = new(seat => gossip.Of(m_Ids[seat]));
    }

    /// <summary>The decision times of all villagers.</summary>
    public static Stopwatches DecisionTime { get; } = new();

    public IReadOnlyList<Villager> Villagers { get; }

    /// <summary>The number of players. The guest has the last seat.</summary>
    public int Count => m_Ids.Length;

    public event Action<PokerHand, HandEvent>? Told;

    /// <summary>Raised before a player's move is carried out.</summary>
    public event Action<BotView, HandAction, long>? Decided;

    public static IEnumerable<Villager> Invite(int count, Random random) => Villager.All.OrderBy(_ => random.Next()).Take(count);

    /// <param name="prizes">The prizes of a cup; empty at a cash table.</param>
    /// <param name="ease">How lightly the villagers take the cup, from 0 to 1.</param>
    public PokerHand Play(HandSetup setup, IReadOnlyList<long> prizes, double ease = 0)
    {
        var hand = new PokerHand(setup);
        Report(hand, hand.Start());
        while (!hand.IsOver)
        {
            if (BotView.Of(hand, m_Reading.Of) is { } view)
            {
                view = view with { Prizes = prizes, Ease = ease };
                var (action, value) = m_Players[view.Turn.Seat](view);
                if (setup.Rules.IsAllInOrFold && view.Turn.Seat >= Villagers.Count) (action, value) = AllOrNothing(view, action);
                Decided?.Invoke(view, action, value);
                Report(hand, hand.Act(view.Turn.Seat, action, value));
            }
            else Report(hand, hand.IsRunningOut ? hand.Continue() : hand.Show(hand.Question!.Seat, false));
        }
        return hand;
    }

    /// <summary>Converts a guest's move for an all-in-or-fold table, where a call is an all-in, too. Villagers know the rule.</summary>
    private static (HandAction, long) AllOrNothing(BotView view, HandAction action) =>
        action == HandAction.Raise || action == HandAction.Call && view.Price > 0 ? (HandAction.Raise, view.Turn.ChipAmount) : (action, 0);

    private static Func<BotView, (HandAction, long)> Ask(Bot bot) => view =>
    {
        var start = Stopwatch.GetTimestamp();
        var move = bot.Decide(view);
        DecisionTime.Add(Stopwatch.GetElapsedTime(start));
        return (move.Action, move.Value);
    };

    private void Report(PokerHand hand, IReadOnlyList<HandEvent> events)
    {
        if (events.Count == 0) throw new InvalidOperationException("A move was refused.");
        foreach (var told in events)
        {
            m_Reading.Watch(told);
            Told?.Invoke(hand, told);
        }
    }
}
