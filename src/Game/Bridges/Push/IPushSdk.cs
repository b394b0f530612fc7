namespace Quillfern.Game.Bridges.Push;

/// <summary>The service that shows notifications on a device while the game is closed. Its tasks may take any time.</summary>
public interface IPushSdk
{
    /// <summary>Raised with the text of each notification that arrives.</summary>
    event Action<string>? Received;

    /// <summary>Asks the player for permission, unless the device remembers their answer.</summary>
    Task<bool> RequestPermission();

    /// <summary>Returns the token by which the game server reaches this device. It must never be logged.</summary>
    Task<string> GetToken();
    void SetUserId(string id);
    void SetDate(string key, long seconds);
}
