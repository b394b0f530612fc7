using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Server.Tests.Poker.Evenings;

/// <summary>What somebody did in the course of many hands.</summary>
internal sealed class Habits
{
    private bool m_HasRaised;
    private int m_Raised;
    private int m_Priced;
    private int m_Folds;
    private int m_AllIns;
    private int m_Wins;
    private long m_Won;

    public int Hands { get; private set; }

    public int Flops { get; set; }

    public int Showdowns { get; set; }

    public double WinShare => (double)m_Wins / Hands;

    public double FlopShare => (double)Flops / Hands;

    public double RaiseShare => (double)m_Raised / Hands;

    public double ShowdownShare => (double)Showdowns / Hands;

    /// <summary>Of the bets after the flop that had to be answered, how many made him fold.</summary>
    public double FoldShare => (double)m_Folds / Math.Max(1, m_Priced);

    public double AllInShare => (double)m_AllIns / Hands;

    /// <summary>Big blinds won in a hundred hands.</summary>
    public double WinRate => 100.0 * m_Won / Evening.BIG_BLIND / Hands;

    public void Decided(BotView view, HandAction action, long value)
    {
        if (action == HandAction.Raise && view.TableCards.Count == 0) m_HasRaised = true;
        if (action == HandAction.Raise && value == view.Turn.ChipAmount) m_AllIns++;
        if (view.Price == 0 || view.TableCards.Count == 0) return;
        m_Priced++;
        if (action == HandAction.Fold) m_Folds++;
    }

    public void Finished(long won)
    {
        Hands++;
        m_Won += won;
        if (won > 0) m_Wins++;
        if (m_HasRaised) m_Raised++;
        m_HasRaised = false;
    }

    public void Add(Habits other)
    {
        Hands += other.Hands;
        Flops += other.Flops;
        Showdowns += other.Showdowns;
        m_Raised += other.m_Raised;
        m_Priced += other.m_Priced;
        m_Folds += other.m_Folds;
        m_AllIns += other.m_AllIns;
        m_Wins += other.m_Wins;
        m_Won += other.m_Won;
    }
}
