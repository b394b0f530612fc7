using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Makes an e-mail account. It belongs to nobody until a player logs in with it or connects it.</summary>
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

    /// <summary>One of <see cref="EmailRefusals"/>.</summary>
    public string ErrorMessage = "";

    public override string Name => "CreateLbAccount";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Bool("success", Success);
        ErrorMessage = keys.Text("errorMessage", ErrorMessage, unless: "");
    }
}

/// <summary>Comes in place of the result of a log-in or a connection when what should prove the player doesn't open anything.</summary>
public sealed class EmailLoginRefused : HttpResult
{
    public bool Success;

    /// <inheritdoc cref="EmailAccountCreated.ErrorMessage"/>
    public string ErrorMessage = "";

    /// <summary>Server seconds that belong to the reason: when the next try is taken, or since when it has been so. 0 where there are none.</summary>
    public long Time;

    /// <summary>The player has written the password that was his own before somebody chose another one by letter: <see cref="TakePasswordBack"/>.</summary>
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

/// <summary>Makes the password that the player has written the only one again, in place of what somebody has chosen by letter since.</summary>
public sealed class TakePasswordBack : HttpRequest<PasswordTakenBack>
{
    /// <inheritdoc cref="EmailCredentials.Token"/>
    public string ProviderToken = "";

    public override string Path => "user/take-password-back";

    protected override void Fields(JsonKeys keys) => ProviderToken = keys.Text("providerToken", ProviderToken);
}

public sealed class PasswordTakenBack : HttpResult
{
    public bool Success;

    public override string Name => "TakePasswordBack";

    protected override void Fields(JsonKeys keys) => Success = keys.Bool("success", Success);
}

/// <summary>Gives the signed-in player one more way to log in.</summary>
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

    /// <summary>Somebody plays with the address already: the player says which of the two he wants to be.</summary>
    public const string CHOOSE_PROFILE = "chooseProfile";

    public string Result = "";
    public string Provider = "";

    /// <summary>The gift for the player's first address, already in his bank.</summary>
    public long Chips;

    /// <summary>Goes with the choice.</summary>
    public string VerificationToken = "";

    /// <summary>The signed-in player, then the other one.</summary>
    public IReadOnlyList<ChooseAccountData> Profiles = [];

    /// <summary>
    /// Until when the address keeps its purse, in server seconds: an old password can still reclaim it. 0 if the player can choose either purse.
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

/// <summary>A player as he is told apart from another one of the same person.</summary>
public sealed class ChooseAccountData : HttpRecord
{
    public int UserID;
    public string NickName = "";
    public long Chips;
    public int Level;

    /// <summary>Server seconds.</summary>
    public double LastTimePlayed;
    public string AvatarURL = "";
    public int AvatarID;

    protected override void Fields(JsonKeys keys)
    {
        UserID = keys.Int("userId", UserID);
        NickName = keys.Text("nickname", NickName);
        Chips = keys.Long("chips", Chips);
        Level = keys.Int("level", Level);
        LastTimePlayed = keys.Double("updatedAt", LastTimePlayed);
        AvatarURL = keys.Text("avatar", AvatarURL);
        keys.Inside("looks", looks => AvatarID = looks.Int("avatarId", AvatarID));
    }
}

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

    /// <inheritdoc cref="AccountConnected.Chips"/>
    public long Chips;

    public override string Name => "ChooseProfile";

    protected override void Fields(JsonKeys keys)
    {
        Result = keys.Bool("result", Result);
        UserId = keys.Int("userId", UserId);
        Chips = keys.Long("chips", Chips, unless: 0);
    }
}
