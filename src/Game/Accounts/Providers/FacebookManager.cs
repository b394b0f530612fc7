using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Accounts.Providers;

/// <summary>
/// Connects the game to the social network: starts it, logs in with the permissions that the game needs, and finds friends who play, too.
/// Every step can be repeated after a failure.
/// </summary>
public sealed class FacebookManager : Singleton<FacebookManager>
{
    private const string FACEBOOK_GET_FRIENDS_QUERY = "/me/friends?fields=first_name,last_name,picture,installed&limit=1000";
    private const string FACEBOOK_GET_PERMISSIONS_QUERY = "/me/permissions";
    private const float LONGEST_START = 7, LONGEST_WAIT = 10;

    private static readonly (string Permission, bool IsRequired)[] m_Permissions = [("user_friends", false), ("public_profile", true), ("email", false)];

    private readonly Busy m_Starting = new();
    private IReadOnlyList<ProviderFriend>? m_Friends;

    /// <summary>Null if the social network isn't available on this system.</summary>
    public ISocialNetwork? Network { get; set; }

    public bool IsReady => !m_Starting.IsOn && Network is { IsInitialized: true };

    /// <summary>Starts the network's program, unless it is starting already. If it doesn't start, the log-in has failed.</summary>
    public async void Init()
    {
        if (Network is not { } network) return;
        APIManager.LeaveBreadcrumb("FacebookManager; Init");
        if (m_Starting.IsOn) return;
        await m_Starting.During(() => Start(network));
        if (IsDestroyed) return;
        if (IsReady) FacebookEvents.OnInitSuccessful.Raise();
        else FacebookEvents.OnLoginFailed.Raise("The social network doesn't start.");
    }

    private async Task Start(ISocialNetwork network)
    {
        try
        {
            if (!network.IsInitialized) network.Initialize();
            var latest = Stage.Current.Time.Real + LONGEST_START;
            await Waits.WaitUntil(() => network.IsInitialized || Stage.Current.Time.Real > latest, DestroyToken);
            if (!network.IsInitialized) Log.Warning("The social network doesn't start.");
            else network.ActivateApp();
        }
        catch (Exception fault)
        {
            Log.Error("The social network can't start.", fault);
        }
    }

    /// <summary>Logs the player in. Asks again until they have given the permissions that the game needs, or cancel.</summary>
    public void Login()
    {
        if (Network is not { } network) FacebookEvents.OnLoginFailed.Raise("There is no social network here.");
        else if (network.IsLoggedIn) CheckPermissions();
        else LogIn(network);
    }

    public void Logout()
    {
        m_Friends = null;
        if (Network is { IsLoggedIn: true } network) network.LogOut();
    }

    /// <summary>
    /// Returns the player's friends in the network who have the game. The list is only requested once. After a failure it is empty, and the
    /// next call repeats the request.
    /// </summary>
    public async Task<IReadOnlyList<ProviderFriend>> GetFacebookFriendsList()
    {
        if (m_Friends is null && await Ask(FACEBOOK_GET_FRIENDS_QUERY) is { } answer && answer.Has("data"))
            m_Friends =
            [
                .. answer.Objects("data").Where(static friend => friend.Has("installed")).Select(static friend => new ProviderFriend
                {
                    Id = friend.Text("id"),
                }),
            ];
        return m_Friends ?? [];
    }

    /// <summary>Lets the player invite friends in the network. A player who isn't logged in there does that first.</summary>
    public async Task InviteFriends()
    {
        if (Network is not { IsInitialized: true, IsLoggedIn: true } && await FacebookAuthentication.Instance.Authenticate() is null) return;
        Network?.Invite(Text.Key("INVITE_FRIENDS").Value, Text.Key("FACEBOOK_INVITE_FRIENDS_MESSAGE").Value);
    }

    protected override void OnCreate()
    {
        // The network starts with the game, so that it knows early whether it may track the player. It may still be starting at the log-in.
        Hear(GameEvents.OnConfigLoaded, Init);
        Hear(FacebookEvents.OnInitSuccessful, PassConsent);
        Hear(AuthenticationEvents.LogInComplete, PassConsent);
        Hear(GameEvents.OnLoggedOut, Logout);
    }

    private void PassConsent()
    {
        if (IsReady) Network!.SetTracking(ConsentManager.Instance.ToConsent().Segmentation);
    }

    private void LogIn(ISocialNetwork network)
    {
        try
        {
            network.LogIn([.. m_Permissions.Select(static asked => asked.Permission)], OnLoginWithReadPermissionsCompleted);
        }
        catch (Exception fault)
        {
            Log.Warning($"The social network can't log in: {fault.Message}");
            FacebookEvents.OnLoginFailed.Raise("The social network can't log in.");
        }
    }

    private void OnLoginWithReadPermissionsCompleted(SocialLogin result)
    {
        if (result.Error is { } error) FacebookEvents.OnLoginFailed.Raise(error);
        else if (result.IsCancelled || Network is not { IsLoggedIn: true }) FacebookEvents.OnLoginFailed.Raise("Error: Login cancelled by user.");
        else CheckPermissions();
    }

    private async void CheckPermissions()
    {
        var answer = await Ask(FACEBOOK_GET_PERMISSIONS_QUERY);
        if (IsDestroyed || Network is not { } network) return;
        if (HasPermissions(answer)) FacebookEvents.OnLoginSuccessful.Raise();
        else LogIn(network);
    }

    /// <summary>Requests data from the network. Returns null if that fails, or if nothing readable comes in time.</summary>
    private async Task<JsonElement?> Ask(string query)
    {
        var asked = new TaskCompletionSource<string?>();
        try
        {
            Network?.Request(query, reply => asked.TrySetResult(reply));
        }
        catch (Exception fault)
        {
            Log.Warning($"The social network can't be asked: {fault.Message}");
            return null;
        }
        await Task.WhenAny(asked.Task, Waits.WaitForSeconds(LONGEST_WAIT, DestroyToken));
        return asked.Task.IsCompleted ? Parse(await asked.Task) : null;
    }

    private static bool HasPermissions(JsonElement? reply)
    {
        if (reply is not { } answer) return false;
        if (answer.Has("error"))
        {
            var error = answer.Member("error");
            Log.Warning($"The social network refuses: {error.Text("message")}, {error.Text("type")} {error.Int("code")}.{error.Int("error_subcode")}");
            return false;
        }
        return m_Permissions.Where(static asked => asked.IsRequired).All(asked =>
            answer.Objects("data").LastOrDefault(data => data.Text("permission") == asked.Permission) is { ValueKind: JsonValueKind.Object } data
            && data.Text("status") != "declined");
    }

    private static JsonElement? Parse(string? reply)
    {
        try
        {
            return reply is null ? null : JsonText.Parse(reply);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
