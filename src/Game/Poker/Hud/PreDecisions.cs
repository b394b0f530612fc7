using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>The answers that a player can choose before their turn.</summary>
public enum PreDecision
{
    None,
    CheckFold,
    CallCurrent,
    CallAny,
    Fold,
    AllIn,
}

/// <summary>
/// Lets the player choose an answer while others act. The answer is then given in each of the player's turns in this hand, until they
/// cancel it. It is also cancelled when it no longer fits, for example after a raise.
/// </summary>
public sealed class PreDecisions : Node
{
    private readonly AnswerStrip m_Strip = new();
    private readonly Choice m_CallCurrent;

    /// <param name="isAllInOrFold">Whether the player can only fold or go all in.</param>
    public PreDecisions(bool isAllInOrFold = false)
    {
        Stretch = 0;
        m_CallCurrent = new Choice(PreDecision.CallCurrent, this) { Haste = Dearer };
        Choice[] choices = isAllInOrFold
            ? [new(PreDecision.Fold, this) { Text = Text.Key("ANSWER_FOLD") }, new(PreDecision.AllIn, this) { Text = Text.Key("ALL_IN") }]
            : [new(PreDecision.CheckFold, this)
            { Text = Text.Key("CHECK_OR_FOLD") }, m_CallCurrent, new(PreDecision.CallAny, this) { Text = Text.Key("CALL_ANY") }];
        m_Strip.Add(choices);
        Add(m_Strip);
    }

    public PreDecision Chosen { get; private set; }

    /// <summary>The chips that a call would cost now.</summary>
    public long Price
    {
        get;
        set
        {
            if (value > field && m_Strip.Active) Dearer.Begin(Haste.LONG);
            field = value;
            m_CallCurrent.Text = value < 1 ? Text.Key("ANSWER_CHECK") : Text.Key("CALL_X", ("AMOUNT", Amounts.FormatNumber(value, 100_000)));
        }
    }

    /// <summary>The pause after the player has seen a call become dearer, in which a press was probably meant for the old price.</summary>
    public Haste Dearer { get; } = new();

    public void Show() => m_Strip.Show(Haste.LONG);

    public void Hide() => m_Strip.Hide();

    public void TakeBack() => Chosen = PreDecision.None;

    /// <summary>Cancels the chosen answer if it might put chips into the pot.</summary>
    public void TakeBackCosts()
    {
        if (Chosen is not (PreDecision.CheckFold or PreDecision.Fold)) TakeBack();
    }

    /// <summary>
    /// Cancels the choice to call the current bet. Called when somebody has raised the bet, since the player has only agreed to the lower
    /// price.
    /// </summary>
    public void TakeBackCall()
    {
        if (Chosen == PreDecision.CallCurrent) TakeBack();
    }

    private sealed class Choice : Pressable
    {
        private readonly PreDecision m_Decision;
        private readonly PreDecisions m_Owner;
        private readonly Picture m_On = Stage.Current.Host.Pictures["ui/frame_panel_now"], m_Off = Stage.Current.Host.Pictures["ui/frame_panel"];
        private readonly Image m_Tick = new("ui/tick_off", 40) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 38 };
        private readonly Label m_Text = new("", m_Quiet, 24) { Anchor = Anchors.Left, X = 66, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f };

        private static readonly TextLook m_Quiet = TextLook.Soft with { Face = FontFace.Narrow };
        private static readonly TextLook m_Loud = TextLook.Plain with { Face = FontFace.Narrow };

        public Choice(PreDecision decision, PreDecisions owner)
        {
            (m_Decision, m_Owner, Name) = (decision, owner, decision.ToString());
            Add(m_Tick);
            Add(m_Text);
        }

        public Text Text { set => m_Text.Text = value; }

        /// <summary>
        /// Identifies what a press does: it chooses the answer at the price shown, or cancels it. The second press of a double click would
        /// do the opposite of the first, so it is ignored.
        /// </summary>
        public override object Meaning => (IsChosen, m_Text.Text.Value);

        private bool IsChosen => m_Owner.Chosen == m_Decision;

        public override void Update()
        {
            base.Update();
            m_Tick.Show(IsChosen ? "ui/tick_on" : "ui/tick_off");
            m_Text.Look = IsChosen ? m_Loud : m_Quiet;
            m_Text.MaxWidth = Extent.X - 78;
            m_Text.Scale = AnswerButton.ScaleOfPrice(Haste, 0.15f);
        }

        protected override void OnPress() => m_Owner.Chosen = IsChosen ? PreDecision.None : m_Decision;

        protected override void Draw(Painter painter) =>
            painter.DrawNine(IsChosen ? m_On : m_Off, new Box(Box.Left, Box.Bottom + 6, Box.Width, Box.Height - 12), Colour.White);
    }
}
