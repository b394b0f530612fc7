using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Coupons;

/// <summary>
/// A ticket on which the player writes a code. After three wrong codes the ticket is locked for a while, even if the player closes and
/// opens it again.
/// </summary>
public sealed class RedeemCouponPopup : BasePopup
{
    internal const string DRAFT = "coupon";

    private static readonly Vector2 m_LineSize = new(590, 104);

    private Image? m_Ticket;
    private TextField? m_InputField;
    private Node? m_Wrong;
    private Label? m_FeedbackText;
    private Label? m_Advice;
    private Label? m_TimeLeft;
    private Node? m_Lock;
    private Button? m_Button;
    private Busy m_Waiting = new();

    private static CouponManager Coupons => CouponManager.Instance;
    private static bool IsLocked => Coupons.FailTimer > 0;

    protected override Node Build()
    {
        m_Waiting = new();
        Coupons.Begin();
        m_InputField =
            new TextField(Text.Key("COUPON_HINT"), _ => Judge(), 38) { Name = "Code", Limit = 40, Size = m_LineSize, Position = new Vector2(124, 14) };
        Drafts.Instance.Attach(DRAFT, m_InputField);
        m_InputField.Submitted += _ =>
        {
            if (m_Button is { IsReady: true } button) button.Press();
        };
        m_FeedbackText = new Label("", FormField.Alarm, 26) { Pivot = Anchors.Left, Position = new Vector2(-114, -82), MaxWidth = 540 };
        m_Wrong = new Node
        {
            Active = false,
            Content =
            {
                new Frame("ui/field_wrong") { Size = m_LineSize, Position = new Vector2(124, 14) },
                new Image("icons/warning") { Size = new Vector2(42), Position = new Vector2(-146, -82) },
                m_FeedbackText,
            },
        };
        m_Advice = new Label(Text.Key("COUPON_ADVICE"), TextLook.Faint, 24)
        { Name = "Advice", Pivot = Anchors.Left, Position = new Vector2(-168, -82), MaxWidth = 580 };
        m_TimeLeft = new Label("", TextLook.DarkBold, 26) { Pivot = Anchors.Left, Position = new Vector2(-114, -82), MaxWidth = 540 };
        m_Lock = new Node { Active = false, Content = { new Image("icons/clock") { Size = new Vector2(42), Position = new Vector2(-146, -82) }, m_TimeLeft } };
        m_Ticket = new Image("account/coupon", 960)
        {
            Y = 70,
            Content =
            {
                new Label(Text.Key("COUPON_QUESTION"), TextLook.DarkBold, 32) { Pivot = Anchors.Left, Position = new Vector2(-168, 96), MaxWidth = 590 },
                m_InputField,
                m_Wrong,
                m_Advice,
                m_Lock,
            },
        };
        m_Button = new Button("ui/btn_orange", Text.Key("REDEEM"), Redeem, 46) { Name = "RedeemButton", Size = new Vector2(480, 120), Y = -222 };
        Judge();
        return new PopupPanel(Text.Key("COUPON"), Hide) { Size = new Vector2(1100, 680), Y = -8, Content = { m_Ticket, m_Button } };
    }

    protected override void OnAppeared() => Stage.Current.Keyboard.Focus(m_InputField);

    /// <summary>Deletes what the player has written, so that the line is empty when the popup opens again.</summary>
    protected override void OnHidden()
    {
        // When the game ends, the drafts may end before the popups.
        if (Drafts.HasInstance) Drafts.Instance.End(DRAFT);
    }

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, ShowLock);

    private void Judge()
    {
        if (m_InputField is null) return;
        // Copied codes may contain tabs or several spaces in a row, which are removed here. Single spaces stay.
        var clean = Words.ReplaceMultipleSpacesAndTabs(m_InputField.Value, "");
        if (clean != m_InputField.Value) m_InputField.Value = clean;
        m_Wrong?.Active = false;
        ShowLock();
    }

    private void ShowLock()
    {
        if (m_InputField is null || m_Wrong is null) return;
        if (IsLocked) m_Wrong.Active = false;
        m_InputField.Interactable = !m_Waiting.IsOn && !IsLocked;
        m_Button?.Interactable = !IsLocked && m_InputField.Value.Trim().Length > 0;
        m_Advice?.Active = !m_Wrong.Active && !IsLocked;
        m_Lock?.Active = IsLocked;
        m_TimeLeft?.Text = Text.Key("PLEASE_TRY_AGAIN_IN", ("TIME", Times.FormatTimeSeconds(Coupons.FailTimer)));
    }

    private async Task Redeem()
    {
        if (m_InputField is not { } field || m_Ticket is not { } ticket) return;
        var code = field.Value;
        var asked = m_Waiting.During(() => Coupons.Redeem(code.Trim()));
        ShowLock();
        var (isAccepted, reason) = await asked;
        // The player may have closed the popup in the meantime, and perhaps opened it again.
        if (IsDestroyed || field != m_InputField || !IsOpen) return;
        if (isAccepted)
        {
            ticket.TweenRotation(-12, 0.3f, Ease.InQuad);
            await ticket.TweenAlpha(0, 0.3f, Ease.InQuad).Ended(DestroyToken);
            if (field == m_InputField) Hide();
            return;
        }
        if (!reason.IsEmpty)
        {
            m_FeedbackText?.Text = reason;
            m_Wrong?.Active = true;
            field.TweenShake(0, 6, 124, 0.25f);
        }
        ShowLock();
        Stage.Current.Keyboard.Focus(field);
    }
}
