namespace Quillfern.Game.Accounts.Providers;

/// <param name="Error">Null if there was none.</param>
public readonly record struct SocialLogin(string? Error, bool IsCancelled);

/// <summary>The social network's own program next to the game. On systems without it, the game offers none of its features.</summary>
public interface ISocialNetwork
{
    bool IsInitialized { get; }
    bool IsLoggedIn { get; }

    /// <summary>Proves who the player is; empty if nobody is logged in. Must never be written to the log.</summary>
    string AccessToken { get; }

    void Initialize();
    void ActivateApp();

    /// <summary>
    /// Asks the player to log in. <paramref name="done"/> must be called in any case, for example when the player only closes the network's
    /// window. Until then, the start screen shows no buttons.
    /// </summary>
    void LogIn(IReadOnlyList<string> permissions, Action<SocialLogin> done);
    void LogOut();

    /// <summary>Requests data by its path. The reply is null if there is no answer.</summary>
    void Request(string query, Action<string?> reply);

    /// <summary>Lets the player choose friends in the network, who then receive this message.</summary>
    void Invite(string title, string message);

    /// <summary>Allows or forbids the network to track what the player does.</summary>
    void SetTracking(bool isAllowed);
}
