namespace Quillfern.Game.Login.Providers;

public static class FacebookEvents
{
    public static Action? OnInitSuccessful;
    public static Action? OnLoginSuccessful;

    /// <summary>With the reason.</summary>
    public static Action<string>? OnLoginFailed;
}
