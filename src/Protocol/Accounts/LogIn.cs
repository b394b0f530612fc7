using System.Text.Json;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>Logs a player in. A guest whose secret the server doesn't know gets a new account.</summary>
public sealed class LogIn : HttpRequest<LoggedIn>
{
    /// <summary>Fields that belong to a log-in, but that only other platforms fill.</summary>
    private static readonly string[] m_Empty = ["link", "gaid"];

    /// <summary>The secret that proves who the player is. For an e-mail account: address, colon, password.</summary>
    public string ProviderToken = "";

    /// <summary>
    /// Where the secret comes from: one of <see cref="ProviderNames"/>, or for a guest the name of the platform, such as "microsoft_store".
    /// </summary>
    public string Provider = "";

    /// <summary>
    /// Whether the player has pressed "Play as guest". If the guest of this device has connected an e-mail address, the server then makes a
    /// new guest instead of refusing the log-in.
    /// </summary>
    public bool StartsOver;
    public bool BindAccount;

    /// <summary>
    /// Whether the player has just typed the password. If the device has remembered it, somebody else may be using the device.
    /// </summary>
    public bool IsWritten;

    /// <summary>The address of the player's device for push messages; empty if there are none.</summary>
    public string PushDeviceId = "";

    /// <summary>The attribution service's number for the player's device; empty if there is none.</summary>
    public string AttributionId = "";
    public string AttributionVersion = "";

    /// <summary>Further data that the provider has about the player.</summary>
    public string ExtraData = "";

    /// <summary>The player's friends at the provider who also play this game. Null for providers without friends.</summary>
    public IReadOnlyList<ProviderFriend>? Friends;

    /// <summary>
    /// The country where the player lives, by the settings of their machine, as two lower-case letters; empty if unknown.
    /// </summary>
    public string Country = "";

    /// <summary>The code of the game's language, such as "de". A new player gets a name in this language.</summary>
    public string Language = "";
    public string SystemVersion = "";
    public string GameVersion = "";

    /// <summary>Minutes by which the player's clock is ahead of UTC. The server needs this to know when the player's day ends.</summary>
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
        AttributionId = keys.Text("appsflyerId", AttributionId);
        AttributionVersion = keys.Text("sdkVersion", AttributionVersion);
        ExtraData = keys.Text("extraData", ExtraData);
        Friends = keys.List("friends", Friends);
        foreach (var name in m_Empty) keys.Text(name, "");
    }
}

/// <summary>The result of a log-in: who the player is, and the token that proves this in all later requests.</summary>
public sealed class LoggedIn : HttpResult
{
    public int UserId;

    /// <summary>The token of this log-in, which replaces all earlier ones. It also opens the connections to tables.</summary>
    public string Token = "";

    /// <summary>Whether this is the player's first log-in.</summary>
    public bool IsNew;

    /// <summary>Whether the player still has to be welcomed to the game.</summary>
    public bool NeedsTutorial;

    /// <summary>The country from which the player plays today; empty if unknown.</summary>
    public string SessionCountry = "";

    /// <summary>Whether the player has requested that the account be deleted. They can only play after withdrawing this request.</summary>
    public bool AccountDeletionPending;

    /// <summary>When the account will be deleted, in server seconds; 0 if unknown.</summary>
    public long DeletedAt;

    /// <summary>When somebody requested a new password for this account, in server seconds; 0 if there is no such request.</summary>
    public long PasswordAskedAt;

    /// <summary>The chips that the player has just got for the e-mail address of their account; 0 for none. Each player gets them once.</summary>
    public long SigningGift;

    /// <summary>Providers that are connected to the account; none for a guest. Null if the providers that the game knows are still valid.</summary>
    public IReadOnlyList<ConnectedProvider>? Providers;

    public override string Name => "DoAccountAuthentication";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("userId", UserId);
        Token = keys.Text("token", Token);
        IsNew = keys.Bool("isUserNew", IsNew);
        NeedsTutorial = keys.Bool("needsTutorial", NeedsTutorial);
        SessionCountry = keys.Text("sessionCountry", SessionCountry, unless: "");
        Providers = keys.List("connectProviders", Providers);
        AccountDeletionPending = keys.Bool("accountDeletionPending", AccountDeletionPending, unless: false);
        DeletedAt = keys.Long("deletedAt", DeletedAt, unless: 0);
        PasswordAskedAt = keys.Long("passwordAskedAt", PasswordAskedAt, unless: 0);
        SigningGift = keys.Long("signingGift", SigningGift, unless: 0);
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
