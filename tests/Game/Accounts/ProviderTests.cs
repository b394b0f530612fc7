using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Providers;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Accounts;

/// <summary>Tests log-in services of other companies, whose answers are scripted.</summary>
public sealed class ProviderTests : StageTest
{
    internal const string GRANTED = """{"data":[{"permission":"public_profile","status":"granted"},{"permission":"email","status":"declined"}]}""";
    private const string DECLINED = """{"data":[{"permission":"public_profile","status":"declined"}]}""";

    private static FacebookManager Bridge => FacebookManager.Instance;

    [Fact]
    public void The_social_network_tells_who_the_player_is_and_which_friends_play_too()
    {
        var network = new Network { Permissions = { DECLINED, GRANTED } };
        Bridge.Network = network;
        var (first, second) = (FacebookAuthentication.Instance.Authenticate(), FacebookAuthentication.Instance.Authenticate());
        Until(() => first.IsCompleted, 30);
        Assert.Equal(1, network.Starts);
        Assert.Same(first, second);
        Assert.Equal(("a token of the network", "7"), (Now(first)?.Token, Assert.Single(Now(first)!.Friends!).Id));
        // The game asks again for the permission that it needs, but not for the other one.
        Assert.Equal(2, network.LogIns);
        _ = Bridge.GetFacebookFriendsList();
        Assert.Equal(1, network.FriendsAsked);
    }

    [Fact]
    public void A_network_that_never_starts_or_answers_or_a_player_who_cancels_can_be_tried_again()
    {
        var network = new Network { IsAway = true, Permissions = { GRANTED } };
        Bridge.Network = network;
        var asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.Null(Now(asked));
        network.IsAway = false;
        asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.NotNull(Now(asked));

        network = new Network { HidesFriends = true, Permissions = { GRANTED } };
        Bridge.Logout();
        Bridge.Network = network;
        asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.Empty(Now(asked)!.Friends!);

        network.LogOut();
        network.Cancels = true;
        asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.Null(Now(asked));
    }

    [Theory]
    [InlineData(NetworkFault.Throws)]
    [InlineData(NetworkFault.IsSilent)]
    public void Permissions_that_can_not_be_checked_are_asked_for_again_until_the_player_cancels(NetworkFault fault)
    {
        var network = new Network { Fault = fault, LogInsBeforeCancel = 2 };
        Bridge.Network = network;
        var asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.Null(Now(asked));
        Assert.Equal(3, network.LogIns);
        network.Fault = NetworkFault.None;
        network.Permissions.Add(GRANTED);
        network.LogInsBeforeCancel = int.MaxValue;
        asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.NotNull(Now(asked));
    }

    [Fact]
    public void A_network_whose_log_in_can_not_start_gives_the_buttons_back()
    {
        Bridge.Network = new Network { Fault = NetworkFault.CannotLogIn };
        var asked = FacebookAuthentication.Instance.Authenticate();
        Until(() => asked.IsCompleted, 30);
        Assert.Null(Now(asked));
    }

    [Fact]
    public void Players_log_in_to_the_network_before_they_invite_friends_there()
    {
        var network = new Network { Permissions = { GRANTED } };
        Bridge.Network = network;
        var invited = Bridge.InviteFriends();
        Until(() => invited.IsCompleted, 30);
        Assert.Equal((1, 1), (network.LogIns, network.Invitations));
        network.LogOut();
        network.Cancels = true;
        invited = Bridge.InviteFriends();
        Until(() => invited.IsCompleted, 30);
        Assert.Equal((2, 1), (network.LogIns, network.Invitations));
    }

    [Theory]
    [InlineData("StartScreen", "Log-in", "FacebookLoginButton AppleLoginButton")]
    [InlineData("ConnectAccountPopup", "Guest", "FacebookButton")]
    [InlineData("AvatarSelectorPopup", "Worn", "FacebookButton")]
    [InlineData("FriendListPopup", "List", "FacebookButton")]
    public void Controls_for_a_service_are_only_there_if_it_is_set_up(string exhibit, string state, string controls)
    {
        Assert.Equal("", Seen());
        Bridge.Network = new Network();
        AppleAuthentication.Instance.System = new AppleSystem();
        Assert.Equal(controls, Seen());

        string Seen()
        {
            var node = ShowExhibit(exhibit, state);
            Wait(0.6f);
            string[] names =
            [
                .. node.Find<Button>().Where(static button => button.IsActiveInTree && (button.Name.StartsWith("Facebook") || button.Name.StartsWith("Apple")))
                    .Select(static button => button.Name),
            ];
            node.DestroyNow();
            return string.Join(' ', names);
        }
    }

