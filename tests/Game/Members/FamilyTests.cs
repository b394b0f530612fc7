using Quillfern.Game.Breaks;
using Quillfern.Game.Members;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Tests.Members;

/// <summary>Tests accounts of people who share a computer, when one of them may want to steal from another.</summary>
public sealed class FamilyTests : GameTest
{
    private const string EMAIL = "ada@example.org", OWN = "only ada knows";
    private const int DAY = 24 * 60 * 60;

    [Fact]
    public void A_player_whose_password_somebody_has_changed_takes_her_old_one_back_by_writing_it()
    {
        StartGame();
        Register();
        var ada = User.UserID;
        using var other = new Neighbour(Server);
        AskForLetter();
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{2 * DAY}}}""");
        var text = AskForLetter();
        var key = text[(text.IndexOf("letter=", StringComparison.Ordinal) + 7)..].Split('&')[0];
        Assert.Contains("new password is set", Post(("letter", key), ("password", "a thief's own"), ("again", "a thief's own")), StringComparison.Ordinal);

        // At the start, the game logs in with the stored password. When that is refused, the player reads why, but isn't asked yet whether
        // to restore the old password.
        StartGame();
        Until(() => Shows("Not you?"), "the refusal", 30);
        Assert.False(PopupManager.Instance.IsPopupOpen<DecisionPopup>());
        Fill("Password", OWN);
        Click("SendButton");
        Until(() => Shows("Take your old one back?"), "the question", 30);
        Click("YesButton");
        UntilLobby();
        Assert.Equal(ada, User.UserID);
        StartGame();
        UntilLobby();
        Assert.Equal(ada, User.UserID);
    }

    [Fact]
    public void A_player_who_has_replaced_her_password_in_the_browser_is_only_asked_for_it()
    {
        const string NEW = "only ada will know";
        StartGame();
        Register();
        Assert.Contains("new password is set", Post(("email", EMAIL), ("old", OWN), ("password", NEW), ("again", NEW)), StringComparison.Ordinal);
        StartGame();
        Until(() => Shows("Please enter a password."), "the question", 30);
        Fill("Password", NEW);
        Click("SendButton");
        UntilLobby();
    }

    [Fact]
    public void The_owner_is_asked_about_a_password_letter_at_each_start_until_she_has_answered()
    {
        StartGame();
        Register();
        using var other = new Neighbour(Server);
        StartGame();
        UntilLobby();
        AskForLetter();
        foreach (var answer in (string[])["CloseButton", "YesButton"])
        {
            Until(() => Shows("Was it you?"), "the question", 30);
            Click(answer);
            StartGame();
            UntilLobby();
        }
        Wait(3);
        Assert.False(Shows("Was it you?"));
    }

    [Fact]
    public void A_player_who_takes_a_break_hears_on_its_window_that_somebody_wants_her_password()
    {
        StartGame();
        Register();
        using var other = new Neighbour(Server);
        AskForLetter();
        Server.Switch($$"""{"switch":"rest","userId":{{User.UserID}},"seconds":360000}""");
        StartGame();
        Until(() => Shows("Was it you?") && PopupManager.Instance.IsPopupOpen<BreakPopup>(), "the question", 30);
        Click("NoButton");
        Until(() => Server.Ask(static game => game.Database.Number($"SELECT count(*) FROM password_letter")) == 0, "the end of the letter", 20);
        Assert.True(Shows("Quillfern sleeps"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_guests_of_one_computer_keep_their_chips_while_one_waits_to_be_deleted(bool serverNamesDay)
    {
        foreach (var path in serverNamesDay ? (string[])[] : ["user/request-account-deletion", "user/do-account-authentication"])
            Server.Switch($$"""{"switch":"break","path":"{{path}}","how":"missing","key":"deletedAt"}""");
        StartGame();
        SignIn();
        var ada = User.UserID;
        AskToBeDeleted();
        Click("PlayAsGuestButton");
        Click("SomebodyElseButton");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        var bo = User.UserID;
        Assert.NotEqual(ada, bo);
        StartGame();
        UntilLobby();
        Assert.Equal(bo, User.UserID);

        // At each log-in, the game asks which of the two guests wants to play.
        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        Until(() => Shows($"continue as Guest{bo}"), "the way past her", 30);
        Click("SomebodyElseButton");
        UntilLobby();
        Assert.Equal(bo, User.UserID);
        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        Click("CancelDeletionButton");
        UntilLobby();
        Assert.Equal(ada, User.UserID);

        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        Click($"Guest{bo}");
        UntilLobby();
        Assert.Equal(bo, User.UserID);

        // Choosing the other guest doesn't get around a break, even if that guest's own break is shorter.
        Server.Switch($$"""{"switch":"rest","userId":{{bo}},"seconds":360000}""");
        Server.Switch($$"""{"switch":"rest","userId":{{ada}},"seconds":600}""");
        StartGame();
        Click("OtherPlayerButton");
        Click("PlayAsGuestButton");
        Click($"Guest{ada}");
        Until(() => Shows("Quillfern sleeps") && Shows("4D"), "the same break", 30);
    }

    /// <summary>Bo has connected an address, but the answer was lost, so the device still takes Bo for one of its guests.</summary>
    [Fact]
    public void A_new_guest_can_begin_if_one_guest_leaves_and_the_other_has_an_address()
    {
        StartGame();
        SignIn();
        AskToBeDeleted();
        Click("PlayAsGuestButton");
        var bo = BeginAsGuest("SomebodyElseButton");
        var server = ExternalCommunicationManager.Instance;
        _ = server.Ask(new CreateEmailAccount { Email = EMAIL, Password = OWN });
        var connected = server.Ask(new ConnectAccount { Provider = EmailCredentials.PROVIDER, ProviderToken = new EmailCredentials(EMAIL, OWN).Token });
        Until(() => connected.IsCompleted, "the address", 30);
        StartGame();
        Until(() => Shows("Your purse now opens with your e-mail address"), "how it opens", 30);
        Click("OkButton");
        Click("PlayAsGuestButton");
        Assert.NotEqual(bo, BeginAsGuest("SomebodyElseButton"));
    }

    [Fact]
    public void The_choice_between_two_guests_opens_the_chosen_one()
    {
        StartGame();
        Register();
        var ada = User.UserID;
        Session.Instance.Logout();
        var bo = BeginAsGuest("PlayAsGuestButton");
        AskToBeDeleted();
        Click("PlayAsGuestButton");
        var cy = BeginAsGuest("SomebodyElseButton");
        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        Click("CancelDeletionButton");
        UntilLobby();

        // The address opens Bo's account from now on instead of Ada's, and Ada's account belongs to the computer's guest.
        PopupManager.Instance.Show<ConnectAccountPopup>();
        Click("EmailButton");
        Click("TurnButton");
        Fill("Email", EMAIL);
        Fill("Password", OWN);
        Click("SendButton");
        Click($"Profile{bo}");
        Click("SelectButton");
        Until(() => SceneName == SceneNames.START_SCENE, "the restart", 30);
        UntilLobby();
        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        Click($"Guest{ada}");
        UntilLobby();
        Assert.Equal(ada, User.UserID);

        // After Ada's account has been deleted, only one guest is left, and the game doesn't ask any more.
        AskToBeDeleted();
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * DAY}}}""");
        StartGame();
        Click("PlayAsGuestButton");
        UntilLobby();
        Assert.Equal(cy, User.UserID);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_players_files_are_removed_with_the_deleted_account_but_stay_if_the_deletion_is_cancelled(bool comesBack)
    {
        StartGame();
        SignIn();
        var (id, services) = (User.UserID, Path.Combine(Host.DataFolder, "services"));
        SaveAndLoadProxy.Instance.Save("draftPrivate17", "Dear Bo,");
        Directory.CreateDirectory(services);
        File.WriteAllText(Path.Combine(services, "service.log"), "{}");
        AskToBeDeleted();
        if (comesBack)
        {
            Click("PlayAsGuestButton");
            Click("CancelDeletionButton");
            UntilLobby();
        }
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{31 * DAY}}}""");
        StartGame();
        if (comesBack) UntilLobby();
        else Until(() => Reachable("PlayAsGuestButton") is not null, "the log-in", 30);
        Assert.Equal(comesBack, SaveAndLoadProxy.Instance.Plain.Keys.Any(key => key.EndsWith($"_{id}", StringComparison.Ordinal)));
        Assert.Equal(comesBack, SaveAndLoadProxy.Instance.Plain.Has($"draftPrivate17_{id}"));
        Assert.Equal(comesBack, File.Exists(Path.Combine(services, "service.log")));
    }

    private void Register()
    {
        Click("GDPR_ACCEPT_ALL");
        SignUp(EMAIL, OWN);
        UntilLobby();
        LearnPlaces();
    }

    /// <summary>Presses the button that lets a new guest in, and returns the guest's number.</summary>
    private long BeginAsGuest(string button)
    {
        Click(button);
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        return User.UserID;
    }

    private void AskToBeDeleted()
    {
        AccountDeletionManager.StartDeletionProcess();
        Click("YesButton");
        Click("YesButton");
        Fill("WordToVerify", "DELETE");
        Click("ConfirmButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<FarewellPopup>(), "the farewell", 30);
        Click("OkButton");
    }

    private static string AskForLetter() => Post(("email", EMAIL));

    private static string Post(params (string Key, string Value)[] fields)
    {
        var page = EmailAccountManager.PasswordPage;
        return Neighbour.Finish(async () =>
        {
            using var browser = new HttpClient();
            using var form = new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Key, field.Value)));
            return await (await browser.PostAsync(page, form)).Content.ReadAsStringAsync();
        });
    }
}
