using System.Text;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Consent;
using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Friends;
using Quillfern.Game.Members;
using Quillfern.Game.Tests.Accounts;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Villagers;

namespace Quillfern.Game.Tests.Members;

public sealed class AccountTests : GameTest
{
    private const string EMAIL = "thistledown@example.org";
    private const string PASSWORD = "green lanterns";

    [Fact]
    public void A_guest_who_signs_the_book_is_the_same_player_after_a_restart_and_on_another_computer()
    {
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"account","userId":{{User.UserID}},"chips":77777}""");
        var id = User.UserID;
        using var bo = new Neighbour(Server);
        Befriend(bo);
        ConnectAsGuest();
        Assert.Equal(id, User.UserID);
        Until(() => Shows($"Your name is in the guest book: {EMAIL}."), "the letter", 30);
        Assert.Equal((87_777, 77_777), (Wallet.Instance.Chips, Wallet.Instance.ShownChips));
        Click("ThankYouButton");
        Until(static () => Wallet.Instance.ShownChips == Wallet.Instance.Chips, "the gift in the purse", 10);
        Assert.False(ConnectProviderManager.Instance.IsGuestAccount);

        StartGame(elsewhere: true);
        LogIn();
        Assert.Equal((id, 87_777), (User.UserID, User.Chips));
        Assert.Equal([bo.Id], FriendsManager.Instance.GetFriendList().Select(static friend => friend.UserId));
        StartGame();
        UntilLobby();
        Assert.Equal(id, User.UserID);
        AssertNothingIsInClear();

        Session.Instance.Logout();
        Click("EmailLoginButton");
        Until(static () => PopupManager.Instance.IsPopupOpen<EmailLoginPopup>(), "the guest book", 30);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void If_the_stored_password_is_refused_the_address_is_already_filled_in(bool isRight)
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Register();
        UntilLobby();
        var (id, storage) = (User.UserID, new ProtectedStorage(Stage.Host.DataFolder, "emailCredentialsSaveKey"));
        if (!isRight) storage.Save(new EmailCredentials(EMAIL, "an older one").Token);
        using var somebody = new Neighbour(Server);
        somebody.Player.Device = UserManager.Instance.DeviceID;
        for (var i = 0; isRight && i < 12; i++)
        {
            // After each wrong password, the server makes this device wait longer before the next try. The last of these pauses isn't
            // over when the game starts.
            Server.Switch("""{"switch":"clock","forwardSeconds":400}""");
            Neighbour.Finish(() => somebody.Player.Ask(
                new ConnectAccount().Path, new() { ["newProvider"] = EmailCredentials.PROVIDER, ["newProviderToken"] = $"{EMAIL}:guess {i}" }));
        }

        StartGame();
        Until(static () => PopupManager.Instance.IsPopupOpen<EmailLoginPopup>(), "the guest book", 30);
        Assert.Equal(EMAIL, Stage.Root.Find<FormField>().Single(static field => field.Name == "Email").Value);
        Assert.Equal(isRight, storage.Load().Length > 0);
        var password = Stage.Root.Find<FormField>().Single(static field => field.Name == "Password");
        Assert.True(password.IsWrong);
        PassTime(3600);
        if (isRight)
        {
            Until(() => !password.IsWrong, "the end of the pause", 3);
            StartGame();
        }
        else
        {
            Fill("Password", PASSWORD);
            Click("SendButton");
        }
        UntilLobby();
        Assert.Equal(id, User.UserID);
    }

    /// <summary>After a log-out, a message about the last player may still arrive, or the next player takes more than a minute to log in.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_takes_over_the_computer_finds_their_own_purse_whatever_is_told_of_the_last_player_meanwhile(bool isLate)
    {
        StartGame();
        SignIn();
        for (var i = 0; i < 30; i++) Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"type":"chips","value":1000}""");
        Session.Instance.Logout();
        if (isLate) Wallet.Instance.Apply(new Balance(777_777, 77, 1000));
        Until(() => Reachable("EmailRegisterButton") is not null, "the log-in", 30);
        if (!isLate) Wait(80);
        Register();
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.Equal(Server.Ask(game => game.Purse.Of((int)User.UserID).Chips), Wallet.Instance.Chips);
    }

    /// <summary>
    /// A board or a table that closes queues a popup with the results that the player hasn't seen yet. After a log-out, nobody may see it.
    /// </summary>
    [Fact]
    public void Popups_that_the_last_player_has_not_seen_are_not_shown_to_the_next_one()
    {
        StartGame();
        SignIn();
        Stage.Scenes.Root!.Add(new HandsOn());
        Session.Instance.Logout();
        Register();
        Click("GDPR_ACCEPT_ALL");
        List<BasePopup> told = [];
        PopupEvents.OnPopupOpened.Add(told.Add);
        UntilLobby();
        PutNewsAway();
        PopupEvents.OnPopupOpened.Remove(told.Add);
        Assert.DoesNotContain(told, static popup => popup is MessagePopup);
    }

    /// <summary>When a log-out ends the request for the first of two tables, the one for the second must not be sent any more.</summary>
    [Fact]
    public void Tables_that_the_last_player_was_joining_do_not_open_for_the_next_one()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch("""{"switch":"hold","path":"poker/play-game","times":1}""");
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        TableStarter.Instance.StartTournament(new TournamentRequest(table, 5_000));
        Until(() => SceneName == SceneNames.POKER_SCENE, "the table scene", 10);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, 5_000));
        Wait(1);
        Session.Instance.Logout();
        Register();
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.False(GamesController.Instance.IsPlaying);
    }

    private sealed class HandsOn : Node
    {
        protected override void OnDestroy() => PopupManager.Instance.EnqueuePopup(new MessagePopupParams { Title = "Your prize", Message = "5,000" });
    }

    /// <summary>On a slow connection, the player closes the window and types again before the first answer arrives.</summary>
    [Theory]
    [InlineData(true, PASSWORD, "another one")]
    [InlineData(true, "another one", PASSWORD)]
    [InlineData(false, PASSWORD, "another one")]
    public void The_device_remembers_only_what_the_player_has_logged_in_with(bool isGuest, string first, string second)
    {
        StartGame();
        if (isGuest) SignIn();
        else Click("GDPR_ACCEPT_ALL");
        var signed = ExternalCommunicationManager.Instance.Ask(new CreateEmailAccount { Email = EMAIL, Password = PASSWORD });
        Until(() => signed.IsCompleted, "the account", 30);
        ConnectAccountManager.Instance.Login(EMAIL, first);
        ConnectAccountManager.Instance.Login(EMAIL, second);
        if (isGuest) Until(() => SceneName == SceneNames.START_SCENE, "the restart", 30);
        UntilLobby();
        Assert.Equal(new EmailCredentials(EMAIL, PASSWORD), EmailCredentials.Read(EmailAccountManager.StoredToken));
    }

    /// <summary>
    /// The page for new accounts refuses an address that has one, whatever the password is. The player then turns to the page for the log-in,
    /// where the address is already filled in.
    /// </summary>
    [Theory]
    [InlineData("EmailLoginButton", "doesn't match the address")]
    [InlineData("EmailRegisterButton", "This address already has an account.")]
    public void Players_can_register_at_the_first_start_and_read_why_a_password_is_refused(string page, string refusal)
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Click("EmailRegisterButton");
        Fill("Email", EMAIL);
        Click("SendButton");
        Until(() => Shows("Please enter a password."), "what is missing", 30);
        Fill("Password", "short");
        Click("SendButton");
        Until(() => Shows("at least eight characters."), "the reason", 30);
        Fill("Password", PASSWORD);
        Click("SendButton");
        UntilLobby();
        var id = User.UserID;

        StartGame(elsewhere: true);
        Click("GDPR_ACCEPT_ALL");
        Click(page);
        Fill("Email", EMAIL);
        Fill("Password", "another one");
        Click("SendButton");
        Until(() => Shows(refusal), "the reason", 30);
        if (page == "EmailRegisterButton")
        {
            Fill("Password", PASSWORD);
            Click("SendButton");
            Until(() => Reachable("SendButton") is not null && Shows(refusal), "the same reason", 30);
            Click("TurnButton");
        }
        Fill("Password", PASSWORD);
        Click("SendButton");
        UntilLobby();
        Assert.Equal(id, User.UserID);
    }

    [Theory]
    [InlineData("later")]
    [InlineData(AccountConnected.CHOOSE_PROFILE)]
    public void After_an_answer_that_the_game_can_not_use_the_player_tries_again(string result)
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show(new EmailRegistration(EMAIL));
        Fill("Password", PASSWORD);
        Server.Switch($$"""{"switch":"answer","path":"user/connect-account-provider","times":1,"set":{"/result":"{{result}}"} }""");
        Click("SendButton");
        Until(() => Shows("Please try again."), "the reason", 30);
        // The account exists now, so the player logs in with it.
        Click("TurnButton");
        Fill("Password", PASSWORD);
        Click("SendButton");
        Until(() => Shows($"Your name is in the guest book: {EMAIL}."), "the letter", 60);
    }

    [Fact]
    public void A_player_who_has_closed_the_guest_book_too_early_still_reads_that_the_password_was_wrong()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        var signed = ExternalCommunicationManager.Instance.Ask(new CreateEmailAccount { Email = EMAIL, Password = PASSWORD });
        Until(() => signed.IsCompleted, "the account", 30);
        Click("EmailLoginButton");
        Fill("Email", EMAIL);
        Fill("Password", "another one");
        Server.Switch("""{"switch":"hold","path":"user/do-account-authentication","times":1}""");
        Click("SendButton");
        Click("CloseButton");
        Server.Switch("""{"switch":"release","path":"user/do-account-authentication"}""");
        Until(() => Shows("doesn't match the address"), "the reason", 30);
        Fill("Password", PASSWORD);
        Click("SendButton");
        UntilLobby();
    }

    [Fact]
    public void A_player_without_a_browser_sees_the_address_of_the_password_page_above_the_guest_book()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        DataPairManager.Instance.Init([KeyValuePair.Create("URL_FORGOT_PASSWORD", "gopher://password")]);
        Click("EmailLoginButton");
        Click("ForgotPasswordButton");
        Wait(1);
        Assert.IsType<ErrorMessagePopup>(PopupManager.Instance.Top);
        Click("OkButton");
        Click("BackButton");
    }

    [Fact]
    public void A_player_whose_account_is_closed_hears_that_and_nothing_of_a_silent_server()
    {
        Server.Switch("""{"switch":"error","path":"user/do-account-authentication","messageCode":403,"message":"This account is locked."}""");
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Register();
        Until(() => Shows("This account is closed"), "the reason", 30);
        Click("OkButton");
        Assert.Contains("help.html", Host.Opened.Single(), StringComparison.Ordinal);
        Click("CloseButton");
        Until(() => Reachable("SendButton") is not null, "the book, which can be written in again", 30);
        Assert.False(ShowsKey("EMAIL_CALLING_AUTH_SERVER_FAILED"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(false, true)]
    public void A_player_whose_address_has_an_account_already_chooses_one_and_comes_back_as_that_player(bool staysGuest, bool isUnanswered = false)
    {
        StartGame();
        SignIn();
        var old = User.UserID;
        ConnectAsGuest();
        StartGame(elsewhere: true);
        SignIn();
        var guest = User.UserID;
        Assert.NotEqual(old, guest);

        PopupManager.Instance.Show<ConnectAccountPopup>();
        Click("EmailButton");
        Click("TurnButton");
        Fill("Email", EMAIL);
        Fill("Password", PASSWORD);
        Click("SendButton");
        Click($"Profile{(staysGuest ? old : guest)}");
        Click($"Profile{(staysGuest ? guest : old)}");
        if (isUnanswered) Server.Switch("""{"switch":"error","path":"user/choose-profile","status":503}""");
        Click("SelectButton");
        if (isUnanswered) Click("RestartButton");
        Until(() => SceneName == SceneNames.START_SCENE, "the restart", 30);
        if (!staysGuest) Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.Equal(staysGuest ? guest : old, User.UserID);
        if (staysGuest) Until(() => Shows("A gift for you"), "the gift for his first address", 30);

        // The account that wasn't chosen now belongs to this computer's guest, as the window said.
        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        if (staysGuest) Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        Assert.Equal(staysGuest ? old : guest, User.UserID);
    }

    [Fact]
    public void A_guest_who_has_connected_an_address_must_log_in_with_it_and_a_new_guest_begins_only_on_request()
    {
        StartGame();
        SignIn();
        var signed = User.UserID;
        ConnectAsGuest();
        // The device still logs in as its guest. This happens if the server has connected the address, but its answer was lost.
        LoginProvider.Guest.Remember();
        StartGame();
        Until(() => Shows("Your purse now opens with your e-mail address"), "how it opens", 30);
        Assert.Equal(-1, User.UserID);
        Click("OkButton");
        Click("PlayAsGuestButton");
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        var next = User.UserID;
        Assert.NotEqual(signed, next);
        StartGame();
        UntilLobby();
        Assert.Equal(next, User.UserID);
    }

    [Fact]
    public void A_player_whose_password_can_not_be_stored_can_play_and_is_asked_for_it_at_the_next_start()
    {
        StartGame();
        Click("GDPR_ACCEPT_ALL");
        Directory.CreateDirectory(Path.Combine(Host.DataFolder, "emailCredentialsSaveKey.secret.new"));
        Register();
        UntilLobby();
        var id = User.UserID;
        StartGame();
        Until(static () => PopupManager.Instance.IsPopupOpen<EmailLoginPopup>(), "the guest book", 30);
        Fill("Email", EMAIL);
        Fill("Password", PASSWORD);
        Click("SendButton");
        UntilLobby();
        Assert.Equal(id, User.UserID);
    }

    [Fact]
    public void Two_players_of_one_computer_keep_their_own_language_music_and_consent()
    {
        StartGame();
        Click("GDPR_OTHER_OPTIONS");
        Click("GDPR_SAVE_AND_CLOSE");
        Click("PlayAsGuestButton");
        UntilLobby();
        var ada = User.UserID;
        LanguageManager.Instance.UpdateLanguage("German");
        SoundManager.Instance.MusicEnabled = false;

        Session.Instance.Logout();
        Register();
        Click("GDPR_ACCEPT_ALL");
        UntilLobby();
        var bea = User.UserID;
        Assert.Equal((ConsentChoice.All, true), (ConsentManager.Instance.Choice, SoundManager.Instance.MusicEnabled));
        LanguageManager.Instance.UpdateLanguage("French");

        Session.Instance.Logout();
        Click("PlayAsGuestButton");
        UntilLobby();
        Assert.Equal((ada, "German", false), (User.UserID, LanguageManager.Instance.CurrentLanguage, SoundManager.Instance.MusicEnabled));
        Assert.Equal(new ConsentChoice(false, false, false, false, false), ConsentManager.Instance.Choice);
        Assert.Equal((false, true), (Allows(ada), Allows(bea)));

        bool Allows(long player) =>
            Server.Ask(server => server.Database.Number($"SELECT consent LIKE '%\"remarketing\":true%' FROM account WHERE id = {player}")) == 1;
    }

    [Fact]
    public void A_new_name_is_everywhere_and_the_next_one_has_to_wait()
    {
        StartGame();
        SignIn();
        PopupManager.Instance.Show<ChangeNamePopup>();
        Fill("NewName", Villager.All[0].Name);
        Click("ChangeButton");
        Until(() => ShowsKey("NAME_NOT_ALLOWED_MESSAGE"), "the refusal", 30);
        Fill("NewName", "Lady Thistle");
        Assert.False(ShowsKey("NAME_NOT_ALLOWED_MESSAGE"));
        Server.Switch("""{"switch":"hold","path":"user/change-character"}""");
        Click("ChangeButton");
        Click("CloseButton");
        Server.Switch("""{"switch":"release","path":"user/change-character"}""");
        Until(() => Shows("From now on you are Lady Thistle."), "the new name", 30);
        Click("OkButton");
        Assert.Equal("Lady Thistle", User.Name);
        PopupManager.Instance.Show<ChangeNamePopup>();
        Assert.Equal("", Stage.Root.Find("NewName")!.Find<TextField>().Single().Value);
        Until(() => Shows("A new plate can be made in"), "the time left", 30);
        StartGame();
        UntilLobby();
        Assert.Equal("Lady Thistle", User.Name);
    }

    [Fact]
    public void A_player_who_connects_the_social_network_logs_in_by_it_from_then_on_and_a_log_out_leaves_it_too()
    {
        StartGame();
        SignIn();
        var network = new ProviderTests.Network { Permissions = { ProviderTests.GRANTED } };
        FacebookManager.Instance.Network = network;
        // Our own server has no service that could check such a token, so the test replaces its answer.
        Server.Switch("""
            {"switch":"answer","path":"user/connect-account-provider","remove":["/messageCode","/code"],
             "set":{"/cmd":"ConnectAccountProvider","/provider":"facebook","/result":"connected","/chips":5000}}
            """);
        PopupManager.Instance.Show<SettingsPopup>();
        Click("CONNECT_FACEBOOK");
        Until(static () => Session.Instance.LoginType == LoginType.Facebook, "the log-in of the next start", 30);
        Assert.True(network.IsLoggedIn);
        Assert.Equal(("", 5_000), ConnectProviderManager.Instance.JustSigned is { } signed ? (signed.Email, signed.Chips) : default);
        Session.Instance.Logout();
        Assert.False(network.IsLoggedIn);
    }

    private void Befriend(Neighbour neighbour)
    {
        var code = Neighbour.Finish(() => neighbour.Player.Ask("config/get-game-data")).Member("user").Text("referrerKey");
        var asked = ExternalCommunicationManager.Instance.Ask(new SendFriendRequest { Code = code });
        Until(() => asked.IsCompleted, "the request", 10);
        var letter = neighbour.Ask(new GetNotifications()).Notifications.Single(static letter => letter.Type == FriendNotices.REQUEST);
        Assert.True(neighbour.Ask(new AcceptRequest { Id = letter.Id }).IsDone);
    }

    private void ConnectAsGuest()
    {
        PopupManager.Instance.Show<ConnectAccountPopup>();
        Click("EmailButton");
        Fill("Email", EMAIL);
        Fill("Password", PASSWORD);
        Click("SendButton");
        Until(() => SceneName == SceneNames.START_SCENE, "the restart", 30);
        UntilLobby();
    }

    private void Register() => SignUp(EMAIL, PASSWORD);

    private void LogIn()
    {
        Click("GDPR_ACCEPT_ALL");
        Click("EmailLoginButton");
        Fill("Email", EMAIL);
        Fill("Password", PASSWORD);
        Click("SendButton");
        UntilLobby();
    }

    /// <summary>Checks that game and server have written no secret in clear text. The server does know the address.</summary>
    private void AssertNothingIsInClear()
    {
        string[] files = [.. Directory.GetFiles(Host.DataFolder), .. Directory.GetFiles(Server.Folder)];
        // A file that is being written gets its own name at any moment.
        foreach (var file in files.Where(static file => !file.EndsWith(".new", StringComparison.Ordinal)))
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            using var reader = new StreamReader(stream, Encoding.Latin1);
            var text = reader.ReadToEnd();
            Assert.DoesNotContain(PASSWORD, text, StringComparison.Ordinal);
            Assert.DoesNotContain(User.Token, text, StringComparison.Ordinal);
            if (!file.Contains("server.db", StringComparison.Ordinal)) Assert.DoesNotContain(EMAIL, text, StringComparison.Ordinal);
        }
    }
}
