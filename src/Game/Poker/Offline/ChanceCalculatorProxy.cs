using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Offline;

/// <summary>How confident a player is of winning with their cards.</summary>
public readonly record struct PlayerFeelObject(double WinFeelPerc, double OtherChanceFeelPerc, double OppDiff, double OppDiffPerc);

/// <param name="PossCat">
/// How good the player's cards can still become: 0 to 10, raised by 1 if an opponent's chances are much worse, and lowered by 1 or 2 if
/// they are better.
/// </param>
public readonly record struct ProcessRankObject(PlayerFeelObject FeelObj, int PossCat);

/// <summary>Rates the cards at a table from 0 to 10, with the chances from <see cref="ChanceCalculator"/>.</summary>
public static class ChanceCalculatorProxy
{
    private static readonly double[] m_Possibilities = [20, 23, 28, 32, 36, 40, 42, 44, 46, 48, 50];

    /// <summary>Returns the name of the best hand that the cards already make.</summary>
    public static string GetBestHand(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table) =>
        HandNames.GetHandNameByNumber(PokerHandData.GetHandValue(table.Select(CardInfo.Of), own.Select(CardInfo.Of)).HandValue);

    /// <summary>Rates a player's cards in this round from 0 to 10.</summary>
    public static int GetBestHandPercentage(IEnumerable<PokerCardData> own, IEnumerable<PokerCardData> table, int players, string round)
    {
        var rank = ProcessRanking(ChanceCalculator.Instance.GetInfo(players, round, [.. own.Select(CardInfo.Of)], [.. table.Select(CardInfo.Of)]));
        return CombineFeelAndPossibility(ProcessWinFeel(rank.FeelObj.WinFeelPerc, round), rank.PossCat, round);
    }

    public static ProcessRankObject ProcessRanking(IReadOnlyList<InfoRO> rankings)
    {
        var (own, other) = (ProcessRankingToPossibility(rankings[^1].OwnRanking), ProcessRankingToPossibility(rankings[^1].OtherRanking));
        var better = (own - other) switch { < -3 => -2, < -1 => -1, > 3 => 1, _ => 0 };
        return new(ProcessRankingToFeel(rankings[0]), own + better);
    }

    public static PlayerFeelObject ProcessRankingToFeel(InfoRO ranking)
    {
        var (own, other) = (ranking.OwnRanking, ranking.OtherRanking);
        return new(100 - ranking.OtherHigh * 100 / other, own == 0 ? 0 : other * 100 / own, own - other, own == 0 ? 0 : own * 100 / other);
    }

    public static int ProcessRankingToPossibility(double ranking) => Category(ranking, m_Possibilities);

    public static int ProcessWinFeel(double feel, string round) => Category(feel, round switch
    {
        States.FLOP => [0, 6, 28, 35, 40, 45, 55, 66, 73, 82, 95],
        States.TURN => [0, 10, 15, 30, 42, 50, 63, 71, 81, 92, 95],
        States.RIVER => [0, 10, 15, 30, 42, 53, 60, 64, 71, 82, 90],
        _ => [0, 2, 5, 10, 15, 20, 25, 34, 52, 77, 87],
    });

    /// <summary>
    /// Combines the rating of the current hand with the rating of the hands that may still come. Before the flop, the possible hands weigh
    /// more. From the turn on, the current hand does.
    /// </summary>
    public static int CombineFeelAndPossibility(int feel, int possibility, string round)
    {
        var (feels, possibilities) = round switch { States.FLOP => (5, 5), States.TURN => (7, 3), States.RIVER => (9, 0), _ => (1, 9) };
        return (int)Math.Ceiling((double)(feel * feels + possibility * possibilities) / (feels + possibilities));
    }

    /// <summary>Returns how many steps, without the first one, are lower than a value.</summary>
    private static int Category(double value, ReadOnlySpan<double> steps)
    {
        if (!(value > steps[0])) return 0;
        var category = 0;
        foreach (var step in steps[1..])
            if (step < value) category++;
        return category;
    }
}
