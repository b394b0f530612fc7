using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>The player's controls: a button for each possible bet, and the answers in their turn.</summary>
public sealed class BlackjackDecisionView : Node
{
    private const int ANSWERS = 4;

    /// <summary>
    /// The width of a chip. A pile of six must end below the upper edge of its button, since a neighbour's stack is shown above it.
    /// </summary>
    private const float CHIP = 56;

    private static readonly Vector2 m_Answer = new(192, 96);

    /// <summary>The size of a bet's button. If there are more than four bets, the buttons are narrower, and share <see cref="STAKES_ROOM"/>.</summary>
    private static readonly Vector2 m_Stake = new(186, 142);
    private const float STAKES_ROOM = 840;

    private readonly AnswerStrip m_Answers = new(ANSWERS, m_Answer) { KeepsPlaces = true };
    private readonly Button m_Stand, m_Hit, m_Double, m_Split;
    private AnswerStrip? m_Stakes;

    /// <summary>Whether the player has already given an answer in this round, and so isn't surprised by the next question.</summary>
    private bool m_HasAnswered;
    private BlackjackNextDecisionData m_Asked = new();

    public BlackjackDecisionView()
    {
        Stretch = 0;
        m_Stand = Answer("StandButton", "ui/btn_red", "ANSWER_STAND", BlackjackUserDecision.STAND);
        m_Hit = Answer("HitButton", "ui/btn_green", "HIT", BlackjackUserDecision.HIT);
        m_Double = Answer("DoubleButton", "ui/btn_orange", "ANSWER_DOUBLE", BlackjackUserDecision.DOUBLE);
        m_Split = Answer("SplitButton", "ui/btn_blue", "ANSWER_SPLIT", BlackjackUserDecision.SPLIT);
        Add(m_Answers);
    }

    /// <summary>Whether the buttons for the bets are shown.</summary>
    public bool IsBetting => m_Stakes is not null;

    /// <summary>Raised with the player's bet, and the position of its button on the canvas.</summary>
    public event Action<long, Vector2>? Bet;

    /// <summary>Raised with the player's answer, as it is called in messages. The buttons are already hidden when this is raised.</summary>
    public event Action<string, BlackjackNextDecisionData>? Decided;

    /// <summary>
    /// Shows the possible answers. An answer that isn't allowed leaves a gap, and an answer that the player can't pay for is grey.
    /// </summary>
    /// <param name="asked">The server's question.</param>
    /// <param name="chips">The player's chips at the table.</param>
    public void ShowBlackjackDecision(BlackjackNextDecisionData asked, long chips)
    {
        m_Asked = asked;
        (m_Stand.Active, m_Hit.Active, m_Double.Active, m_Split.Active) = (asked.stand, asked.hit, asked.@double, asked.split);
        m_Double.Sub = m_Split.Sub = Amounts.Written(asked.handValue);
        ShowReach(chips);
        if (!m_HasAnswered) m_Answers.HoldKeys();
        m_Answers.Show();
    }

    /// <summary>Updates which answers the player can pay for, since they may buy chips during their turn.</summary>
    /// <param name="chips">The player's chips at the table.</param>
    public void ShowReach(long chips) => m_Double.Interactable = m_Split.Interactable = chips >= m_Asked.handValue;

    public void HideBlackjackDecision() => m_Answers.Hide();

    /// <param name="stakes">The possible bets.</param>
    /// <param name="chips">
    /// The player's chips at the table. Bets that cost more are grey, and a press on them offers the player more chips.
    /// </param>
    public void ShowBlackjackBetInterface(IReadOnlyList<int> stakes, long chips)
    {
        HideBlackjackBetInterface();
        m_HasAnswered = false;
        var width = stakes.Count > ANSWERS ? STAKES_ROOM / stakes.Count - AnswerStrip.BETWEEN : m_Stake.X;
        m_Stakes = new AnswerStrip(stakes.Count, m_Stake with { X = width });
        foreach (var stake in stakes) m_Stakes.Add(StakeButton(stake, isCovered: stake <= chips, width));
        Add(m_Stakes);
        m_Stakes.HoldKeys();
        m_Stakes.Show();
    }

    public void HideBlackjackBetInterface()
    {
        m_Stakes?.Destroy();
        m_Stakes = null;
    }

    private Button StakeButton(long stake, bool isCovered, float width)
    {
        var pile = new PokerChipsStack(ChipsCalculator.LowestKind(stake), CHIP, 1) { Y = 12, Alpha = isCovered ? 1 : 0.6f, Grey = isCovered ? 0 : 0.8f };
        pile.Show(stake, instant: true);
        Button? button = null;
        button = new AnswerButton(isCovered ? "ui/btn_naked" : "ui/btn_grey", "", () => Bet.Raise(stake, button!.WorldPosition)) { Name = $"Bet {stake}" };
        button.Content.Add(pile);
        button.Content.Add(new Label(Amounts.ShortFormatNumberRichText(stake, 1_000), isCovered ? TextLook.DarkBold : TextLook.Light, 36)
        { Y = -36, MaxWidth = Math.Min(140, width - 14) });
        return button;
    }

    private Button Answer(string name, string picture, string key, string action)
    {
        var button = new AnswerButton(picture, Text.Key(key), () => Send(action)) { Name = name };
        m_Answers.Add(button);
        return button;
    }

    private void Send(string action)
    {
        m_HasAnswered = true;
        HideBlackjackDecision();
        Decided.Raise(action, m_Asked);
    }
}
