using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Asks the last player in a hand whether the others may see their cards. Without an answer, the cards stay hidden.</summary>
public sealed class ShowCardsView : Node, IUpdate
{
    private readonly AnswerStrip m_Strip = new();
    private readonly SecondsRing m_Ring = new(96);

    public ShowCardsView()
    {
        Stretch = 0;
        m_Strip.Add(new Node { m_Ring });
        m_Strip.Add(Answer("HIDE_CARDS", "ui/btn_naked", show: false));
        m_Strip.Add(Answer("SHOW_CARDS", "ui/btn_orange", show: true));
        Add(m_Strip);
    }

    public bool IsAsking => m_Strip.Active;

    /// <summary>Raised when the player has chosen, with true if the cards are to be shown.</summary>
    public event Action<bool>? Answered;

    /// <summary>Raised when the player hasn't chosen in time.</summary>
    public event Action? Missed;

    public void Show(float seconds)
    {
        m_Ring.Start(seconds);
        // Until now, an answer chosen in advance could be cancelled here. Shown cards can't be hidden again.
        m_Strip.Show(Haste.LONG);
    }

    public void Hide() => m_Strip.Hide();

    public void Update()
    {
        if (!m_Strip.Active || !m_Ring.IsOver) return;
        Hide();
        Missed.Raise();
    }

    private Button Answer(string text, string picture, bool show) => new(picture, Text.Key(text), () =>
    {
        Hide();
        Answered.Raise(show);
    }, 28)
    { Name = text };
}
