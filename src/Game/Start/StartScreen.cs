using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Members;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Start;

/// <summary>
/// Shows the two hosts in front of the loading screen's picture. The log-in buttons appear if the player has to choose. They disappear
/// during a log-in, and return if it fails.
/// </summary>
public sealed class StartScreen : Node
{
    /// <summary>Seconds until the hosts appear, so that the host of the previous popup has disappeared.</summary>
    private const float PAUSE = 0.2f;

    private readonly Logo m_Logo = new();
    private readonly Button m_Guest = new("ui/btn_orange", Text.Key("PLAY_AS_GUEST"), GuestLoginClicked, 50)
    {
        Name = "PlayAsGuestButton",
        Icon = "icons/person",
        Size = new Vector2(580, 140),
        IsArmed = true,
        Y = 66,
    };

    private readonly Button m_EmailLogin = new("ui/btn_blue", Text.Key("LOG_IN_WITH_EMAIL"), static () => AuthenticationEvents.OnEmailLoginSelected.Raise())
    {
        Name = "EmailLoginButton",
        Icon = "icons/mail",
        Size = new Vector2(580, 108),
        Y = -76,
    };

    private readonly Button m_EmailRegister = new("ui/btn_naked", Text.Key("SIGN_GUEST_BOOK"), EmailRegisterClicked, 32)
    {
        Name = "EmailRegisterButton",
        Icon = "icons/pencil",
        Size = new Vector2(580, 100),
        Y = -198,
    };

    private readonly Loader m_Waiting = new(96) { Tint = "#F2C264", Active = false };
    private readonly Node m_LoginOptions;
    private readonly Node m_Middle;
    private readonly Node m_Halvestra;
    private readonly Node m_Pembrik;
    private readonly Mascot m_Host = new("host", new Vector2(380, 575)) { Scale = new Vector2(1.03f) };
    private readonly Mascot m_Robin = new("robin", new Vector2(240, 375)) { Scale = new Vector2(0.82f), Position = new Vector2(-4, 236) };

    public StartScreen()
    {
        Stretch = 0;
        m_LoginOptions = new Node { Name = "LoginOptions", Content = { m_Guest, m_EmailLogin, m_EmailRegister, OtherLogins() } };
        m_Middle = new Node { Size = Screen.Design, Content = { m_Logo, new Node { With = { new GivesWay() }, Content = { m_LoginOptions } }, m_Waiting } };
        m_Halvestra = new Node { Anchor = Anchors.BottomLeft, Position = new Vector2(376, 45), With = { new GivesWay("host") }, Content = { m_Host } };
        m_Pembrik = new Node
        {
            Anchor = Anchors.BottomRight,
            Position = new Vector2(-400, 45),
            With = { new GivesWay("robin") },
            Content =
            {
                new Image("board/die_paper", 300) { Y = 135 },
                new Image("board/pawn_ember", 120) { Position = new Vector2(178, 89) },
                m_Robin,
            },
        };
        m_Logo.Place(LogoPlace.Start);
        Add(new Backdrop(LoadingScreen.HasInstance ? LoadingScreen.Instance.CurrentVisual : null));
        Add(m_Halvestra);
        Add(m_Pembrik);
        Add(new FootNote());
        Add(m_Middle);
        HideLogin();
    }

    /// <summary>Brings in the two hosts from both sides, then the buttons.</summary>
    public void ShowLogin()
    {
        if (m_LoginOptions.Active) return;
        foreach (var (side, figure) in (ReadOnlySpan<(int, Node)>)[(-1, m_Halvestra), (1, m_Pembrik)])
        {
            if (figure.Active) continue;
            figure.Active = true;
            var rest = figure.X;
            figure.X += side * 700;
            figure.TweenX(rest, 0.6f, Ease.OutBack).Delay(PAUSE);
        }
        m_Host.Play("welcome");
        m_Robin.Play("hop");
        m_Waiting.Active = false;
        ShowSigningGift();
        m_LoginOptions.Active = true;
        m_LoginOptions.Alpha = 0;
        m_LoginOptions.TweenAlpha(1, 0.2f, Ease.Linear).Delay(PAUSE + 0.25f);
        m_LoginOptions.Scale = new Vector2(0.8f);
        m_LoginOptions.TweenScale(1, 0.3f, Ease.OutBack).Delay(PAUSE + 0.25f);
    }