    [Fact]
    public void The_systems_sign_in_remembers_its_player_until_they_take_it_back()
    {
        var system = new AppleSystem();
        AppleAuthentication.Instance.System = system;
        var first = Now(AppleAuthentication.Instance.Register())!;
        Assert.Equal(("apple 1", "identity|AdaFern"), (first.Token, first.ExtraData));
        Assert.Equal(("apple 1", ""), (Now(AppleAuthentication.Instance.Login())!.Token, Now(AppleAuthentication.Instance.Login())!.ExtraData));
        SaveAndLoadProxy.Instance.Plain.Flush();
        Assert.All(Directory.GetFiles(Host.DataFolder), static file => Assert.DoesNotContain("apple 1", File.ReadAllText(file), StringComparison.Ordinal));
        system.State = AppleCredentialState.Revoked;
        Assert.Null(Now(AppleAuthentication.Instance.Login()));
        Assert.Equal("quick", Now(AppleAuthentication.Instance.Login())!.Token);
        system.State = null;
        Assert.Null(Now(AppleAuthentication.Instance.Login()));
    }

    [Theory]
    [InlineData("", "1,,3", "data", "1 3")]
    [InlineData("", "", "data", null)]
    public void The_data_of_a_web_pages_player_arrive_in_several_calls(string userToken, string friends, string extra, string? expected)
    {
        var web = WebAuthentication.Instance;
        var asked = web.Authenticate(() =>
        {
            web.SetProviderToken("page token");
            web.SetExtraData("data");
            web.SetFriendIds(friends);
            web.SetFbUserToken(userToken);
            web.StartLoginFromExternalJavascript();
        });
        Assert.Equal(("page token", extra), (Now(asked).Token, Now(asked).ExtraData));
        Assert.Equal(expected?.Replace(" ", "  ", StringComparison.Ordinal), Now(asked).Friends is not { } told
            ? null : string.Join(' ', told.Select(static friend => friend.Id)));
    }

    private static T Now<T>(Task<T> asked) => asked.IsCompletedSuccessfully ? asked.Result : throw new InvalidOperationException("There is no answer yet.");

    public enum NetworkFault
    {
        None,
        IsSilent,
        Throws,
        CannotLogIn,
    }

    internal sealed class Network : ISocialNetwork
    {
        public List<string> Permissions { get; } = [];
        public bool IsAway { get; set; }
        public bool Cancels { get; set; }
        public int LogInsBeforeCancel { get; set; } = int.MaxValue;
        public NetworkFault Fault { get; set; }
        public bool HidesFriends { get; set; }
        public int Starts { get; private set; }
        public int LogIns { get; private set; }
        public int FriendsAsked { get; private set; }
        public int Invitations { get; private set; }
        public bool IsInitialized { get; private set; }
        public bool IsLoggedIn { get; private set; }
        public string AccessToken => "a token of the network";

        public void Initialize()
        {
            Starts++;
            IsInitialized = !IsAway;
        }

        public void ActivateApp() { }

        public void LogIn(IReadOnlyList<string> permissions, Action<SocialLogin> done)
        {
            if (Fault == NetworkFault.CannotLogIn) throw new InvalidOperationException("The window can't open.");
            var isCancelled = ++LogIns > LogInsBeforeCancel || Cancels;
            IsLoggedIn = !isCancelled;
            done(new(null, isCancelled));
        }

        public void LogOut() => IsLoggedIn = false;

        public void Request(string query, Action<string?> reply)
        {
            if (Fault == NetworkFault.Throws) throw new InvalidOperationException("The request can't start.");
            if (Fault == NetworkFault.IsSilent) return;
            if (query.Contains("permissions", StringComparison.Ordinal))
            {
                var answer = Permissions[0];
                if (Permissions.Count > 1) Permissions.RemoveAt(0);
                reply(answer);
                return;
            }
            FriendsAsked++;
            if (HidesFriends) return;
            reply("""{"data":[{"id":"7","installed":true},{"id":"8"}]}""");
        }

        public void Invite(string title, string message) => Invitations++;
        public void SetTracking(bool isAllowed) { }
    }

    private sealed class AppleSystem : IAppleSignIn
    {
        public AppleCredentialState? State { get; set; } = AppleCredentialState.Authorized;

        public Task<AppleCredential> SignIn() => Task.FromResult(new AppleCredential("apple 1", "identity", "Ada Fern"));
        public Task<AppleCredential?> QuickLogin() => Task.FromResult<AppleCredential?>(new("quick"));
        public Task<AppleCredentialState> GetCredentialState(string userId) =>
            State is { } state ? Task.FromResult(state) : Task.FromException<AppleCredentialState>(new InvalidOperationException("The system doesn't answer."));
    }
}
