using Quillfern.Game.Start;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Game.Tests.EndToEnd;

/// <summary>Tests starts that go wrong, for example because the server is slow or can't start.</summary>
public sealed class FirstStepsTests : GameTest, ILocalServer
{
    public ServerTrouble? Trouble { get; private set; }

    public long Player { get; set; }

    [Fact]
    public void A_server_that_takes_half_a_minute_to_get_ready_is_told_of_and_waited_for()
    {
        var config = new TaskCompletionSource<BaseConfig>();
        Stage.Thread.Post(() => _ = GameRoot.Start(Stage, config.Task, this));
        Wait(3.5f);
        Assert.False(Shows("still getting ready"));
        Until(() => Shows("still getting ready") && Reachable("QuitButton") is not null, "the notice and a way out", 10);
        Wait(26);
        config.SetResult(Config);
        SignIn();
    }

    [Fact]
    public void An_error_at_the_start_shows_a_message_with_a_button_to_restart()
    {
        var inTheWay = Directory.CreateDirectory(Path.Combine(Host.DataFolder, "identity.json.new"));
        StartGame();
        Until(() => Shows("couldn't start"), "the box", 10);
        Expect(1);
        inTheWay.Delete();
        Click("RestartButton");
        SignIn();
    }

    [Fact]
    public void Settings_of_the_server_stay_in_force_if_it_refuses_to_send_them_again()
    {
        StartGame();
        SignIn();
        Assert.True(Session.Instance.EnableWithdrawPurchase);
        Server.Switch("""{"switch":"error","path":"config/get-config","messageCode":500,"times":1}""");
        ApplicationManager.Instance.RestartGame();
        UntilLobby();
        Assert.True(Session.Instance.EnableWithdrawPurchase);
    }

    [Theory]
    [InlineData(ServerEnd.DiskFull, "Die Festplatte ist voll")]
    [InlineData(ServerEnd.DataInUse, "Schon in Benutzung")]
    public void A_player_who_has_chosen_German_is_told_in_German_why_the_server_can_not_start(ServerEnd end, string title)
    {
        using (var stored = SaveAndLoadProxy.Open(Host.DataFolder)) stored.Set(LanguageManager.LANGUAGE_SAVE_KEY, "German");
        Trouble = new(end, "");
        Stage.Thread.Post(() => _ = GameRoot.Start(Stage, new TaskCompletionSource<BaseConfig>().Task, this));
        Until(() => Shows(title), title, 10);
    }
}
