using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

/// <param name="HasForgotten">Whether the player is choosing a new password in the browser.</param>
public sealed record EmailLogin(string Email = "", bool IsTurned = false, bool HasForgotten = false)
    : GuestBookPage(Email, IsTurned), IPopupArguments<EmailLoginPopup>;

/// <summary>Logs in with an existing e-mail account.</summary>
public sealed class EmailLoginPopup : EmailPopup<EmailLogin>
{
    protected override int TurnDirection => Arguments.HasForgotten ? 1 : -1;

    protected override Node Build() => Arguments.HasForgotten
        ? Open(Text.Key("LOG_IN"), MakeGreeting("FORGOTTEN_GREETING", "FORGOTTEN_GREETING_MESSAGE"), MakeForgotten())
        : Open(Text.Key("LOG_IN"), MakeGreeting("LOG_IN_GREETING", "LOG_IN_GREETING_MESSAGE"), WritePage(Text.Key("PASSWORD_HINT"), Text.Key("LOG_IN"),
            new Button("ui/btn_naked_small", Text.Key("FORGOT_PASSWORD"), ForgotPasswordClicked, 24)
            {
                Name = "ForgotPasswordButton",
                Active = EmailAccountManager.PasswordPage.Length > 0,
                Size = new Vector2(360, 66),
                Position = new Vector2(180 - GuestBook.PAGE_WIDTH / 2, -118),
            }));

    protected override void Send(string email, string password) => AuthenticationEvents.OnUserEmailLogin.Raise(email, password);

    private Node MakeGreeting(string title, string message) =>
        GuestBook.Greeting(Text.Key(title), Text.Key(message), Text.Key("NOT_IN_BOOK"), Text.Key("SIGN_GUEST_BOOK"), RegisterClicked);

    private Node MakeForgotten() => new()
    {
        Content =
        {
            new Image("fx/glow", 420) { Y = 196, Tint = "#FFD98A", Alpha = 0.6f },
            new Image("items/vault_key", 210) { Y = 200, Rotation = -14 },
            new Label(Text.Key("NEW_PASSWORD"), TextLook.DarkBold, 44) { Y = 42, MaxWidth = GuestBook.PAGE_WIDTH },
            new Label(Text.Key("NEW_PASSWORD_MESSAGE"), TextLook.Read, 27)
            {
                Pivot = Anchors.Top, Y = 6, Size = new Vector2(GuestBook.PAGE_WIDTH - 20, 0), Wraps = true, LineHeight = 1.4f, Align = Anchors.Centre,
            },
            new Button("ui/btn_naked_small", Text.Key("OPEN_PAGE_AGAIN"), EmailAccountManager.OpenPasswordPage, 26) { Size = new Vector2(360, 72), Y = -190 },
            new Button("ui/btn_orange", Text.Key("BACK_TO_LOG_IN"), () => Turn(hasForgotten: false), 42)
            {
                Name = "BackButton", Size = new Vector2(GuestBook.PAGE_WIDTH, 112), Y = -296,
            },
        },
    };

    private void RegisterClicked()
    {
        Hide();
        Show(new EmailRegistration(Email, IsTurned: true));
    }

    private void ForgotPasswordClicked()
    {
        Turn(hasForgotten: true);
        // If there is no browser, a message with the address appears, which the book must not cover.
        EmailAccountManager.OpenPasswordPage();
    }

    private void Turn(bool hasForgotten) => Show(new EmailLogin(hasForgotten ? Email : Arguments.Email, IsTurned: true, hasForgotten));
}
