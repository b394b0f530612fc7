using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// The player's answers: fold, check or call, and raise. The raise button first opens the raise bar, and then sends its amount.
/// </summary>
public sealed class PokerDecisionView : Node
{
    private const float BAR_Y = 150, BAR_HEIGHT = TableLayout.WIDE_BAR - BAR_Y;

    private readonly PokerRaiseBarView m_RaiseBar = new();
    private readonly AnswerStrip m_Answers = new();
    private readonly AnswerButton m_FoldButton, m_CallButton, m_RaiseButton;
    private readonly Haste m_FreeCheck = new(), m_AllIn = new();
    private TurnOffer m_Offer = new(0, 0, 0, 0, 0, 1);
    private Text m_Raise;

    /// <param name="dearer">The pause after a call has become dearer.</param>
    public PokerDecisionView(Haste? dearer = null)
    {
        (Stretch, TakesFocusFirst, LeavesCursor) = (0, true, true);
        m_FoldButton = new("ui/btn_red", "", () => Send(PokerPlayer.Action.FOLD, 0))
        { Name = "FoldButton", Text = Text.Key("ANSWER_FOLD"), Haste = m_FreeCheck };
        m_CallButton = new("ui/btn_green", "", () => Send(PokerPlayer.Action.CALL, 0)) { Name = "CallButton", Haste = dearer };
        m_RaiseButton = new RaiseButton(this) { Haste = m_AllIn };
        m_Answers.Add(m_FoldButton, m_CallButton, m_RaiseButton);
        m_RaiseBar.OnRaiseBarValueChanged += ShowAmount;
        Add(m_RaiseBar);
        Add(m_Answers);
    }

    /// <summary>
    /// Raised with the player's answer and the chips of a raise (0 for other answers). The buttons are already hidden when this is raised.
    /// </summary>
    public event Action<PokerPlayer.Action, long>? PlayerAction;

    /// <summary>Raised when the player presses an answer that isn't allowed now.</summary>
    public event Action? Refused;

    public bool IsAsking => m_Answers.Active;

    /// <summary>Whether the raise bar is open.</summary>
    public bool IsRaising => m_RaiseBar.Active;

    /// <summary>Whether players at this table can only fold or go all in.</summary>
    public bool IsAllInOrFold { private get; init; }

    /// <summary>The answers that the player may give. If there are any, the buttons for other answers are grey.</summary>
    public PokerAction AllowedAction
    {
        get;
        set
        {
            field = value;
            m_FoldButton.Grey = value is PokerAction.Call or PokerAction.Raise or PokerAction.FixedRaise ? 1 : 0;
            m_CallButton.Grey = value is PokerAction.Raise or PokerAction.FixedRaise ? 1 : 0;
            m_RaiseButton.Grey = value is PokerAction.Call ? 1 : 0;
        }
    } = PokerAction.All;

    public void ShowPokerDecision(PokerTurnStartData turn)
    {
        var offer = new TurnOffer(turn) { IsAllInOrFold = IsAllInOrFold };
        // The server has repeated the question, since the player has returned to the table. The raise bar may be open already.
        if (IsAsking && offer == m_Offer) return;
        m_Offer = offer;
        // A press may still be meant for "Check or fold" or "Always call", which were at these places before the turn and may cost less.
        if (m_Offer.IsCheck) m_FreeCheck.Begin(Haste.LONG);
        if (m_Offer.IsAllInOnly) m_AllIn.Begin(Haste.LONG);
        m_Answers.HoldKeys();
        m_CallButton.Text = Text.Key(m_Offer.IsCheck ? "ANSWER_CHECK" : "ANSWER_CALL");
        m_CallButton.Sub = m_Offer.IsCheck || m_Offer.IsCallAllIn ? "" : Amounts.Written(m_Offer.Call);
        m_CallButton.Interactable = !m_Offer.IsCallAllIn;
        m_CallButton.Active = !IsAllInOrFold;
        m_Raise = Text.Key(m_Offer.IsAllInOnly ? "ALL_IN" : m_Offer.IsCheck ? "ANSWER_BET" : "ANSWER_RAISE");
        m_RaiseButton.Interactable = m_Offer.MayRaise;
        OfferRaise();
        m_Answers.Show();
        // The next Tab reaches the first answer, wherever the player had the focus before, unless they are writing or a popup is open.
        if (IsOnTop && !Stage.Current.Keyboard.IsWriting) Stage.Current.Keyboard.Focus(null);
    }