    /// <summary>Returns the buttons for log-ins that only some systems have.</summary>
    private Row OtherLogins() => new()
    {
        Size = new Vector2(580, 92),
        Y = -306,
        Spacing = 20,
        Even = true,
        FillsAcross = true,
        Content =
        {
            new Button("ui/btn_naked", Text.Key("LOG_IN_WITH_FACEBOOK"), () => LogInBy(AuthenticationEvents.OnFacebookLoginSelected), 26)
            { Name = "FacebookLoginButton", Icon = "icons/friends", Active = LoginProvider.Facebook.IsAvailable },
            new Button("ui/btn_naked", Text.Key("LOG_IN_WITH_APPLE"), () => LogInBy(AuthenticationEvents.OnAppleLoginSelected), 26)
            { Name = "AppleLoginButton", Icon = "icons/screen", Active = LoginProvider.Apple.IsAvailable },
        },
    };

    /// <summary>Hides the buttons before the log-in begins, since it may fail at once and show them again.</summary>
    private void LogInBy(Event selected)
    {
        HideOptions();
        selected.Raise();
    }

    /// <summary>Hangs a tag on the button of the guest book, with the chips that a new player gets for signing it.</summary>
    private void ShowSigningGift()
    {
        if (DataPairManager.Instance.GetInt(MemberSettings.SIGNING_GIFT, 0) is not (> 0 and var gift)
            || m_EmailRegister.Find("SigningGift") is not null)
            return;
        m_EmailRegister.Content.Add(new Frame("ui/frame_panel")
        {
            Name = "SigningGift",
            // The tag hangs over the button above. A press on it still means the guest book.
            MeetsPointer = true,
            Size = new Vector2(196, 60),
            Position = new Vector2(236, 50),
            Content =
            {
                new Row
                {
                    Spacing = 8,
                    Content = { new Image("icons/chips", 38), new Label($"+{Amounts.Written(gift)}", TextLook.Gold, 26) { MaxWidth = 120 } },
                },
            },
        });
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        m_Middle.Scale = new Vector2(WindowShape.Grown);
        m_Halvestra.Scale = m_Pembrik.Scale = new Vector2(WindowShape.IsTall ? 1.1f : 1);
        m_LoginOptions.Y = m_Waiting.Y = WindowShape.IsTall ? 20 : -84;
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnShowLoginScreen, ShowLogin);
        Hear(AuthenticationEvents.OnPlayAsGuestSelected, HideOptions);
        HearAny(AuthenticationEvents.OnUserEmailLoginProviderTokenResponse, HideOptions);
        Hear(LoadEvents.OnShowLoadingScreen, HideLogin);
        Hear(ExternalCommunicationEvents.OnErrorReceived, ShowAfterBan);
    }

    /// <summary>
    /// Logs in as a guest. If the device knows two guests and one of them has asked to delete their account, that one is logged in: they
    /// can then keep the account or continue as the other guest. In all other cases with several guests, the player is asked which one they
    /// are.
    /// </summary>
    private static void GuestLoginClicked()
    {
        var guests = DeviceGuests.All;
        var leaving = guests.Count(static guest => guest.LeavesAt > 0);
        if (leaving < 2 && guests.Count - leaving < 2) Play(guests.MaxBy(static guest => guest.LeavesAt)!);
        else PopupManager.Instance.Show(new GuestChoice(guests, Play));

        static void Play(KnownGuest guest)
        {
            DeviceGuests.PutFirst(guest);
            AuthenticationEvents.OnPlayAsGuestSelected.Raise();
        }
    }

    private static void EmailRegisterClicked() => PopupManager.Instance.Show(new EmailRegistration());

    /// <summary>Hides the buttons during a log-in. The spinner appears late, since a log-in is usually quick.</summary>
    private void HideOptions()
    {
        (m_LoginOptions.Active, m_Waiting.Active) = (false, true);
        m_Waiting.Alpha = 0;
        m_Waiting.TweenAlpha(1, 0.2f).Delay(0.4f);
    }

    private void HideLogin() => m_LoginOptions.Active = m_Halvestra.Active = m_Pembrik.Active = false;

    private void ShowAfterBan(ErrorMessageObject error)
    {
        if (error.MessageCode == RefusalCodes.BANNED) ShowLogin();
    }
}
