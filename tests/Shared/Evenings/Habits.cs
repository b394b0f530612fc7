using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Bots;

namespace Quillfern.Shared.Evenings;

/// <summary>What a player has done in many hands.</summary>
public sealed class Habits
{
    private bool m_HasRaised;
    private int m_Raised;
    private int m_Priced;
    private int m_Folds;
    private int m_AllIns;
    private int m_Wins;
    private double m_Won;
    private double m_Squares;

    public int Hands { get; private set; }

    public int Flops { get; set; }

    public int Showdowns { get; set; }

    public double WinShare => (double)m_Wins / Hands;

    public double FlopShare => (double)Flops / Hands;

    public double RaiseShare => (double)m_Raised / Hands;

    public double ShowdownShare => (double)Showdowns / Hands;

    /// <summary>The share of bets after the flop to which the player has folded.</summary>
    public double FoldShare => (double)m_Folds / Math.Max(1, m_Priced);

    public double AllInShare => (double)m_AllIns / Hands;

    /// <summary>Big blinds won in a hundred hands.</summary>
    public double WinRate => 100 * m_Won / Hands;

    /// <summary>The standard error of the win rate.</summary>
    public double StandardError => 100 * Math.Sqrt((m_Squares / Hands - m_Won / Hands * m_Won / Hands) / Hands);

    /// <summary>The number of folds to a bet of less than a tenth of what a call could win.</summary>
    public int CheapFolds { get; private set; }

    public void Decided(BotView view, HandAction action, long value)
    {
        if (action == HandAction.Raise && view.TableCards.Count == 0) m_HasRaised = true;
        if (action == HandAction.Raise && value == view.Turn.ChipAmount) m_AllIns++;
        if (action == HandAction.Fold && 10 * view.Price < view.Winnable + view.Price && !view.PlaysTheBoard) CheapFolds++;
        if (view.Price == 0 || view.TableCards.Count == 0) return;
        m_Priced++;
        if (action == HandAction.Fold) m_Folds++;
    }

    /// <param name="won">In big blinds.</param>
    public void Finished(double won)
    {
        Hands++;
        m_Won += won;
        m_Squares += won * won;
        if (won > 0) m_Wins++;
        if (m_HasRaised) m_Raised++;
        m_HasRaised = false;
    }

    public void Add(Habits other)
    {
        Hands += other.Hands;
        Flops += other.Flops;
        Showdowns += other.Showdowns;
        CheapFolds += other.CheapFolds;
        m_Raised += other.m_Raised;
        m_Priced += other.m_Priced;
        m_Folds += other.m_Folds;
        m_AllIns += other.m_AllIns;
        m_Wins += other.m_Wins;
        m_Won += other.m_Won;
        m_Squares += other.m_Squares;
    }
}
