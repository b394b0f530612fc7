using Quillfern.Engine;

namespace Quillfern.Game.Accounts.Providers;

public static class FacebookEvents
{
    public static readonly Event OnInitSuccessful = new();
    public static readonly Event OnLoginSuccessful = new();

    /// <summary>Raised with the reason for which the log-in has failed.</summary>
    public static readonly Event<string> OnLoginFailed = new();
}
