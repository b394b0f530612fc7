namespace Quillfern.Protocol.Members;

/// <summary>Names of the server's settings for accounts.</summary>
public static class MemberSettings
{
    /// <summary>The address of the page on which players choose a new password.</summary>
    public const string PASSWORD_PAGE = "URL_FORGOT_PASSWORD";

    /// <summary>The chips for players who connect their account with an e-mail address.</summary>
    public const string SIGNING_GIFT = "SIGNING_GIFT";

    /// <summary>A member of <see cref="Configuration.GameConfiguration.Game"/>: whether players are asked for their age before the log-in.</summary>
    public const string ASKS_FOR_AGE = "ageGateRequired";

    /// <summary>A member of <see cref="Configuration.GameConfiguration.Game"/>: whether there is a help page about withdrawing from a purchase.</summary>
    public const string HAS_WITHDRAWAL_PAGE = "enableWithdrawPurchase";
}
