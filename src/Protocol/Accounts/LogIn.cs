using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>Logs in, or makes a new account if the server doesn't know the secret.</summary>
public sealed class LogIn : HttpRequest<LoggedIn>
{
    /// <summary>Fields that only other platforms fill.</summary>
    private static readonly string[] m_Empty = ["link", "appsflyerId", "sdkVersion", "gaid"];

    /// <summary>The secret that proves who the player is. For an e-mail account: address, colon, password.</summary>
    public string ProviderToken = "";
    public string Provider = "";

    /// <summary>
    /// Whether the player has pressed "Play as guest". If this device's guest has connected an e-mail address since, the log-in then makes
    /// a new guest.
    /// </summary>
    public bool StartsOver;
    public bool BindAccount;

    /// <summary>
    /// Whether the player has just typed the password. A password that the device remembers doesn't say who sits in front of it.
    /// </summary>
    public bool IsWritten;

    /// <summary>The address of the player's device for push messages; empty if there are none.</summary>
    public string PushDeviceId = "";

    /// <summary>Whatever else a provider knows about the player.</summary>
    public string ExtraData = "";

    /// <summary>The player's friends at the provider, who play too. Null for providers without friends.</summary>
    public IReadOnlyList<ProviderFriend>? Friends;

    /// <summary>The country where the player lives, by the settings of their machine, as two small letters; empty if unknown.</summary>
    public string Country = "";
    public string Language = "";
    public string SystemVersion = "";
    public string GameVersion = "";

    /// <summary>Minutes by which the player's clock is ahead of UTC. Their days end at their own midnight.</summary>
    public int UtcOffset;
    public Consent? Consent;

    public override string Path => "user/do-account-authentication";
    public override Delivery Delivery { get; } = new() { RetriesAfterTimeOut = 3 };

    protected override void Fields(JsonKeys keys)
    {
        ProviderToken = keys.Text("providerToken", ProviderToken);
        Provider = keys.Text("provider", Provider);
        StartsOver = keys.Bool("beginsAnew", StartsOver, unless: false);
        BindAccount = keys.Bool("bindAccount", BindAccount);
        IsWritten = keys.Bool("isWritten", IsWritten, unless: false);
        Language = keys.Text("gameLanguage", Language);
        Country = keys.Text("country", Country, unless: "");
        SystemVersion = keys.Text("osVersion", SystemVersion);
        GameVersion = keys.Text("appVersion", GameVersion);
        keys.Text("deviceType", "desktop");
        UtcOffset = keys.Int("utcOffset", UtcOffset);
        Consent = keys.Record("gdpr", Consent);
        PushDeviceId = keys.Text("pushDeviceId", PushDeviceId);
        ExtraData = keys.Text("extraData", ExtraData);
        Friends = keys.List("friends", Friends);
        foreach (var name in m_Empty) keys.Text(name, "");
    }
}

/// <summary>Who the player is, and the token that proves it from now on.</summary>
public sealed class LoggedIn : HttpResult
{
    public int UserId;
    public string Token = "";
    public bool IsNew;
    public bool NeedsTutorial;

    /// <summary>The country from which the player plays today; empty if unknown.</summary>
    public string SessionCountry = "";

    /// <summary>Whether the player has requested that the account be deleted. They can only play after taking that back.</summary>
    public bool AccountDeletionPending;

    /// <summary>When the account will be deleted, in server seconds; 0 if unknown.</summary>
    public long DeletedAt;

    /// <summary>When somebody requested a new password for this account, in server seconds; 0 if there is no such request.</summary>
    public long PasswordAskedAt;

    /// <summary>Providers that are connected to the account. Null leaves the known ones unchanged.</summary>
    public IReadOnlyList<ConnectedProvider>? Providers;

    public override string Name => "DoAccountAuthentication";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Token = keys.Text("token", Token);
        IsNew = keys.Bool("isUserNew", IsNew);
        NeedsTutorial = keys.Bool("needsTutorial", NeedsTutorial);
        SessionCountry = keys.Text("sessionCountry", SessionCountry, unless: "");
        AccountDeletionPending = keys.Bool("accountDeletionPending", AccountDeletionPending, unless: false);
        DeletedAt = keys.Long("deletedAt", DeletedAt, unless: 0);
        PasswordAskedAt = keys.Long("passwordAskedAt", PasswordAskedAt, unless: 0);
        Providers = keys.List("connectProviders", Providers);
    }

    protected override void Check()
    {
        if (UserId <= 0 || Token.Length == 0) throw new JsonException("A log-in reply names no player or no token.");
    }

    public override string ToString() => $"user {UserId}";
}

public sealed class ConnectedProvider : HttpRecord
{
    public string Name = "";

    protected override void Fields(JsonKeys keys) => Name = keys.Text("providerName", Name);
}

public sealed class ProviderFriend : HttpRecord
{
    public string Id = "";

    protected override void Fields(JsonKeys keys) => Id = keys.Text("uid", Id);
}