    /// <summary>Closes the raise bar without a raise. Returns false if it isn't in sight.</summary>
    public bool CloseRaiseBar()
    {
        if (!IsRaising || !IsActiveInTree) return false;
        OfferRaise();
        return true;
    }

    public void HidePokerDecision()
    {
        m_Answers.Hide();
        m_RaiseBar.Hide();
    }

    /// <summary>
    /// Opens the raise bar, or sends its amount if the bar is already open. If going all in is the only possible raise, sends the whole
    /// stack without opening the bar.
    /// </summary>
    public void Raise()
    {
        if (!Allows(PokerPlayer.Action.RAISE)) return;
        if (!m_Offer.IsAllInOnly && !m_RaiseBar.Active)
        {
            m_RaiseButton.IsArmed = true;
            m_RaiseBar.Show(m_Offer);
            m_RaiseBar.Interactable = AllowedAction != PokerAction.FixedRaise;
            // In some tall windows, an open chat would cover the raise bar, so the chat is closed.
            if (PopupManager.Instance is { IsTableCovered: true, TableOnScreen.IsTutorial: false } popups) popups.UncoverTable();
            return;
        }
        Send(PokerPlayer.Action.RAISE, m_Offer.IsAllInOnly ? m_Offer.Stack : m_RaiseBar.Amount);
    }

    protected override void OnEnable() => Hear(Stage.Current.Keyboard.Unanswered, key =>
    {
        if (IsOnTop && Stage.Current.Keyboard.Focused is null) ChangeRaise(key.Key);
    });

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        m_RaiseBar.Anchor = isTall ? Anchors.Bottom : Anchors.BottomRight;
        m_RaiseBar.Position = isTall ? new Vector2(0, 140) : new Vector2(-24, BAR_Y);
        m_RaiseBar.Size = isTall ? new Vector2(Extent.X - 48, 116) : new Vector2(442, BAR_HEIGHT);
        m_RaiseBar.Place(isTall);
    }

    private bool Allows(PokerPlayer.Action action)
    {
        if (AllowedAction == PokerAction.All || (int)AllowedAction == (int)action
            || AllowedAction == PokerAction.FixedRaise && action == PokerPlayer.Action.RAISE)
            return true;
        Refused.Raise();
        return false;
    }

    private void Send(PokerPlayer.Action action, long chips)
    {
        if (!Allows(action)) return;
        HidePokerDecision();
        PlayerAction.Raise(action, chips);
    }

    private void OfferRaise()
    {
        m_RaiseButton.Text = m_Raise;
        m_RaiseButton.Sub = m_Offer.IsAllInOnly ? Amounts.Written(m_Offer.Stack) : "";
        m_RaiseButton.IsArmed = m_Offer is { IsAllInOnly: true, IsCheck: false };
        m_RaiseBar.Hide();
    }

    /// <summary>Whether this table is on the screen, and no popup lies over it.</summary>
    private bool IsOnTop => Stage.Current.Root.Box.Contains(WorldPosition) && PopupManager.Instance.TopInSight is null;

    /// <summary>Changes the amount in the raise bar if the key is an arrow. Returns false if the key has no effect.</summary>
    private bool ChangeRaise(Key key)
    {
        if (!m_RaiseBar.Active || !m_RaiseBar.Interactable || key is not (Key.Left or Key.Right or Key.Up or Key.Down)) return false;
        m_RaiseBar.Step(isUp: key is Key.Right or Key.Up);
        return true;
    }

    private void ShowAmount(long amount)
    {
        m_RaiseButton.Text = Text.Key(amount == m_Offer.Stack ? "ALL_IN" : "CONFIRM");
        m_RaiseButton.Sub = Amounts.Written(amount);
    }

    /// <summary>Opens the raise bar and confirms its amount. While the button has the focus, the arrow keys change the amount.</summary>
    private sealed class RaiseButton(PokerDecisionView answers) : AnswerButton("ui/btn_orange", "", answers.Raise)
    {
        public override bool KeyDown(in InputEvent key) => answers.ChangeRaise(key.Key) || base.KeyDown(key);
    }
}
