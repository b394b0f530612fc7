using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Accounts.Age;

/// <param name="Verified">Called when the player has said that they are old enough.</param>
public sealed record AgeQuestion(Action Verified) : IPopupArguments<AgeVerificationPopupNew>;

/// <summary>Asks for the player's age, and whether it is correct. A player who is too young can't play, even after a restart.</summary>
public sealed class AgeVerificationPopupNew : BasePopup<AgeQuestion>
{
    public const int MINIMUM_AGE = 21;

    private const int SLIDER_MAX_AGE = 61;
    private const float BLOWING_SECONDS = 0.4f;

    private int m_SelectedAge;
    private bool m_IsSure, m_IsReported;
    private Cake? m_Cake;

    public override PopupKind Kind => PopupKind.Screen;
    public override bool AnimateMenu => true;
    public override bool DontHideOnQuit => true;

    private Text SelectedAgeText => m_SelectedAge == SLIDER_MAX_AGE ? ">60" : m_SelectedAge.ToString(CultureInfo.InvariantCulture);

    protected override Node Build() => AgeMemory.IsBlocked ? MakeBlocked() : MakeQuestion();

    /// <summary>Called for each step of the question. Only the first one is reported.</summary>
    protected override void OnShown()
    {
        GameEvents.OnAgeAsked.Raise(true);
        if (!m_IsReported) Report(AgeMemory.IsBlocked ? "DeclinedOnBoot" : "Opened");
        m_IsReported = true;
    }

    protected override void OnHidden()
    {
        m_IsReported = false;
        GameEvents.OnAgeAsked.Raise(false);
    }

    private static void Report(string what) => APIManager.Instance.ReportAPIAction(APIActionList.FIREBASE_LOG_EVENT, "NewAgeGate" + what);

    private PopupPanel MakeQuestion()
    {
        m_Cake = new Cake { Position = new Vector2(-190, -50) };
        var age = new Label("?", TextLook.Hero, 170) { Name = "SelectedAge", Position = new Vector2(280, 26), MaxWidth = 360 };
        var years = new Label(Text.Key("LIGHT_THE_CANDLES"), TextLook.Light, 30) { Position = new Vector2(280, -92), MaxWidth = 360 };
        var verify = new Button("ui/btn_orange", Text.Key("THATS_MY_AGE"), AskAgain, 44)
        { Name = "VerifyButton", Size = new Vector2(520, 116), Y = -298, Interactable = false };
        var slider = new StepSlider(700, SLIDER_MAX_AGE, m_SelectedAge, Choose) { Name = "AgeSlider", Y = -158 };
        var question = new Node { Name = "Question", Content = { slider, verify } };
        var panel = new PopupPanel(Text.Key("PLEASE_VERIFY_YOUR_AGE"))
        {
            Size = new Vector2(1100, 820),
            Y = -12,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(960, 400),
                    Y = 124,
                    Clips = true,
                    Content = { new Image("fx/glow", 620) { X = -190, Light = true, Tint = "#8FE0B080" }, m_Cake, age, years },
                },
                m_IsSure ? MakeSure() : question,
            },
        };
        Choose(m_SelectedAge);
        if (!m_IsSure) _ = HopOnce(slider);
        return panel;

        void Choose(int chosen)
        {
            m_SelectedAge = chosen;
            m_Cake.Show(chosen);
            age.Text = chosen == 0 ? "?" : SelectedAgeText;
            years.Text = Text.Key(chosen == 0 ? "LIGHT_THE_CANDLES" : "YEARS_OLD");
            verify.Interactable = chosen > 0;
        }
    }

    private Node MakeSure() => new()
    {
        Content =
        {
            new Label(Text.Key("YOU_ARE_X", ("AGE", SelectedAgeText)), TextLook.DarkBold, 38) { Y = -138, MaxWidth = 900 },
            new Label(Text.Key("AGE_IS_FINAL"), TextLook.Faint, 26) { Y = -186, MaxWidth = 900 },
            new Button("ui/btn_naked", Text.Key("BACK"), () => Turn(isSure: false), 42)
            { Name = "BackButton", Size = new Vector2(400, 116), Position = new Vector2(-212, -292) },
            new Button("ui/btn_orange", Text.Key("YES"), VerifyAge, 44)
            { Name = "ConfirmButton", Size = new Vector2(400, 116), Position = new Vector2(212, -292) },
        },
    };

    private static PopupPanel MakeBlocked()
    {
        var host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(706, -392), Scale = new Vector2(0.86f) };
        host.Play("blocked");
        return new PopupPanel(Text.Key("GATE_IS_CLOSED"))
        {
            Name = "Blocked",
            Size = new Vector2(1000, 780),
            Position = new Vector2(-170, -12),
            Content =
            {
                new Image("account/gate", 860) { Y = 152 },
                new Label(Text.Key("AGE_LOCK_TOO_YOUNG"), TextLook.DarkBold, 40) { Y = -56, MaxWidth = 860 },
                new Label(Text.Key("FOR_GROWN_UPS_MESSAGE"), TextLook.Read, 28)
                {
                    Pivot = Anchors.Top,
                    Y = -92,
                    Size = new Vector2(700, 0),
                    Wraps = true,
                    LineHeight = 1.4f,
                    Align = Anchors.Centre,
                },
                new Button("ui/btn_naked", Text.Key("GATE_HELP"), ContactSupport, 32)
                { Name = "SupportButton", Size = new Vector2(280, 104), Position = new Vector2(-294, -276) },
                new Button("ui/btn_naked", Text.Key("TERMS"), ConsentManager.Instance.TermsClicked, 32)
                { Name = "TermsButton", Size = new Vector2(280, 104), Y = -276 },
                new Button("ui/btn_orange", Text.Key("QUIT"), ApplicationManager.Instance.QuitGame, 38)
                { Name = "QuitButton", Size = new Vector2(280, 104), Position = new Vector2(294, -276) },
                host,
            },
        };
    }

    private static void ContactSupport()
    {
        APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_CONVERSATION);
        PopupManager.Instance.ShowMessage(Text.Key("GATE_HELP"), Text.Key("GATE_HELP_MESSAGE"));
    }

    private void AskAgain() => Turn(isSure: true);

    private void Turn(bool isSure)
    {
        m_IsSure = isSure;
        Show(Arguments);
    }

    private async Task VerifyAge()
    {
        m_IsSure = false;
        if (m_SelectedAge < MINIMUM_AGE)
        {
            Report("SubmissionDeclined");
            AgeMemory.Block();
            Show(Arguments);
            return;
        }
        Report("SubmissionAccepted");
        AgeMemory.Confirm();
        m_Cake?.BlowOut();
        if (!await Waits.WaitForSeconds(BLOWING_SECONDS, DestroyToken)) return;
        Hide();
        Arguments.Verified();
    }

    /// <summary>Makes the slider's handle hop if the player hasn't moved it yet.</summary>
    private async Task HopOnce(StepSlider slider)
    {
        if (await Waits.WaitForSeconds(1, DestroyToken) && !slider.IsDestroyed && slider.Place == 0) slider.TweenShake(0, 8, slider.X, 0.3f);
    }
}
