using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>Signs in, and makes a new account for a secret that the server doesn't know.</summary>
public sealed class LogIn : HttpRequest<LoggedIn>
{
    /// <summary>What clients of other stores know; this one has nothing to say there.</summary>
    private static readonly string[] m_Empty = ["link", "appsflyerId", "sdkVersion", "gaid"];

    /// <summary>The player's own secret.</summary>
    public string ProviderToken = "";
    public string Provider = "";

    /// <summary>The player has pressed for it: a device whose guest has signed the book since gets a new guest.</summary>
    public bool BeginsAnew;
    public bool BindAccount;

    /// <summary>The player has written his password just now. What a device remembers says nothing of who sits before it.</summary>
    public bool IsWritten;

    /// <summary>Where notices reach the player's device; empty when they don't.</summary>
    public string PushDeviceId = "";

    /// <summary>What else a provider has to say of the player.</summary>
    public string ExtraData = "";

    /// <summary>The player's friends at the provider, who play too. Null for providers without friends.</summary>
    public IReadOnlyList<ProviderFriend>? Friends;

    /// <summary>Where the player lives by the settings of his machine, as two small letters; empty when they don't tell.</summary>
    public string Country = "";
    public string Language = "";
    public string SystemVersion = "";
    public string GameVersion = "";

    /// <summary>Minutes by which the player's clock is ahead of UTC: his days end at his own midnight.</summary>
    public int UtcOffset;
    public Consent? Consent;

    public override string Path => "user/do-account-authentication";
    public override Delivery Delivery { get; } = new() { RetriesAfterTimeOut = 3 };

    protected override void Fields(JsonKeys keys)
    {
        ProviderToken = keys.Text("providerToken", ProviderToken);
        Provider = keys.Text("provider", Provider);
        BeginsAnew = keys.Bool("beginsAnew", BeginsAnew, unless: false);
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

    /// <summary>From where the player plays today, if the server tells.</summary>
    public string SessionCountry = "";

    /// <summary>The player has asked for the end of his account, and has to take that back before he can play.</summary>
    public bool AccountDeletionPending;

    /// <summary>Server seconds at which it ends; 0 when the server doesn't tell.</summary>
    public long DeletedAt;

    /// <summary>Server seconds at which somebody has asked for a new password to this account; 0 when nobody has, or its owner knows.</summary>
    public long PasswordAskedAt;

    /// <summary>Ways to log in that have been connected to the account. Null keeps those that are known.</summary>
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
