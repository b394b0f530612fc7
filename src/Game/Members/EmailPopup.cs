using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <param name="Email">The address that is already filled in; empty if there is none.</param>
/// <param name="IsTurned">Whether the player comes from another page, so that the book is open already.</param>
public abstract record GuestBookPage(string Email, bool IsTurned)
{
    /// <summary>
    /// The server's reason for refusing credentials while no page was open. Empty if the player has opened the page themselves.
    /// </summary>
    public string Refusal { get; init; } = "";

    /// <summary>The time that the text about the <see cref="Refusal"/> mentions, in server seconds; 0 if there is none.</summary>
    public long RefusalTime { get; init; }
}

/// <summary>
/// A page with an address, a password and a button. The page itself sends nothing to the server: it raises an event with what the player
/// has entered, and listens to the events that report the result.
/// </summary>
public abstract class EmailPopup<TPage> : BasePopup<TPage> where TPage : GuestBookPage
{
    private const float WIDTH = 1560;

    private GuestBook? m_Book;
    private FormField? m_Email;
    private FormField? m_Password;
    private Button? m_Send;

    /// <summary>The end of the pause that is written below the password, in server seconds; 0 if there is none.</summary>
    private long m_NextTry;

    public override PopupKind Kind => PopupKind.Screen;
    public override float Dims => Stage.Current.Scenes.Current == SceneNames.START_SCENE ? 0.4f : 0.66f;

    protected string Email => m_Email?.Value ?? "";

    /// <summary>The direction in which the book's pages turn when this page appears: 1 for forwards, -1 for back.</summary>
    protected abstract int TurnDirection { get; }

    /// <summary>Called with what the player has entered when they press the button.</summary>
    protected abstract void Send(string email, string password);

    protected GuestBook Open(Text title, Node greeting, Node page) => m_Book = new GuestBook(title, greeting, page, Hide);

    /// <summary>Creates the page with the input fields. <paramref name="under"/> is placed below the password.</summary>
    protected Node WritePage(Text passwordHint, Text button, Node under)
    {
        m_Email = new FormField(Text.Key("EMAIL"), Text.Key("EMAIL_HINT"), GuestBook.PAGE_WIDTH) { Name = "Email", Y = 220 };
        m_Password = new FormField(Text.Key("PASSWORD"), passwordHint, GuestBook.PAGE_WIDTH, isSecret: true) { Name = "Password", Y = 26 };
        m_Send = new Button("ui/btn_orange", button, SendClicked, 46) { Name = "SendButton", Size = new Vector2(GuestBook.PAGE_WIDTH, 120), Y = -276 };
        m_Email.Line.Changed += _ => Judge();
        m_Email.Line.Submitted += _ => m_Password.Write();
        m_Password.Line.Submitted += _ => SendClicked();
        m_Email.Value = Arguments.Email;
        Judge();
        return new Node { Content = { m_Email, m_Password, under, m_Send } };
    }

    protected override void OnAppeared()
    {
        if (Arguments.IsTurned) m_Book?.Turn(TurnDirection);
        else m_Book?.Open();
        if (Arguments.Refusal.Length > 0) Refuse(Arguments.Refusal, Arguments.RefusalTime);
        else if (Email.Length == 0) m_Email?.Write();
        else m_Password?.Write();
    }

    protected override void OnEnable()
    {
        Hear(AuthenticationEvents.OnCredentialValidationFailed, Refuse);
        Hear(AuthenticationEvents.OnUserLoginFailed, Refuse);
        Hear(AuthenticationEvents.OnUserRegisterFailed, Refuse);
        Hear(AuthenticationEvents.OnUserLoginSuccessful, Sign);
        Hear(TimeEvents.OnSecondPassed, CountDown);
    }

    protected override void Arrange()
    {
        if (m_Book is not null) m_Book.Scale = new Vector2(Math.Clamp((Extent.X - 100) / WIDTH, 1, WindowShape.Grown));
    }

    /// <summary>Disables the button while the address can't be valid.</summary>
    private void Judge()
    {
        var isValid = EmailCredentials.IsValidEmail(Email);
        m_Email?.IsFine = isValid;
        m_Send?.Interactable = isValid;
    }

    private void SendClicked()
    {
        if (m_Send is not { IsReady: true } || m_Password is null) return;
        Wait(true);
        Send(Email, m_Password.Value);
    }

    private void Refuse(string reason) => Refuse(reason, 0);

    private void Refuse(string reason, long time)
    {
        Wait(false);
        if (reason == EmailReasons.TOLD_ELSEWHERE) return;
        var field = EmailReasons.IsOfAddress(reason) ? m_Email : m_Password;
        field?.Refuse(EmailReasons.GetLoginErrorText(reason, time));
        field?.Write();
        if (field == m_Password) m_NextTry = reason == EmailRefusals.TOO_MANY_TRIES ? time : 0;
    }

    /// <summary>Updates the time until the next try, and removes the refusal when that time has come.</summary>
    private void CountDown()
    {
        if (m_NextTry == 0 || m_Password is not { IsWrong: true } field) return;
        if (m_NextTry > TimeManager.Instance.GetLongServerTimeSeconds()) field.Reason = EmailReasons.GetLoginErrorText(EmailRefusals.TOO_MANY_TRIES, m_NextTry);
        else field.ForgetWrong();
    }

    private void Sign() => m_Book?.Sign();

    private void Wait(bool isWaiting)
    {
        m_Send?.IsWaiting = isWaiting;
        m_Email?.Line.Interactable = !isWaiting;
        m_Password?.Line.Interactable = !isWaiting;
    }
}
