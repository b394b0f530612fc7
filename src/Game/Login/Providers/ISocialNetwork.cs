namespace Quillfern.Game.Login.Providers;

/// <param name="Error">Null when there was none.</param>
public readonly record struct SocialLogin(string? Error, bool IsCancelled);

/// <summary>The social network's own program beside the game. Where there is none, the game offers nothing of it.</summary>
public interface ISocialNetwork
{
    bool IsInitialized { get; }
    bool IsLoggedIn { get; }

    /// <summary>Empty without a log-in. Never part of a log.</summary>
    string AccessToken { get; }

    void Initialize();
    void ActivateApp();
    void LogIn(IReadOnlyList<string> permissions, Action<SocialLogin> done);
    void LogOut();

    /// <summary>Asks for something by its path. Null when nothing comes back.</summary>
    void Request(string query, Action<string?> reply);

    /// <summary>Whether the network may follow what the player does.</summary>
    void SetTracking(bool isAllowed);
}
