using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>Asks the last player in a hand whether the others may see their cards. Without an answer, the cards stay hidden.</summary>
public sealed class ShowCardsView : Node, IUpdate
{
    private readonly AnswerStrip m_Strip = new();
    private readonly Image m_Fill = new("ui/turn_ring_fill", 96) { FillForm = FillForm.CounterClockwise, Tint = "#FFB43E" };
    private readonly Label m_Left = new("", TextLook.Light, 32);
    private double m_EndsAt;
    private float m_Seconds;

    public ShowCardsView()
    {
        Stretch = 0;
        m_Strip.Add(new Node { new Image("ui/turn_ring_base", 96), m_Fill, m_Left });
        m_Strip.Add(Answer("HIDE_CARDS", "ui/btn_naked", show: false));
        m_Strip.Add(Answer("SHOW_CARDS", "ui/btn_orange", show: true));
        Add(m_Strip);
    }

    public bool IsAsking => m_Strip.Active;

    /// <summary>Raised when the player has chosen, with true if the cards are to be shown.</summary>
    public event Action<bool>? Answered;

    public void Show(float seconds)
    {
        (m_Seconds, m_EndsAt) = (Math.Max(seconds, 0.01f), Stage.Current.Time.Real + seconds);
        m_Strip.Show();
    }

    public void Hide() => m_Strip.Hide();

    public void Update()
    {
        if (!m_Strip.Active) return;
        var left = (float)(m_EndsAt - Stage.Current.Time.Real);
        m_Fill.Fill = Math.Clamp(left / m_Seconds, 0, 1);
        m_Left.Text = ((int)MathF.Ceiling(Math.Max(0, left))).ToString(CultureInfo.InvariantCulture);
        if (left <= 0) Hide();
    }

    private Button Answer(string text, string picture, bool show) => new(picture, Text.Key(text), () =>
    {
        Hide();
        Answered?.Invoke(show);
    }, 28)
    { Name = text };
}
