using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Members;

/// <summary>Makes an e-mail account. It belongs to no player until somebody logs in with it or connects it to their player.</summary>
public sealed class CreateEmailAccount : HttpRequest<EmailAccountCreated>
{
    public string Email = "";
    public string Password = "";

    public override string Path => "user/create-lb-account";

    protected override void Fields(JsonKeys keys)
    {
        Email = keys.Text("email", Email);
        Password = keys.Text("password", Password);
    }
}

public sealed class EmailAccountCreated : HttpResult
{
    public bool Success;

    /// <summary>The reason for a refusal: one of <see cref="EmailRefusals"/>.</summary>
    public string ErrorMessage = "";

    public override string Name => "CreateLbAccount";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        ErrorMessage = keys.Text("errorMessage", ErrorMessage, unless: "");
    }
}

/// <summary>
/// Sent instead of the result of <see cref="Accounts.LogIn"/>, <see cref="ConnectAccount"/> or <see cref="RestorePassword"/> if the server
/// refuses the request.
/// </summary>
public sealed class EmailLoginRefused : HttpResult
{
    public bool Success;

    /// <inheritdoc cref="EmailAccountCreated.ErrorMessage"/>
    public string ErrorMessage = "";

    /// <summary>
    /// A time that belongs to the refusal, in server seconds: when the player can try again, or since when the password is no longer valid.
    /// 0 if the refusal has no time.
    /// </summary>
    public long Time;

    /// <summary>
    /// Whether the player has typed an old password that <see cref="RestorePassword"/> can make valid again. Somebody has replaced it by
    /// using a password letter, which anybody at this computer can request.
    /// </summary>
    public bool CanTakeBack;

    public override string Name => "LumbraLoginResponse";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        ErrorMessage = keys.Text("errorMessage", ErrorMessage);
        Time = keys.Long("at", Time, unless: 0);
        CanTakeBack = keys.Bool("canTakeBack", CanTakeBack, unless: false);
    }
}

/// <summary>Makes an old password of the player valid again, and invalidates all passwords that came after it.</summary>
public sealed class RestorePassword : HttpRequest<PasswordRestored>
{
    /// <inheritdoc cref="EmailCredentials.Token"/>
    public string ProviderToken = "";

    public override string Path => "user/take-password-back";

    protected override void Fields(JsonKeys keys) => ProviderToken = keys.Text("providerToken", ProviderToken);
}

public sealed class PasswordRestored : HttpResult
{
    public bool Success;

    public override string Name => "TakePasswordBack";

    protected override void Fields(JsonKeys keys) => Success = keys.Bool("success", Success);
}

/// <summary>Adds another way to log in to the account of the player who is logged in.</summary>
public sealed class ConnectAccount : HttpRequest<AccountConnected>
{
    public string Provider = "";
    public string ProviderToken = "";

    public override string Path => "user/connect-account-provider";

    protected override void Fields(JsonKeys keys)
    {
        Provider = keys.Text("newProvider", Provider);
        ProviderToken = keys.Text("newProviderToken", ProviderToken);
    }
}

public sealed class AccountConnected : HttpResult
{
    public const string CONNECTED = "connected";

    /// <summary>
    /// The address already belongs to another player of this server. The person has to choose with which of the two players they want to go
    /// on.
    /// </summary>
    public const string CHOOSE_PROFILE = "chooseProfile";

    public string Result = "";
    public string Provider = "";

    /// <summary>The chips that the player has received for their first address.</summary>
    public long Chips;

    /// <summary>A text that the client must send back in <see cref="ChooseProfile"/>.</summary>
    public string VerificationToken = "";

    /// <summary>The player who is logged in, followed by the player to whom the address belongs.</summary>
    public IReadOnlyList<ChooseAccountData> Profiles = [];

    /// <summary>
    /// Until this time, in server seconds, somebody can reclaim the address's player with an old password. The address must therefore stay
    /// with that player, and the other player can't be chosen yet. 0 if both can be chosen.
    /// </summary>
    public long KeptUntil;

    public override string Name => "ConnectAccountProvider";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Text("result", Result);
        Provider = keys.Text("provider", Provider);
        Chips = keys.Long("chips", Chips, unless: 0);
        VerificationToken = keys.Text("verificationToken", VerificationToken, unless: "");
        Profiles = keys.List("userObjects", Profiles);
        KeptUntil = keys.Long("keptUntil", KeptUntil, unless: 0);
    }
}

/// <summary>One of the two players between whom a person has to choose.</summary>
public sealed class ChooseAccountData : HttpRecord
{
    public int UserID;
    public string NickName = "";
    public long Chips;
    public int Level;

    /// <summary>When the player last logged in, in server seconds.</summary>
    public double LastTimePlayed;
    public string AvatarURL = "";
    public int AvatarID = -1;

    protected override void Fields(JsonKeys keys)
    {
        UserID = keys.Int("userId", UserID);
        NickName = keys.Name("nickname", NickName);
        Chips = keys.Long("chips", Chips);
        Level = keys.Int("level", Level);
        LastTimePlayed = keys.Double("updatedAt", LastTimePlayed);
        AvatarURL = keys.Text("avatar", AvatarURL);
        keys.Inside("looks", looks => AvatarID = looks.Int("avatarId", AvatarID));
        AvatarURL = Portraits.AddressOf(AvatarURL, AvatarID);
    }
}

/// <summary>Chooses one of the two players of <see cref="AccountConnected.Profiles"/>.</summary>
public sealed class ChooseProfile : HttpRequest<ProfileChosen>
{
    public int UserId;
    public string VerificationToken = "";

    public override string Path => "user/choose-profile";

    protected override void Fields(JsonKeys keys)
    {
        UserId = keys.Int("chosenUserId", UserId);
        VerificationToken = keys.Text("verificationToken", VerificationToken);
    }
}

public sealed class ProfileChosen : HttpResult
{
    public bool Result;
    public int UserId;

    /// <summary>The chips that the player has received for their first address; 0 if they have chosen the address's own player.</summary>
    public long Chips;

    public override string Name => "ChooseProfile";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Bool("result", Result);
        UserId = keys.Int("userId", UserId);
        Chips = keys.Long("chips", Chips, unless: 0);
    }
}
