using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

public sealed record EmailRegistration(string Email = "", bool IsTurned = false) : GuestBookPage(Email, IsTurned), IPopupArguments<EmailRegistrationPopup>;

/// <summary>Creates an e-mail account.</summary>
public sealed class EmailRegistrationPopup : EmailPopup<EmailRegistration>
{
    protected override int TurnDirection => 1;

    protected override Node Build() => Open(
        Text.Key("SIGN_UP"),
        GuestBook.Greeting(Text.Key("SIGN_UP_GREETING"), Text.Key("SIGN_UP_GREETING_MESSAGE"), Text.Key("ALREADY_IN_BOOK"), Text.Key("LOG_IN"), LoginClicked),
        WritePage(Text.Key("NEW_PASSWORD_HINT"), Text.Key("SIGN_THE_BOOK"), new Label(Text.Key("EMAIL_IS_PRIVATE"), TextLook.Faint, 24)
        {
            Pivot = Anchors.TopLeft,
            Position = new Vector2(-GuestBook.PAGE_WIDTH / 2, -96),
            Size = new Vector2(GuestBook.PAGE_WIDTH, 0),
            Wraps = true,
            Align = Anchors.Left,
        }));

    protected override void Send(string email, string password) => AuthenticationEvents.OnUserEmailRegister.Raise(email, password);

    private void LoginClicked()
    {
        Hide();
        Show(new EmailLogin(Email, IsTurned: true));
    }
}
