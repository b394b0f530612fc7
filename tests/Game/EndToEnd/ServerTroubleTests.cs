using Quillfern.Game.Start;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class ServerTroubleTests : GameTest, ILocalServer
{
    public ServerTrouble? Trouble { get; private set; } = new(ServerEnd.DiskFull, "");

    public long Player { get; set; }

    [Fact]
    public void A_server_that_can_not_start_is_explained_and_the_game_goes_on_with_it()
    {
        var config = new TaskCompletionSource<BaseConfig>();
        Stage.Thread.Post(() => _ = GameRoot.Start(Stage, config.Task, this));
        Until(() => Shows("The disk is full"), "the reason", 10);
        Trouble = null;
        config.SetResult(Config);
        SignIn();
        Assert.False(PopupManager.Instance.IsAPopupOpen);

        // If the server fails in the middle of the game, the player reads the server's reason, and nothing about a lost network.
        Server.Stop();
        Trouble = new(ServerEnd.ReadOnly, "It is locked.");
        Until(() => Shows("It is locked."), "the other reason", 10);
        for (var second = 0; second < 150; second++)
        {
            Wait(1);
            Assert.True(Shows("It is locked."), $"The reason has disappeared after {second} s.");
        }
        Server.Start();
        Trouble = null;
        UntilLobby();
        Assert.False(PopupManager.Instance.IsAPopupOpen);
    }
}
