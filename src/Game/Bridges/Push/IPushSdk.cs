namespace Quillfern.Game.Bridges.Push;

/// <summary>The service that brings notices to a device while the game is closed. It answers when it likes.</summary>
public interface IPushSdk
{
    /// <summary>A notice has come, with its words.</summary>
    event Action<string>? Received;

    /// <summary>Asks the player, unless the device remembers his answer.</summary>
    Task<bool> RequestPermission();

    /// <summary>By which the game's server finds this device. Never part of a log.</summary>
    Task<string> GetToken();
    void SetUserId(string id);
    void SetDate(string key, long seconds);
}
