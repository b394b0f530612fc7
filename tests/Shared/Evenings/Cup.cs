using Quillfern.Server.Cups;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Shared.Evenings;

/// <summary>A cup, played hand after hand by the rules of the tables until somebody has all chips.</summary>
public sealed record Cup(IReadOnlyList<Placing> Placings, int Hands)
{
    private const int HANDS_A_LEVEL = 8;

    public Placing Winner => Placings[^1];

    /// <param name="guest">The player on the last seat; null for villagers only.</param>
    public static Cup Play(TournamentKind kind, long buyIn, Func<BotView, (HandAction Action, long Value)>? guest, Gossip gossip, TableChance chance)
    {
        var company = new Company(Company.Invite(kind.SeatCount - (guest is null ? 0 : 1), chance.Random), guest, gossip, chance.Random);
        var contest = new Contest(kind.DrawPrizes(buyIn, chance), Enumerable.Range(0, kind.SeatCount), kind.SeatCount);
        long?[] stacks = [.. Enumerable.Repeat((long?)kind.StartingChips, kind.SeatCount)];
        var (button, hands, placings) = (chance.Random.Next(kind.SeatCount), 0, new List<Placing>());
        while (contest.In.Count > 1)
        {
            while (stacks[button = (button + 1) % kind.SeatCount] is not > 0) { }
            var blinds = kind.Levels[Math.Min(kind.Levels.Count - 1, hands++ / HANDS_A_LEVEL)];
            var hand = company.Play(new(button, stacks, blinds.Small, blinds.Big, chance.Shuffle(null)), contest.Prizes, kind.EaseFor(buyIn));
            placings.AddRange(contest.EndHand(button, stacks, seat => hand.Stacks[seat]));
            stacks = [.. hand.Stacks.Select(static chips => chips > 0 ? chips : (long?)null)];
            if (hand.Stacks.Sum() != kind.SeatCount * kind.StartingChips) throw new InvalidDataException("Chips have come or gone.");
        }
        placings.Add(contest.Leave(contest.In[0]));
        return new(placings, hands);
    }
}
