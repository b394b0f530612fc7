using Quillfern.Cards;

namespace Quillfern.Server.Poker;

/// <summary>Divides the chips that the players have put in. Players are in seat order from the button.</summary>
internal static class Pots
{
    /// <summary>
    /// Returns the part of the largest bet that nobody has matched, and the player who gets it back. 0 and null for none.
    /// </summary>
    public static (HandPlayer? Owner, long Amount) Uncalled(IReadOnlyList<HandPlayer> players)
    {
        var owner = players.Where(player => !player.HasFolded).MaxBy(player => player.PutIn);
        var amount = owner is null ? 0 : owner.PutIn - players.Where(player => player != owner).Max(player => player.PutIn);
        return amount > 0 ? (owner, amount) : (null, 0);
    }

    /// <param name="betted">Returns how many chips a player has in the pots.</param>
    /// <param name="rank">Returns the strength of a player's hand.</param>
    public static ILookup<HandPlayer, PotShare> Divide(
        IReadOnlyList<HandPlayer> players, Func<HandPlayer, long> betted, Func<HandPlayer, HandRank> rank)
    {
        long[] levels = [.. players.Where(player => !player.HasFolded).Select(betted).Distinct().Order()];
        // Players who stay in without a bet take part in a pot only if nobody who is still in has bet.
        if (levels is [0, _, ..]) levels = levels[1..];
        return levels.SelectMany((level, pot) =>
        {
            var floor = pot == 0 ? 0 : levels[pot - 1];
            // Chips of folded players above the highest level belong to the last pot.
            var ceiling = pot == levels.Length - 1 ? long.MaxValue : level;
            var size = players.Sum(player => Math.Max(0, Math.Min(betted(player), ceiling) - floor));
            var able = players.Where(player => !player.HasFolded && betted(player) >= level).ToArray();
            var best = able.Max(rank);
            return Split(size, [.. able.Where(player => rank(player) == best)]).Select(share => (share.Winner, Share: new PotShare(share.Amount, pot)));
        }).ToLookup(win => win.Winner, win => win.Share);
    }

    /// <summary>Splits a pot equally. Chips that are left over go one by one to the first winners after the button.</summary>
    private static IEnumerable<(HandPlayer Winner, long Amount)> Split(long size, HandPlayer[] winners) =>
        winners.Select((winner, i) => (winner, size / winners.Length + (i < size % winners.Length ? 1 : 0)));
}
