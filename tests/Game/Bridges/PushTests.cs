using Quillfern.Game.Bridges.Push;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Tests.Bridges;

public sealed class PushTests : GameTest
{
    private const string TOKEN = "the address of this device";

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void The_devices_push_address_is_reported_once_per_start_if_the_player_allows_it(bool allows, bool isLate)
    {
        var device = new Device();
        PushNotificationManager.Service = device;
        if (!isLate) device.Answer.SetResult(allows);
        StartGame();
        SignIn();
        if (isLate) device.Answer.SetResult(allows);
        Until(() => TimesTold() == (allows ? 1 : 0), "the server to hear of it", 30);
        Assert.Equal($"{UserManager.Instance.Information.UserID}", device.User);
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Until(() => TimesTold() == (allows ? 2 : 0), "the server to hear of it again", 30);
        Wait(2);
        Assert.Equal(allows ? 2 : 0, TimesTold());
    }

    public override void Dispose()
    {
        PushNotificationManager.Service = null;
        base.Dispose();
    }

    /// <summary>
    /// Counts how often the game has reported the device's address for push messages. The server sends no such messages, but logs each
    /// report.
    /// </summary>
    private int TimesTold()
    {
        var log = ReadLog();
        Assert.DoesNotContain(TOKEN, log, StringComparison.Ordinal);
        return log.Split("user/set-push-device-id").Length - 1;
    }

    private string ReadLog()
    {
        using var stream = new FileStream(Path.Combine(Server.Folder, "server.log"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }

    private sealed class Device : IPushSdk
    {
        public event Action<string>? Received;

        public TaskCompletionSource<bool> Answer { get; } = new();
        public string User { get; private set; } = "";

        public Task<bool> RequestPermission() => Answer.Task;
        public Task<string> GetToken() => Task.FromResult(TOKEN);
        public void SetUserId(string id) => User = id;
        public void SetDate(string key, long seconds) => Received?.Invoke(key);
    }
}
